#pragma once

#include <memory>
#include <optional>

#include "engine/wire/Value.h"
#include "game/battle/contracts/IGameMode.h"
#include "game/battle/contracts/Ids.h"
#include "game/core/types/BattleTeam.h"

// This folder has the rules of a battle as the client follows them: what all modes share, and a folder for each family.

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

// What every game mode does: it keeps the state and the scoreboard, says who is whose enemy, asks for the local
// player's spawn when he does not, and runs the end of the battle. It never changes state by itself: the battle server
// announces each, with its end.
//
// The battle calls, in this order: InitializationData, InitGameModeUIController where there is a screen, Start, then
// the updates and the server's events, Finish, Clean. The scoreboard may be read after all that.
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
  int StartTime() const { return _startTime; }  // of the play, on the battle's clock
  GameModeState CurrentState() const final { return _curState; }
  int WhenCurrentStateWillFinish() const { return _whenCurrentStateWillFinish; }
  int SecondsToCurrentStateFinishing() const override { return SecondsUntil(_whenCurrentStateWillFinish); }
  int CurrentRound() const final { return _currentRound; }

  // --- Its life
  virtual void InitializationData(const battle::BaseGameModeData& gameModeData,
                                  const battle::ScoreDataDataContract& scoresData);
  virtual void InitGameModeUIController(IGameModeUI& gameModeUICtrl);
  void SetStartTime(int startTime);
  void Start();
  // Whoever comes later begins in the state that the others have reached. A part of Start; who only watches has no
  // more.
  void CatchUp();
  virtual void CustomUpdate();
  virtual void CustomFixedUpdate() {}
  // Null: the battle was over when its game state came. The results may follow then, through ApplyResults.
  void Finish(const battle::PlayersScoresDataContract* playerScores, const battle::TeamScoresDataContract* teamScores);
  void ApplyResults(const battle::PlayersScoresDataContract* playerScores,
                    const battle::TeamScoresDataContract* teamScores);
  virtual void Clean();

  // --- What the server says. A state or a message that the mode does not know is logged.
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

  // --- What happens to players
  virtual void ProcessPlayerInitialization(IBattlePlayer&) {}
  // After a failure there is no record, and maybe no player.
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
  int TimeTillAutoSpawnMSec() const;         // 0 when none is due
  float CalculateAutoSpawnProgress() const;  // from 1 down to 0

  // --- Enemies: all others, or the other team
  bool ArePlayersEnemies(const IBattlePlayer& player1, const IBattlePlayer& player2) const override;
  bool AreEnemies(const BaseCombatUnit& gameCombatUnit1, const BaseCombatUnit& gameCombatUnit2) const override;
  bool IsPlayerEnemyForCombatUnit(const IBattlePlayer& player, const BaseCombatUnit& gameCombatUnit) const override;
  bool IsEnemyForLocalPlayer(const BaseCombatUnit& gameCombatUnit) const final;
  bool IsPlayerEnemyForLocalPlayer(const IBattlePlayer& player) const final;

 protected:
  // --- States
  // Each begins as the server says so, or because the player has found the battle in it: then there is no event.
  virtual void StartWarmup(int whenStateWillFinish) = 0;
  virtual void StartEquipmentChoosing(int whenStateWillFinish, const battle::BaseGameModeStateEvent* ev) = 0;
  virtual void StartRound(int whenStateWillFinish, const battle::BaseGameModeStateEvent* ev) = 0;
  // Begins the state in which the player has found the battle. Before it, the battle's loading popup is shown. A mode
  // with other states than these three adds them.
  virtual void ProcessJoinGameModeState(const battle::ModeStateDataDC& joined);
  // For a mode whose records say more.
  virtual battle::ModeStateDataDC ReadJoinState(const engine::Dictionary& state);
  // Every state begins with this. The old one ends even when the new one is the same.
  void ChangeCurrentState(GameModeState newState, int whenStateWillFinish);
  // Raises the state's event. What a mode showed for the state goes first.
  virtual void OnStateFinished(GameModeState state);
  // What a record leaves out that the state cannot be without is an error in it.
  static int EndOf(const battle::BaseGameModeStateEvent& ev);
  void SetCurrentRound(int round) { _currentRound = round; }
  void SetWhenCurrentStateWillFinish(int end) { _whenCurrentStateWillFinish = end; }
  const engine::Dictionary& JoinState() const { return _joinState; }
  // Whether the living are about to die with the current state: as a warm-up or the pause after a round ends, the server
  // kills all, and only then announces the next state.
  bool IsStateTakingTheLiving() const;
  void LogState(const char* step) const;
  void Show(void (IGameModeUI::*what)()) const;  // if anything is shown

  void FadeAndSpawn();  // the popup goes, the screen darkens, and then the player asks
  void UpdateAutoSpawnTimer();
  void RemoveAutoSpawnTimer() { _localPlayerAutoSpawnTimeMSec.reset(); }
  static int SecondsUntil(int battleTime);  // rounded up; negative once it has passed

  const engine::Ref<IBattle> _battle;
  engine::Ref<IFirstLookBattlePlayer> _localPlayer;
  engine::Ref<IGameModeUI> _gameModeUICtrl;  // null: nothing is shown

 private:
  void OnLocalPlayerTeamChangedEvent();
  void PlayEndSound() const;
  void CallOutWhatIsLeft();  // until the leader has won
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
  engine::Dictionary _joinState;  // none: he is there from the beginning
  int _startTime = 0;
  int _leftToWin = 0;  // kills or points, when it was looked at last
  bool _isPlaying = false, _hasEnded = false;
  std::optional<int> _localPlayerAutoSpawnTimeMSec;
  uint8_t _prevSelectedKitSlot = 0;
};
