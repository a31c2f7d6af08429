#pragma once

#include <memory>
#include <optional>

#include "engine/wire/Value.h"
#include "game/battle/contracts/IGameMode.h"
#include "game/battle/contracts/Ids.h"
#include "game/core/types/BattleTeam.h"

// This folder has the client's side of the game modes: what all modes share, and a folder for each family.

class DroppedWeaponController;
class IBattle;
class IFirstLookBattlePlayer;
class IGameModeUI;
namespace battle {
struct BaseGameModeData;
struct BaseGameModeStateEvent;
struct BaseGameModeUniqueEvent;
struct GameModeUniqueOperationResponse;
struct ModeStateDataDC;
struct PlayersScoresDataContract;
struct ScoreDataDataContract;
struct SpawnDC;
struct StartEndRoundStateEvent;
struct StartEquipmentChoosingStateEvent;
struct StartRoundStateEvent;
struct StartTeamSwappingStateEvent;
struct StartWarmupStateEvent;
struct TeamScoresDataContract;
struct UpdateWarmupTimeEvent;
enum class KillerType : int32_t;
}  // namespace battle

// Base class of the game modes. Keeps the mode's state and the scoreboard, decides who is an enemy, spawns the local
// player automatically after a delay, and shows the end of the battle. The battle server announces every change of
// state together with the time at which the new state ends; the client never changes it by itself.
//
// The battle calls, in this order: InitializationData, InitGameModeUIController if there is a UI, Start, then the
// updates and the server's events, Finish, Clean. The scoreboard stays readable after Clean.
class BaseGameMode : public engine::Object, public IGameMode {
 public:
  BaseGameMode(GameModeType type, IBattle& battle);
  ~BaseGameMode() override;

  GameModeType Type() const final { return _type; }
  bool IsAllAgainstAllMode() const;
  bool IsPlaying() const final { return _isPlaying; }
  ::GameScore& GameScore() const final { return *_gameScore; }
  bool HasGameScore() const { return _gameScore != nullptr; }
  ::PlayerVisibilityManager& PlayerVisibilityManager() const final { return *_playerVisibilityManager; }
  int StartTime() const { return _startTime; }  // when play began, in battle time
  GameModeState CurrentState() const final { return _curState; }
  int WhenCurrentStateWillFinish() const { return _whenCurrentStateWillFinish; }
  int SecondsToCurrentStateFinishing() const override { return SecondsUntil(_whenCurrentStateWillFinish); }
  int CurrentRound() const final { return _currentRound; }

  // --- Lifecycle
  virtual void InitializationData(const battle::BaseGameModeData& gameModeData,
                                  const battle::ScoreDataDataContract& scoresData);
  virtual void InitGameModeUIController(IGameModeUI& gameModeUICtrl);
  void SetStartTime(int startTime);
  void Start();
  // Enters the state that the battle was in when the player joined. Start calls it. For a spectator, the battle calls
  // it instead of Start.
  void CatchUp();
  virtual void CustomUpdate();
  virtual void CustomFixedUpdate() {}
  // `playerScores` is null if the battle was over before the client received its game state. The results may then
  // arrive later, in a call of ApplyResults.
  void Finish(const battle::PlayersScoresDataContract* playerScores, const battle::TeamScoresDataContract* teamScores);
  void ApplyResults(const battle::PlayersScoresDataContract* playerScores,
                    const battle::TeamScoresDataContract* teamScores);
  virtual void Clean();

  // --- Messages from the server. States and messages that the mode does not support are logged as errors.
  virtual void UpdateScore(const battle::ScoreDataDataContract& scoreData, bool isInit);
  virtual void ProcessResetScoreEvent();
  void ProcessStartEquipmentChoosingEvent(const battle::StartEquipmentChoosingStateEvent& ev);
  void ProcessStartWarmupEvent(const battle::StartWarmupStateEvent& ev);
  void ProcessUpdateWarmupTimeEvent(const battle::UpdateWarmupTimeEvent& ev);
  void ProcessStartRoundEvent(const battle::StartRoundStateEvent& ev);
  virtual void ProcessStartEndRoundEvent(const battle::StartEndRoundStateEvent& ev);
  virtual void ProcessStartTeamSwappingEvent(const battle::StartTeamSwappingStateEvent& ev);
  virtual void ProcessGameModeUniqueOperationResponse(const battle::GameModeUniqueOperationResponse& r);
  virtual void ProcessGameModeUniqueEvent(const battle::BaseGameModeUniqueEvent& ev);

  // --- Players
  virtual void ProcessPlayerInitialization(IBattlePlayer&) {}
  // If `success` is false, `spawnData` is null, and `player` may be.
  virtual void ProcessPlayerSpawn(IBattlePlayer* player, const battle::SpawnDC* spawnData, bool success);
  virtual void ProcessPlayerDeath(IBattlePlayer& killer, IBattlePlayer& victim, battle::KillerType killerType,
                                  std::optional<uint8_t> killerDamageSourceInnerType,
                                  std::optional<int> killerDamageSourceDataBaseID);
  virtual void ProcessWeaponPickingEvent(IBattlePlayer&, BattleWeapon&) {}
  virtual void ProcessDroppedWeaponPickingEvent(IBattlePlayer&, BattleWeapon&, [[maybe_unused]] uint8_t dropID) {}
  virtual std::unique_ptr<DroppedWeaponController> CreateDroppedWeaponController(IBattle& battle) const;
  void ProcessPlayerTeamChanging(ActorId actorID, BattleTeam newTeam);

  // --- Spawning the local player
  virtual void SendSpawnRequest();
  virtual bool CanSendSpawnRequest() const { return true; }
  bool CanPlayerSendSpawnRequest(const IBattlePlayer& player) const override;
  virtual int InvulnerabilityDurMSec() const { return _invulnerabilityDurMSec; }
  virtual int LocalPlayerAutoSpawnDelayMSec() const { return 10'000; }
  int TimeTillAutoSpawnMSec() const;         // 0 if no automatic spawn is planned
  float CalculateAutoSpawnProgress() const;  // remaining fraction of the delay, from 1 down to 0

  // --- Enemies: all others, or the other team
  bool ArePlayersEnemies(const IBattlePlayer& player1, const IBattlePlayer& player2) const override;
  bool AreEnemies(const BaseCombatUnit& gameCombatUnit1, const BaseCombatUnit& gameCombatUnit2) const override;
  bool IsPlayerEnemyForCombatUnit(const IBattlePlayer& player, const BaseCombatUnit& gameCombatUnit) const override;
  bool IsEnemyForLocalPlayer(const BaseCombatUnit& gameCombatUnit) const final;
  bool IsPlayerEnemyForLocalPlayer(const IBattlePlayer& player) const final;

 protected:
  // --- States
  // Enter a state. `ev` is the server's message about it, or null if the battle was in this state already when the
  // player joined.
  virtual void StartWarmup(int whenStateWillFinish) = 0;
  virtual void StartEquipmentChoosing(int whenStateWillFinish, const battle::BaseGameModeStateEvent* ev) = 0;
  virtual void StartRound(int whenStateWillFinish, const battle::BaseGameModeStateEvent* ev) = 0;
  // Enters the state that the battle was in when the player joined. Modes with states other than warm-up,
  // equipment choosing and round override it.
  virtual void ProcessJoinGameModeState(const battle::ModeStateDataDC& joined);
  // Overridden by modes whose state record has another type.
  virtual battle::ModeStateDataDC ReadJoinState(const engine::Dictionary& state);
  // Ends the old state, even if the new one is the same, and sets the new one. Every Start... method above calls it.
  void ChangeCurrentState(GameModeState newState, int whenStateWillFinish);
  // Raises the event for the end of `state`. Overrides first hide what they showed during the state.
  virtual void OnStateFinished(GameModeState state);
  // Returns when the state ends, in battle time. Throws a WireError if the event does not contain this time.
  static int StateEndTimeOf(const battle::BaseGameModeStateEvent& ev);
  void SetCurrentRound(int round) { _currentRound = round; }
  void SetWhenCurrentStateWillFinish(int end) { _whenCurrentStateWillFinish = end; }
  const engine::Dictionary& JoinState() const { return _joinState; }
  // Whether the current state is about to end with the death of all living players. At the end of a warm-up, and of the
  // pause after a round, the server kills them before it announces the next state.
  bool IsStateEndKillingAll() const;
  void LogState(const char* step) const;
  void Show(void (IGameModeUI::*what)()) const;  // calls this function of the UI, if there is one

  void FadeAndSpawn();  // closes the popup, darkens the screen, then sends the request
  void UpdateAutoSpawnTimer();
  void RemoveAutoSpawnTimer() { _localPlayerAutoSpawnTimeMSec.reset(); }
  static int SecondsUntil(int battleTime);  // rounded up; negative if `battleTime` has passed

  const engine::Ref<IBattle> _battle;
  engine::Ref<IFirstLookBattlePlayer> _localPlayer;
  engine::Ref<IGameModeUI> _gameModeUICtrl;  // null if the mode has no UI

 private:
  void OnLocalPlayerTeamChangedEvent();
  void PlayEndSound() const;
  void AnnounceRemainingScore();  // announces that the leader needs only a few more kills or points to win
  void ShowWarmupTime() const;
  void ShowEnd();
  void OnShortsResultsHidden();
  void OnMvpIsShown();

  const GameModeType _type;
  const int _invulnerabilityDurMSec;
  const std::unique_ptr<::PlayerVisibilityManager> _playerVisibilityManager;
  std::unique_ptr<::GameScore> _gameScore;
  engine::Subscriptions _subscriptions;
  GameModeState _curState = GameModeState::None;
  int _whenCurrentStateWillFinish = 0, _currentRound = 0;
  engine::Dictionary _joinState;  // the mode's state when the player joined; empty if he was there from the beginning
  int _startTime = 0;
  int _leftToWin = 0;  // kills or points that the leader needed at the last check
  bool _isPlaying = false, _hasEnded = false;
  std::optional<int> _localPlayerAutoSpawnTimeMSec;
  uint8_t _prevSelectedKitSlot = 0;
};
