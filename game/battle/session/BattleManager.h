#pragma once

#include <map>
#include <memory>
#include <optional>
#include <span>
#include <vector>

#include "engine/base/Math.h"
#include "game/battle/contracts/IBattle.h"
#include "game/battle/modes/BaseGameMode.h"
#include "game/input/battle/Controlled.h"
#include "game/net/battle/BattleProtocol.h"

// This folder manages one battle from loading its map to leaving it, and keeps the results for the screens that follow.

class BattleKillstreaksManager;
class BattleGrenade;
class BaseCombatUnit;
class BattleNetworkManager;
class DeathAreaBattleUnitsController;
class DroppedWeaponController;
class MapWaypointsManager;
class NavMeshSurfacesController;
class ProvisionBattleUnitsController;
class SessionDrops;
class SessionGrenades;
class SessionUnits;
class SessionWeapons;
class SupplyCasesController;
class ThirdLookBattlePlayer;
struct Shot;
namespace battle {
struct GameStateForSpectatorRequestDataContract;
struct GameStateRequestDataContract;
struct ImpactEvent;
struct KillPlayerEvent;
struct MapWaypointsDataContract;
struct MoveData;
struct MoveEvent;
struct PlayerDataDataContract;
struct PlayersScoresDataContract;
struct ScoreDataDataContract;
struct ShotTarget;
struct SpawnDC;
struct TeamScoresDataContract;
struct UpdatePlayerHealthEvent;
}  // namespace battle

// The running battle, with its mode, players, cameras and controls. BattleNetworkManager creates it, and passes the
// server's decisions to it or to its parts, such as SessionWeapons. BattleDriver calls its updates.
//
// The order of its life is: Open, SetGameState, OnBattleIsReadyToPlay, playing while the world state is Play, Clean.
// Virtual functions are overridden by battles with bots, for spectators and in the tutorial. Unknown actor ids are
// ignored. Slots count from 0, and all times are server time.
class BattleManager : public engine::Object, public IBattle, public IControlledBattle {
 public:
  BattleManager(BattleNetworkManager& bridge, std::shared_ptr<const RoomSettingsResponse> room,
                GameGlobalRoutineHost& routineHost);
  ~BattleManager() override;

  // --- Events for the battle's screens. IBattleEventsManager has more of them.

  // These events are raised once in every battle, in this order. If the player leaves early, those in the middle are
  // skipped.
  static inline engine::Event<BattleManager&> OnBattleCreated;  // the map is loaded, but has no players yet
  // Players, cameras and controls exist, and the mode starts next. The UI creates the mode's screens now. The player's
  // controls are enabled when the battle's first popup closes, or now if there is none.
  static inline engine::Event<BattleManager&> OnBattleStarting;
  static inline engine::Event<BattleManager&> OnBattleCleaning;  // raised before anything is removed

  engine::Event<> OnLateUpdateEvent;            // for presentation only; bodies and cameras have moved already
  engine::Event<RewardType> OnKillRewardEvent;  // the local player has earned a reward that has an icon
  engine::Event<const BattleWeapon&> OnPickedDroppedWeaponEvent;  // the local player has picked up a weapon
  // The player has pressed the key for the scores, the menu or the chat.
  engine::Event<> OnTabScoreRequested, OnGameMenuRequested, OnChatRequested;
  engine::Event<bool> OnSecondFireBtnPressedChanged;

  // --- For BattleDriver
  virtual void CustomUpdate();
  virtual void CustomFixedUpdate();
  virtual void CustomLateUpdate();
  virtual void Clean();  // may be called at any stage
  void KeepAsLastFinishedBattle() const;
  engine::Event<> OnOver;  // the end has been shown, and the player may leave the room

  // --- Properties
  WorldStateType WorldState() const { return _worldState; }
  bool IsInit() const { return _isInit; }  // the battle is ready to play, and has not been cleaned yet
  bool IsPlayed() const { return _isInit && _worldState == WorldStateType::Play; }
  const RoomSettingsResponse& RoomSettings() const override { return *_roomSettings; }
  BaseGameMode& GameMode() const override { return *_gameMode; }
  IBattleRequests& Requests() const override;
  IBattleRequests* RequestsOf(ActorId actorID) const override;
  GameGlobalRoutineHost& RoutineHost() const override { return *_globalRoutineHost; }
  BattleKillstreaksManager& KillstreakMngr() const override { return *_killstreakMngr; }
  engine::SceneObject& GameRoot() const;
  BattleCameraManager* BattleCameraController() const override { return _battleCameraController.get(); }
  IBattleInputController* InputCtrl() const override { return _inputCtrl.Get(); }
  std::span<const float> WpnSpreadRandomArray() const override { return _wpnSpreadRandomArray; }
  const MapWaypointsManager& MapWaypointsMngr() const override { return *_mapWaypointsMngr; }
  const NavMeshSurfacesController& NavMeshSurfacesCtrl() const override { return *_navMeshSurfacesCtrl; }
  const std::vector<RewardType>& AllReceivedRewards() const { return _allReceivedRewards; }
  // Grenades and boosters that the player had already used in this battle before rejoining: the count by item id.
  const std::map<int, int>& GrenadesUsedBefore() const { return _grenadesUsedBefore; }
  const std::map<int, int>& BoostersUsedBefore() const { return _boostersUsedBefore; }

  // --- The game state and the world states: BattleManager.cpp
  void Open();  // call it right after construction; GameModeFactory must have the room's mode
  virtual void SetGameState(const battle::GameStateRequestDataContract& state,
                            const battle::MapWaypointsDataContract& waypoints);
  virtual void OnBattleIsReadyToPlay();
  // Starts or ends the battle when the server says so. The scores come only with the state Finish.
  void ProcessChangeWorldState(WorldStateType state, int startTime,
                               const battle::PlayersScoresDataContract* playerScores,
                               const battle::TeamScoresDataContract* teamScores);
  void UpdateScore(const battle::ScoreDataDataContract& scoreData);
  void ResetPlayersScores();
  void ResetTeamsScores();
  void LeaveRoomByTimeout() override { OnOver(); }

  // --- Players: BattleManagerPlayers.cpp
  const std::vector<engine::Ref<IBattlePlayer>>& BattlePlayers() const override { return _players; }
  IFirstLookBattlePlayer* LocalPlayer() const override { return _localPlayer.Get(); }
  bool IsLocalPlayer(ActorId actorID) const;
  const std::vector<engine::Ref<ThirdLookBattlePlayer>>& ThirdLookPlayers() const { return _thirdLookPlayers; }
  ThirdLookBattlePlayer* FindThirdLookPlayer(ActorId actorID) const;
  int GetLayerMaskForShooting(const IBattlePlayer& player) const override;
  void UpdateTargets() override;

  // `actorID` is ignored for a bot, because it may be that of the client that runs the bot; `playerData` has the bot's
  // own id. Returns null, and logs it, if no body was created.
  virtual ThirdLookBattlePlayer* InitEnemy(ActorId actorID, const battle::PlayerDataDataContract& playerData);
  virtual void LeaveEnemy(ActorId actorID);
  void ChangePlayerTeam(ActorId actorID, BattleTeam newTeam);

  bool SendSpawnRequest(uint8_t kitSlot, std::optional<uint8_t> wpnSlotIndex) override;
  virtual void SpawnPlayer(ActorId actorID, const battle::SpawnDC* spawnData);
  void FinishPlayerInvulnerability(ActorId actorID);

  virtual void MovePlayer(const battle::MoveEvent& moveData);
  virtual void MovePlayerNew(ActorId actorID, const battle::MoveData& moveData, int simTime,
                             float posQuantReverseScale);
  void ProcessAnimationEvent(ActorId actorID, uint8_t animationState, int timeStamp);
  virtual void UpdatePlayerSpeedMovementMultiplier(ActorId actorID, float totalSpeedMultiplier);
  // Reports to the server that the local player has cheated his way into the enemy's base. Ignored while he is dead.
  void ProcessEnterBaseRequest(int cheatType);

  // --- Hits, kills and their rewards: BattleManagerCombat.cpp
  virtual void PlayerShot(ActorId actorID, const Shot& shot);
  void PlayerImpact(const battle::ImpactEvent& impact);
  virtual void UpdatePlayerEnergy(const battle::UpdatePlayerHealthEvent& health);
  void KillPlayer(const battle::KillPlayerEvent& kpe);
  void KillAllPlayers(bool endGame) override;
  void ApplyReward(ActorId actorID, std::span<const RewardType> rewards);
  // Adds killstreak points. Without `actorID`, all fighters that this client controls get them.
  void ProcessIncreaseKillstreakScoresEvent(std::optional<ActorId> actorID, int16_t scoresToAdd);

  // --- Parts that have their own classes
  SessionWeapons& Weapons() const { return *_weapons; }     // also melee weapons and boosters that fighters hold
  SessionUnits& Units() const { return *_units; }           // battle units, and the damage that they cause
  SessionGrenades& Grenades() const { return *_grenades; }  // drawing, throwing and picking up
  SessionDrops& Drops() const { return *_drops; }           // dropping and picking up weapons
  const std::vector<engine::Ref<BattleUnitBase>>& BattleUnits() const override;
  BattleUnitBase* GetBattleUnit(UnitId unitID) const override;
  BattleUnitBase* AddBattleUnit(const battle::BattleUnitDataContract& buData) override;
  std::vector<BattleUnitViewBase*> DamageableUnitViews() const override;
  // Controllers for objects on the map. They exist after the game state has arrived.
  DroppedWeaponController& DroppedWpnCtrl() const { return *_droppedWpnCtrl; }
  SupplyCasesController& SupplyCasesCtrl() const { return *_supplyCasesCtrl; }
  ProvisionBattleUnitsController& ProvisionBattleUnitsCtrl() const { return *_provisionBattleUnitsCtrl; }

  // --- For the controls
  void ShowTabScorePopup() override { OnTabScoreRequested(); }
  void ShowGameMenuPopup() override { OnGameMenuRequested(); }
  void ShowChatPopup() override { OnChatRequested(); }
  void SetIsSecondFireBtnPressed(bool isPressed) override { OnSecondFireBtnPressedChanged(isPressed); }
  void TryFinishKillstreak(int index) override;
  bool IsBombMode() const override;
  void SendBombRequest(BombRequest request) override;
  // Only the tutorial's battle overrides these.
  bool IsTutorialActive() const override { return false; }
  TutorialStepKind CurrentTutorialStep() const override { return TutorialStepKind::Other; }

 protected:
  virtual void Prepare();
  virtual void PreparePlayerModelsPools(int count);
  virtual IFirstLookBattlePlayer& GetFirstLookPlayer();
  virtual ThirdLookBattlePlayer* GetThirdLookPlayer(ActorId actorID);
  virtual void MoveAllPlayerObjectsToPool();

  virtual IBattleInputController& CreateInputController();
  virtual void StartPlay();
  virtual void ProcessWorldStatePlay(int startTime);
  virtual void ProcessWorldStateFinish(const battle::PlayersScoresDataContract* playerScores,
                                       const battle::TeamScoresDataContract* teamScores);

  ThirdLookBattlePlayer* SpawnThirdLookPlayer(ActorId actorID, const battle::SpawnDC& spawnData);
  virtual void ShotEnemy(IBattlePlayer& shooter, const battle::ShotTarget& shotTarget, const engine::Vec3& hitPoint,
                         const BattleWeapon& shotWpn);
  struct Death {
    IBattlePlayer* killer = nullptr;
    battle::KillerType killerType{};
    engine::Vec3 impulse;
    PlayerHitZone hitZone{};
    bool endGame = false;  // the battle is over, so the player is hidden without dying
  };
  virtual void KillMe(const Death& death);
  virtual void KillEnemy(IBattlePlayer& victim, const Death& death);
  // Adds an entry to the kill table, and applies the rewards.
  virtual void KillFrag(IBattlePlayer& killer, IBattlePlayer& victim, const battle::KillPlayerEvent& kpe);
  void AddGotRewardArray(IBattlePlayer& player, std::span<const uint8_t> rewards);
  virtual void AddGotReward(IBattlePlayer& player, RewardType rt);

  BattleNetworkManager& Bridge() const { return *_battleNetMngr; }

 private:
  void InitPlayers(const battle::GameStateRequestDataContract& state);
  void InitWorld(const battle::GameStateForSpectatorRequestDataContract& state);
  void InitLocalPlayer(const battle::GameStateRequestDataContract& state);
  void InitSpawnedPlayers(const battle::ScoreDataDataContract& scores);
  void SpawnLocalPlayer(const battle::SpawnDC& spawnData);
  void FailSpawn(IBattlePlayer* player);
  void StopInput();
  void ForwardKillstreakEventsToControls();
  void ShotMe(IBattlePlayer& shooter, const battle::ShotTarget& shotTarget, const engine::Vec3& hitPoint,
              const BattleWeapon& shotWpn);
  void PlayThirdLookShotEffect(const Shot& shot, const BattleWeapon& weapon, IBattlePlayer& shooter);
  void CreateMapControllers();

  const engine::Ref<BattleNetworkManager> _battleNetMngr;
  const std::shared_ptr<const RoomSettingsResponse> _roomSettings;
  const engine::Ref<GameGlobalRoutineHost> _globalRoutineHost;
  std::shared_ptr<BaseGameMode> _gameMode;  // the result screens keep it after the battle
  std::unique_ptr<BattleCameraManager> _battleCameraController;
  const std::unique_ptr<MapWaypointsManager> _mapWaypointsMngr;
  const std::unique_ptr<NavMeshSurfacesController> _navMeshSurfacesCtrl;
  const std::unique_ptr<SessionWeapons> _weapons;
  const std::unique_ptr<SessionUnits> _units;
  const std::unique_ptr<SessionGrenades> _grenades;
  const std::unique_ptr<SessionDrops> _drops;
  const std::unique_ptr<BattleKillstreaksManager> _killstreakMngr;
  std::unique_ptr<DroppedWeaponController> _droppedWpnCtrl;
  std::unique_ptr<SupplyCasesController> _supplyCasesCtrl;
  std::unique_ptr<ProvisionBattleUnitsController> _provisionBattleUnitsCtrl;
  std::unique_ptr<DeathAreaBattleUnitsController> _deathAreaBattleUnitsCtrl;

  WorldStateType _worldState = WorldStateType::None;
  bool _isInit = false, _isInputRunning = false;
  engine::Ref<IBattleInputController> _inputCtrl;
  std::vector<float> _wpnSpreadRandomArray;
  std::vector<RewardType> _allReceivedRewards;  // rewards of the local player
  std::map<int, int> _grenadesUsedBefore, _boostersUsedBefore;

  engine::Ref<IFirstLookBattlePlayer> _localPlayer;
  std::vector<engine::Ref<ThirdLookBattlePlayer>> _thirdLookPlayers;
  std::vector<engine::Ref<IBattlePlayer>> _players;  // the local player and all others
};
