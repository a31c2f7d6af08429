/*
 * Turns the joined room into a running battle and then keeps it moving. LoadRoomAppropriateScene
 * starts the map load, whose callback, OnBattleSceneLoaded, creates the network manager and from
 * it the battle manager. Until that manager exists, the frame and physics hooks have no battle to
 * update. ENABLE_SIM_TICK decides what serves the connection: the physics step through the
 * listener, or the frame through PumpPeer.
 */
#include "engine/base/Time.h"
#include "game/battle/config/BattleServerConfigsController.h"
#include "game/battle/contracts/BattleServerTimeManager.h"
#include "game/battle/session/BattleNetworkManager.h"
#include "game/battle/session/PreloadingControllersManager.h"
#include "game/core/config/Configuration.h"
#include "game/core/types/GameModes.h"
#include "game/net/battle/BattleServerConnectionController.h"
#include "game/net/battle/ServersErrorsHandler.h"
#include "game/social/net/SocialNetworkManager.h"
#include "game/social/net/clan/ClanNetworkManager.h"

using namespace engine;

// Call this only while a current room is set, since its mode and player limit are read directly.
void BattleServerConnectionController::ConfigureGameModePreloaders() const {
  const GameModeType mode = _currentResponsedRoom->GameMode;
  if (!GameModeFacts::Of(mode).IsPlayed()) {
    Log::Error("[BattleServerConnectionController.ConfigureGameModePreloaders] Unknown game mode! GameMode={0}", mode);
  }
  if (const auto weaponsIDs = BattleServerConfigsController::GameModeConfigs().WeaponsIDs(mode)) {
    PreloadingControllersManager::Instance().GetGameModePreloadingController(mode).Init(
        *weaponsIDs, _currentResponsedRoom->MaxPlayers);
  }
  LogLifecycle("Game modes preloaders has been configured!");
}

void BattleServerConnectionController::LoadRoomAppropriateScene() {
  if (!_currentResponsedRoom) return Log::Error("[BattleServerConnectionController.LoadRoomAppropriateScene] No room!");
  const RoomSettingsResponse& room = *_currentResponsedRoom;
  LogLifecycle("Load room appropriate scene. {0}", room.MapSystemName);
  _battleSceneLoader.LoadScene(room.MapSystemName, room.GameMode, room.AIMode, room.AnalyticRoomID,
                               {this, &BattleServerConnectionController::OnBattleSceneLoaded});
}

void BattleServerConnectionController::OnBattleSceneLoaded(GameGlobalRoutineHost& routineHost) {
  // The room may have been left in the meantime.
  if (!_currentResponsedRoom) return;
  const RoomSettingsResponse& room = *_currentResponsedRoom;
  LogLifecycle("Battle scene has been loaded. Map={0}", room.MapSystemName);
  // What the player was told of that has gone with the scene before.
  if (!IsConnected()) return ServersErrorsHandler::Instance().ShowBattleConnectionLost("while the map was loading");
  // Spectating is tested first, so a spectator of an AI room gets the spectator manager and not
  // the AI one.
  if (room.IsSpectator) {
    _battleNetworkManager = std::make_shared<BattleNetworkManagerSpectator>(_battleListener, routineHost);
  } else if (room.AIMode == BattleAIMode::SinglePlayerAI || room.AIMode == BattleAIMode::MultiPlayerAI) {
    _battleNetworkManager = std::make_shared<BattleNetworkManagerAI>(_battleListener, routineHost);
  } else {
    _battleNetworkManager = std::make_shared<BattleNetworkManager>(_battleListener, routineHost);
  }
  _battleManager = _battleNetworkManager->CreateBattleManager(_currentResponsedRoom);
  // The battle manager is created before the state is requested, so it is already there when the
  // answer arrives.
  _battleNetworkManager->RequestCurrentGameState();
  BattleServerTimeManager::Instance().StartWork(*_battleNetworkManager);
  const int server = CurrentServerInfo->HostIPV4Integer();
  ClanNetworkManager::Instance().SendMemberChangedState(room.RoomID, server);
  SocialNetworkManager::Instance().SendMemberChangedState(room.RoomID, server);
}

// A request that comes before the battle manager exists is dropped.
void BattleServerConnectionController::ProcessEnterBaseRequest(int cheatType) {
  if (_battleManager) _battleManager->ProcessEnterBaseRequest(cheatType);
}

void BattleServerConnectionController::OnPhysicsStep() {
  // With ENABLE_SIM_TICK set, PumpPeer serves the peer instead, at intervals of its own.
  if (!Configuration::ENABLE_SIM_TICK) _battleListener.Update();
  if (_battleManager) _battleManager->CustomFixedUpdate();
}

void BattleServerConnectionController::OnFrame() {
  PumpPeer();
  if (_battleManager) _battleManager->CustomUpdate();
}

void BattleServerConnectionController::OnLateFrame() {
  if (_battleManager) _battleManager->CustomLateUpdate();
}

namespace {

// Does all that there is to do, when enough time has been gathered; what is left over counts for the next time.
template <class Step>
void RunWhenDue(int& gathered, int interval, Step step) {
  if (gathered < interval) return;
  while (step()) {
  }
  // With an interval of 50 and 130 gathered, the steps run once and 30 remain. An interval of 0
  // runs them on every call, and must not reach the modulo.
  if (interval > 0) gathered %= interval;
}

}  // namespace

void BattleServerConnectionController::PumpPeer() {
  constexpr int kLongestFrame = 250;
  if (!Configuration::ENABLE_SIM_TICK) {
    // Zero means "no earlier frame": when the setting is turned on, the first frame only records
    // the time.
    _prevTicks = 0;
    return;
  }
  const int now = Time::TickCount();
  // The time is stored even while no game runs, so the first frame of a game doesn't count the
  // whole wait before it.
  const int previous = std::exchange(_prevTicks, now);
  if (!_battleListener.GameRuns() || previous < 1) {
    _dispatchIncomingCommandsAccuTime = _sendOutgoingCommandsAccuTime = 0;
    return;
  }
  // A pause of 3000 ms counts as 250, and a clock that went backwards counts as 0.
  const int passed = Clamp(now - previous, 0, kLongestFrame);
  _dispatchIncomingCommandsAccuTime += passed;
  _sendOutgoingCommandsAccuTime += passed;
  const SimulationConfig* config = BattleServerConfigsController::SimulationConfig();
  // Without a configuration the interval is 0, so both directions are served every frame. Incoming
  // commands go first, which lets anything their handlers queue leave in the same frame if sending
  // is due.
  RunWhenDue(_dispatchIncomingCommandsAccuTime, config ? config->DispatchIncomingCommandsIntervalMSec : 0,
             [this] { return _battleListener.Peer().DispatchIncomingCommands(); });
  RunWhenDue(_sendOutgoingCommandsAccuTime, config ? config->SendOutgoingCommandsIntervalMSec : 0,
             [this] { return _battleListener.Peer().SendOutgoingCommands(); });
}
