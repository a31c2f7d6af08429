#include "game/battle/connection/BattleDriver.h"

#include "engine/base/TaskQueue.h"
#include "engine/base/Time.h"
#include "game/battle/bots/spectator/BattleNetworkManagerSpectator.h"
#include "game/battle/config/BattleServerConfigsController.h"
#include "game/battle/contracts/BattleLifecycle.h"
#include "game/battle/contracts/BattleServerTimeManager.h"
#include "game/battle/session/BattleManager.h"
#include "game/battle/session/loading/PreloadingControllersManager.h"
#include "game/battle/world/ServerNetworkSyncMonitor.h"
#include "game/core/config/Configuration.h"
#include "game/core/types/GameModes.h"
#include "game/maps/settings/RoomSettings.h"

using namespace engine;

BattleDriver::BattleDriver(BattleListener& battleListener) : _battleListener(&battleListener) {}
BattleDriver::~BattleDriver() = default;

// --- The steps of a battle

void BattleDriver::ConfigureGameModePreloaders(const RoomSettingsResponse& room) {
  const GameModeType mode = room.GameMode;
  if (!GameModeFacts::Of(mode).IsPlayed()) {
    Log::Error("[BattleServerConnectionController.ConfigureGameModePreloaders] Unknown game mode! GameMode={0}", mode);
  }
  if (const auto weaponsIDs = BattleServerConfigsController::GameModeConfigs().WeaponsIDs(mode)) {
    if (auto* const preloader = PreloadingControllersManager::Instance().GetGameModePreloadingController(mode)) {
      preloader->Init(*weaponsIDs, room.MaxPlayers);
    }
  }
  LogLifecycle("Game modes preloaders has been configured!");
}

bool BattleDriver::LoadMap(const RoomSettingsResponse& room, BattleSceneLoader::OnSceneLoaded onLoaded) {
  return _battleSceneLoader.LoadScene(room.MapSystemName, room.GameMode, room.AIMode, room.AnalyticRoomID,
                                      std::move(onLoaded));
}

std::unique_ptr<BattleNetworkManager> BattleDriver::CreateBridge(const RoomSettingsResponse& room,
                                                                 GameGlobalRoutineHost& routineHost) const {
  if (room.IsSpectator) return std::make_unique<BattleNetworkManagerSpectator>(_battleListener.Get(), routineHost);
  if (room.AIMode == BattleAIMode::SinglePlayerAI || room.AIMode == BattleAIMode::MultiPlayerAI) {
    return std::make_unique<BattleNetworkManagerAI>(_battleListener.Get(), routineHost);
  }
  return std::make_unique<BattleNetworkManager>(_battleListener.Get(), routineHost);
}

BattleManager& BattleDriver::Begin(Room room, GameGlobalRoutineHost& routineHost) {
  _battleNetworkManager = CreateBridge(*room, routineHost);
  BattleServerTimeManager::Instance().StartWork(*_battleNetworkManager);
  if (Configuration::ENABLE_SIM_TICK) ServerNetworkSyncMonitor::Instance().StartWork();
  _battleManager = &_battleNetworkManager->Open(std::move(room));
  _battleNetworkManager->RequestCurrentGameState();
  return *_battleManager;
}

void BattleDriver::Clean() {
  _battleSceneLoader.Cancel();
  if (BattleServerTimeManager::HasInstance()) BattleServerTimeManager::Instance().StopWork();
  if (ServerNetworkSyncMonitor::HasInstance()) ServerNetworkSyncMonitor::Instance().StopWork();
  if (_battleNetworkManager) _battleNetworkManager->Clean();
  if (const Ref<BattleManager> battle = std::exchange(_battleManager, nullptr)) battle->Clean();
  // A call from the battle may still be running, so destroy it in the next frame.
  TaskQueue::DropLater(std::shared_ptr(std::move(_battleNetworkManager)));
  PreloadingControllersManager::Instance().CleanUp();
  if (PoolWrapper::HasInstance()) PoolWrapper::Instance().CleanAfterBattle();
}

// --- Updates

namespace {

// Once `accumulatedMSec` has reached `interval`, calls `step` until it returns false, and keeps only the excess time in
// `accumulatedMSec`.
template <class Step>
void RunWhenDue(int& accumulatedMSec, int interval, Step step) {
  if (accumulatedMSec < interval) return;
  while (step()) {
  }
  if (interval > 0) accumulatedMSec %= interval;
}

}  // namespace

void BattleDriver::FixedUpdate() {
  if (!Configuration::ENABLE_SIM_TICK) _battleListener->Update();
  if (_battleManager) _battleManager->CustomFixedUpdate();
}

void BattleDriver::Update() {
  const bool isManuallyDispatched = Configuration::ENABLE_SIM_TICK && _battleListener->GameRuns();
  const SimulationConfig* const config = BattleServerConfigsController::SimulationConfig();
  const int dispatchInterval = config ? config->DispatchIncomingCommandsIntervalMSec : 0;
  const int sendInterval = config ? config->SendOutgoingCommandsIntervalMSec : 0;
  Peer& peer = _battleListener->Peer();
  if (isManuallyDispatched) {
    AccumulateTime();
    RunWhenDue(_dispatchIncomingCommandsAccuTime, dispatchInterval, [&] { return peer.DispatchIncomingCommands(); });
  } else {
    _prevTicks = _dispatchIncomingCommandsAccuTime = _sendOutgoingCommandsAccuTime = 0;
  }
  if (_battleManager) Log::Guard("BattleManager.CustomUpdate", [this] { _battleManager->CustomUpdate(); });
  // Send after the battle's update, so that a shot leaves in the frame in which it was fired.
  if (isManuallyDispatched) {
    RunWhenDue(_sendOutgoingCommandsAccuTime, sendInterval, [&] { return peer.SendOutgoingCommands(); });
  }
}

void BattleDriver::AccumulateTime() {
  constexpr int kMaxFrameMSec = 250;
  const int now = Time::TickCount();
  const int previous = std::exchange(_prevTicks, now);
  const int passed = previous < 1 ? 0 : Clamp(now - previous, 0, kMaxFrameMSec);
  _dispatchIncomingCommandsAccuTime += passed;
  _sendOutgoingCommandsAccuTime += passed;
}

void BattleDriver::LateUpdate() {
  if (_battleManager) _battleManager->CustomLateUpdate();
}
