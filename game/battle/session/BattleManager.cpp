// The life of a battle: creation, game state, world states and clean-up.

#include "game/battle/session/BattleManager.h"

#include "engine/audio/Audio.h"
#include "engine/device/Heap.h"
#include "engine/model/Model.h"
#include "engine/render/Camera.h"
#include "engine/render/Texture.h"
#include "engine/scene/Scenes.h"
#include "engine/scene/Template.h"
#include "engine/ui/Atlas.h"
#include "game/assets/pools/PoolWrapper.h"
#include "game/battle/config/BattleServerConfigsController.h"
#include "game/battle/contracts/BattleLifecycle.h"
#include "game/battle/contracts/GameGlobalRoutineHost.h"
#include "game/battle/contracts/IFirstLookBattlePlayer.h"
#include "game/battle/contracts/IShotController.h"
#include "game/battle/control/aim/ShotAssistant.h"
#include "game/battle/control/cameras/BattleCameraManager.h"
#include "game/battle/control/cameras/MouseLook.h"
#include "game/battle/modes/GameModeFactory.h"
#include "game/battle/modes/bomb/BombGameMode.h"
#include "game/battle/modes/score/GameScore.h"
#include "game/battle/players/remote/ThirdLookBattlePlayer.h"
#include "game/battle/session/LastFinishedBattleDataContainer.h"
#include "game/battle/session/SessionDrops.h"
#include "game/battle/session/SessionGrenades.h"
#include "game/battle/session/SessionUnits.h"
#include "game/battle/session/SessionWeapons.h"
#include "game/battle/session/WeaponSpreadRandom.h"
#include "game/battle/session/bridge/BattleNetworkManager.h"
#include "game/battle/units/drops/DroppedWeaponController.h"
#include "game/battle/units/killstreaks/BattleKillstreaksManager.h"
#include "game/battle/units/objects/MapUnitsControllers.h"
#include "game/battle/world/BaseEnterTrigger.h"
#include "game/battle/world/BattleEffectsManager.h"
#include "game/battle/world/Lagometer.h"
#include "game/battle/world/navigation/MapWaypointsManager.h"
#include "game/battle/world/navigation/NavMeshSurfacesController.h"
#include "game/core/types/LayersHelper.h"
#include "game/input/battle/BattleInputController.h"
#include "game/maps/settings/RoomSettings.h"
#include "game/platform/VibrationController.h"
#include "game/social/FriendsTempDateManager.h"

using namespace engine;
using namespace battle;

namespace {

// The camera that shows the map while the player is not spawned. If the map has none, creates one at its origin.
Camera& AreaCamera() {
  const MouseLook* const own = Scenes::FindComponent<MouseLook>();
  const Ref<SceneObject> eye = own ? &own->Owner() : Templates::Instantiate("Battle/BattleCamera");
  return *eye->GetComponent<Camera>();
}

void LogPools(const char* step) {
  Log::Info("[BattleManager.{0}] {1}", step, PoolWrapper::Instance().GetInfo());
}

// Waits for `seconds`, and then returns unused memory to the system. The delay is needed because the GPU releases its
// memory only over the next frames.
Routine FreeUnusedMemory(float seconds) {
  co_await WaitSeconds(seconds);
  ReturnFreeMemory();
}

Routine FreeMemoryAfterLoading() {
  co_await WaitSeconds(4);
  Texture::FreeIdle();
  co_await FreeUnusedMemory(1);
}

}  // namespace

BattleManager::BattleManager(BattleNetworkManager& bridge, std::shared_ptr<const RoomSettingsResponse> room,
                             GameGlobalRoutineHost& routineHost)
    : _battleNetMngr(&bridge),
      _roomSettings(std::move(room)),
      _globalRoutineHost(&routineHost),
      _mapWaypointsMngr(std::make_unique<MapWaypointsManager>()),
      _navMeshSurfacesCtrl(
          std::make_unique<NavMeshSurfacesController>(Scenes::FindComponent<NavMeshSurfacesContainer>())),
      _weapons(std::make_unique<SessionWeapons>(*this)),
      _units(std::make_unique<SessionUnits>(*this)),
      _grenades(std::make_unique<SessionGrenades>(*this)),
      _drops(std::make_unique<SessionDrops>(*this)),
      _killstreakMngr(std::make_unique<BattleKillstreaksManager>(*this)) {
  ForwardKillstreakEventsToControls();
  FriendsTempDateManager::Instance().LastBattleFriendsManager.Clear();
}

BattleManager::~BattleManager() = default;

IBattleRequests& BattleManager::Requests() const {
  return *_battleNetMngr;
}

IBattleRequests* BattleManager::RequestsOf(ActorId actorID) const {
  return IsLocalPlayer(actorID) ? &Requests() : nullptr;
}

SceneObject& BattleManager::GameRoot() const {
  return _globalRoutineHost->Owner();
}

const std::vector<Ref<BattleUnitBase>>& BattleManager::BattleUnits() const {
  return _units->BattleUnits();
}

BattleUnitBase* BattleManager::GetBattleUnit(UnitId unitID) const {
  return _units->GetBattleUnit(unitID);
}

BattleUnitBase* BattleManager::AddBattleUnit(const BattleUnitDataContract& buData) {
  return _units->AddBattleUnit(buData);
}

std::vector<BattleUnitViewBase*> BattleManager::DamageableUnitViews() const {
  return _units->DamageableUnitViews();
}

// --- Preparing the battle

void BattleManager::Open() {
  Model::FreeUnused();
  Texture::FreeIdle();
  Atlas::ClearNextFrame();
  ShotAssistant::Reset();
  Lagometer::Restart();
  Audio::SetWallLayers(LayersHelper::kMapLayers);
  BaseEnterTrigger::OnEntered.Add(this, &BattleManager::ProcessEnterBaseRequest);
  Prepare();
  LogLifecycle("BattleManager has been created. RoomSettings={0}", RoomSettings());
  OnBattleCreated(*this);
}

void BattleManager::Prepare() {
  _gameMode = GameModeFactory::Create(RoomSettings().GameMode, RoomSettings().AIMode, *this);
  LogLifecycle("GameMode has been created. GameModeType={0}", _gameMode->Type());
  PreparePlayerModelsPools(RoomSettings().MaxPlayers);
}

void BattleManager::SetGameState(const GameStateRequestDataContract& state, const MapWaypointsDataContract& waypoints) {
  _mapWaypointsMngr->InitSplines(waypoints);
  _wpnSpreadRandomArray = DrawWeaponSpreadRandomArray(state.GameModeData.WeaponSpreadRandomSeed,
                                                      BattleServerConfigsController::WpnSpreadRandomArrayLength());
  InitPlayers(state);
  InitWorld(state);
  LogLifecycle("Game state request data processed");
}

void BattleManager::InitWorld(const GameStateForSpectatorRequestDataContract& state) {
  _battleCameraController =
      std::make_unique<BattleCameraManager>(AreaCamera(), *_localPlayer, RoomSettings().GameMode, *this, RoutineHost());
  const BaseGameModeData& modeData = state.GameModeData;
  _gameMode->InitializationData(modeData, state.Scores);
  LogLifecycle("Init world state from game state with data: {0}", modeData);
  ProcessChangeWorldState(modeData.WorldState, modeData.StartTime, nullptr, nullptr);
  LogLifecycle("GameMode has been inited. GameModeType={0}", _gameMode->Type());

  CreateMapControllers();
  BattleEffectsManager::Instance().Init(*_localPlayer, *_gameMode);
  InitSpawnedPlayers(state.Scores);
  _killstreakMngr->SetupPlayersActivatedKillstreaksData(state.PlayersActivatedKillstreaksData);
  for (const BattleUnitDataContract& unit : state.BattleUnits) AddBattleUnit(unit);
  _battleCameraController->UpdatePlayerCount();
  LogPools("SetGameState");
}

// Call it before the first battle unit is added, because these controllers subscribe to that event.
void BattleManager::CreateMapControllers() {
  _droppedWpnCtrl = _gameMode->CreateDroppedWeaponController(*this);
  _supplyCasesCtrl = std::make_unique<SupplyCasesController>(*this);
  _provisionBattleUnitsCtrl = std::make_unique<ProvisionBattleUnitsController>(*this);
  _deathAreaBattleUnitsCtrl = std::make_unique<DeathAreaBattleUnitsController>(*this);
  _droppedWpnCtrl->OnFoundDroppedWeaponEvent.Add(_drops.get(), &SessionDrops::OfferDroppedWeapon);
  // Remove all dropped weapons at the end of the warm-up, and at the end of the battle before the podium is shown. The
  // server sends no message for this.
  for (auto* const end : {&_gameMode->OnWarmupFinishedEvent, &_gameMode->OnGameModeFinishedEvent})
    end->Add(_droppedWpnCtrl.get(), &DroppedWeaponController::Clean);
}

void BattleManager::OnBattleIsReadyToPlay() {
  LogLifecycle("BATTLE IS READY TO PLAY NOW! RoomID={0}", RoomSettings().RoomID);
  _inputCtrl = &CreateInputController();
  _isInputRunning = true;
  if (_worldState == WorldStateType::Finish) StopInput();
  OnBattleStarting(*this);
  StartPlay();
  ReturnFreeMemory();
  _globalRoutineHost->StartRoutine(FreeMemoryAfterLoading());
  // Free memory while the player is dead, because a slow frame is not noticed then.
  OnLocalPlayerKilled.Add(this, [this] { _globalRoutineHost->StartRoutine(FreeUnusedMemory(3)); });
  _isInit = true;
  OnBattleIsReadyToPlayEvent();
}

IBattleInputController& BattleManager::CreateInputController() {
  BattleInputController& input = BattleInputController::CreateController(_localPlayer->Controlled(), *this);
  if (!OnBattleStarting.HasHandlers()) input.SkipEnterBattlePopup();
  return input;
}

void BattleManager::StartPlay() {
  _gameMode->Start();
}

// --- World states

void BattleManager::ProcessChangeWorldState(WorldStateType state, int startTime,
                                            const PlayersScoresDataContract* playerScores,
                                            const TeamScoresDataContract* teamScores) {
  if (state == _worldState) {
    // A player who joined a finished battle receives the results later.
    if (state == WorldStateType::Finish && playerScores) _gameMode->ApplyResults(playerScores, teamScores);
    return LogLifecycle("Tried to change world state to {0}, but it is already {1}. StartTime={2}", state, _worldState,
                        _gameMode->StartTime());
  }
  // Change the state even if a step fails, because a finished battle must not continue.
  Log::Guard("BattleManager.ProcessChangeWorldState", [&] {
    if (state == WorldStateType::Finish) ProcessWorldStateFinish(playerScores, teamScores);
    if (state == WorldStateType::Play) ProcessWorldStatePlay(startTime);
  });
  LogLifecycle("New world state={0}, start time={1}. Old world state={2}", state, _gameMode->StartTime(), _worldState);
  _worldState = state;
  OnWorldStateChangedEvent(state);
  LogLifecycle("World state has been changed. WorldState={0}, StartTime={1}", state, _gameMode->StartTime());
}

void BattleManager::ProcessWorldStatePlay(int startTime) {
  LogPools("ProcessWorldStatePlay");
  _gameMode->SetStartTime(startTime);
}

void BattleManager::ProcessWorldStateFinish(const PlayersScoresDataContract* playerScores,
                                            const TeamScoresDataContract* teamScores) {
  LogPools("ProcessWorldStateFinish");
  StopInput();
  _gameMode->Finish(playerScores, teamScores);
}

void BattleManager::StopInput() {
  if (std::exchange(_isInputRunning, false) && _inputCtrl) _inputCtrl->Clean();
}

// --- For the controls

void BattleManager::ForwardKillstreakEventsToControls() {
  const auto tell = [this](Event<IBattlePlayer&, BattleKillstreakBase&>& event, Event<KillStreakType>& controls) {
    event.Add(this, [&controls](IBattlePlayer& owner, BattleKillstreakBase& killstreak) {
      if (owner.IsLocalPlayer()) controls(killstreak.Type);
    });
  };
  BattleKillstreaksManager& killstreaks = *_killstreakMngr;
  tell(killstreaks.OnKillstreakHasBeenLaunchedEvent, OnKillstreakHasBeenLaunchedEvent);
  tell(killstreaks.OnKillstreakLaunchingHasBeenInterruptedEvent, OnKillstreakLaunchingHasBeenInterruptedEvent);
  tell(killstreaks.OnKillstreakHasBeenActivatedEvent, OnKillstreakHasBeenActivatedEvent);
  tell(killstreaks.OnKillstreakHasBeenFinishedEvent, OnKillstreakHasBeenFinishedEvent);
}

void BattleManager::TryFinishKillstreak(int index) {
  _killstreakMngr->TryFinish(*_localPlayer, static_cast<uint8_t>(index));
}

bool BattleManager::IsBombMode() const {
  return dynamic_cast<const BombRoundsGameMode*>(_gameMode.get()) != nullptr;
}

void BattleManager::SendBombRequest(BombRequest request) {
  auto* const mode = dynamic_cast<BombRoundsGameMode*>(_gameMode.get());
  if (!mode || _localPlayer->IsDead()) return;
  switch (request) {
    case BombRequest::DropBomb:
      return void(mode->Bomb().SendDropBombRequest(*_localPlayer));
    case BombRequest::PlantBombStarted:
      return void(mode->Bomb().SendPlantBombStartedRequest(*_localPlayer));
    case BombRequest::DefuseBombStarted:
      return void(mode->Bomb().SendDefuseBombStartedRequest(*_localPlayer));
    case BombRequest::PlantBombInterrupted:
    case BombRequest::DefuseBombInterrupted:
      return void(mode->Bomb().SendInterruptedRequest(*_localPlayer));
  }
}

// --- Scores

void BattleManager::UpdateScore(const ScoreDataDataContract& scoreData) {
  _gameMode->UpdateScore(scoreData, false);
}

void BattleManager::ResetPlayersScores() {
  for (const Ref<IBattlePlayer>& player : _players) {
    player->ResetGameModeMoney();
    if (player->BattleKillstreakCtrl()) player->BattleKillstreakCtrl()->ResetKillstreakScores();
  }
  _gameMode->ProcessResetScoreEvent();
  _allReceivedRewards.clear();
}

void BattleManager::ResetTeamsScores() {
  _gameMode->GameScore().ResetTeamsScores();
}

// --- Updates

void BattleManager::CustomUpdate() {
  if (!IsPlayed()) return;
  _gameMode->CustomUpdate();
  _killstreakMngr->CustomUpdate();
  // Read the input before the bodies move, so that they react in the same frame.
  if (_isInputRunning) _inputCtrl->CustomUpdate();
  // A previous step may have ended the battle, so check again. An exception in one body must not stop the others.
  for (const Ref<IBattlePlayer>& player : _players) {
    if (IsPlayed() && player) Log::Guard("IBattlePlayer.CustomUpdate", [&] { player->CustomUpdate(); });
  }
  if (IsPlayed()) _deathAreaBattleUnitsCtrl->CustomUpdate();
  if (IsPlayed()) Units().CustomUpdateUnits();
}

void BattleManager::CustomFixedUpdate() {
  if (!IsPlayed()) return;
  _gameMode->CustomFixedUpdate();
  _droppedWpnCtrl->CustomFixedUpdate();
  _supplyCasesCtrl->CustomFixedUpdate();
  _provisionBattleUnitsCtrl->CustomFixedUpdate();
}

void BattleManager::CustomLateUpdate() {
  if (!IsPlayed()) return;
  _localPlayer->CustomLateUpdate();
  OnLateUpdateEvent();
}

// --- End

void BattleManager::KeepAsLastFinishedBattle() const {
  using Last = LastFinishedBattleDataContainer;
  // Without a game state there is no scoreboard. Clear the mode, so that the results of an earlier battle are not
  // shown.
  Last::GameMode = _gameMode->HasGameScore() ? _gameMode : nullptr;
  Last::AllReceivedByLocalUserBattleRewards = _allReceivedRewards;
  Last::LocalPlayerTeam = _localPlayer ? _localPlayer->Team() : BattleTeam::None;
  Last::RoomSettings = _roomSettings;
}

void BattleManager::Clean() {
  _isInit = false;
  BaseEnterTrigger::OnEntered.RemoveReceiver(*this);
  if (_globalRoutineHost) _globalRoutineHost->StopAllBattleRoutines();
  OnBattleCleaning(*this);
  // Each step is guarded, so that a failure does not keep the player in the battle.
  const auto step = [](auto work) { Log::Guard("BattleManager.Clean", work); };
  step([&] { StopInput(); });
  if (_battleCameraController) step([&] { _battleCameraController->Clean(); });
  if (_droppedWpnCtrl) step([&] { _droppedWpnCtrl->Clean(); });
  step([&] { Units().Clean(); });  // before BattleEffectsManager, because some units take their bodies from its pool
  step(&BattleEffectsManager::Clean);
  step([&] { MoveAllPlayerObjectsToPool(); });
  if (_gameMode) step([&] { _gameMode->Clean(); });
  if (_globalRoutineHost) SceneObject::Destroy(&GameRoot());
  Audio::SetWallLayers(0);
  if (VibrationController::HasInstance()) VibrationController::Instance().StopVibrationEngine();
  LogLifecycle("Battle manager has been cleaned");
}
