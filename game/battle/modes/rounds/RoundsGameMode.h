#pragma once

#include "game/battle/modes/BaseGameMode.h"

// This folder has the modes that are played in rounds, with one life in each.

class IRoundsGameModeUI;

// How the rounds of one mode differ from another's.
struct RoundsRules {
  // One spawns while equipment is chosen, and stands still and shielded until the round begins. Else one spawns as the
  // round begins.
  bool SpawnsWhileChoosing = true;
  // Seconds after the player's death until the popup that waits for the round's end.
  float WaitingPopupDelay = 4;
  // What he sees of his death. Then he watches his team: he must not tell it where the enemies are.
  enum class KillCamera : uint8_t {
    AsPlayerChose,
    OfBombOnKiller,
    OfBombOnVictim
  } KillCamera = KillCamera::AsPlayerChose;
};

// Two teams win rounds, and change sides half-way. The server begins and ends every state, and says who has won.
//
//   [Warmup]  EquipmentChoosing  Round  EndRound  [TeamSwapping]  EquipmentChoosing  ...
//
// A mode adds what its rounds are about: it hears of each new round before anybody asks for a life in it.
class RoundsGameMode : public BaseGameMode {
 public:
  // A round may still be entered so long after its begin.
  static constexpr int ALLOW_TO_SPAWN_IN_ROUND_MSEC = 3000;

  RoundsGameMode(GameModeType type, IBattle& battle, const RoundsRules& rules);

  const RoundsRules& Rules() const { return _rules; }
  virtual int TotalRoundsCount() const = 0;                        // of the whole battle, at most
  BattleTeam RoundWinnerTeam() const { return _roundWinnerTeam; }  // of the last one; None while one is played
  bool WasLastRoundInPhase() const { return _wasLastRoundInPhase; }
  // Why the last round ended, for the local player: a term, or nothing if he was not there.
  std::string_view RoundEndReason() const { return _roundEndReason; }
  int WhenRoundWasStartedMSec() const { return _whenRoundWasStartedMSec; }
  int WhenEndRoundWasStarted() const { return _whenEndRoundWasStarted; }
  // Between a round's end and its result on the screen, in milliseconds.
  virtual int DelayBeforeShowEndRoundUIMSec() const { return 0; }
  bool IsBlockPhaseOfEndRoundActive() const;  // the result is on the screen

  int InvulnerabilityDurMSec() const override;
  std::unique_ptr<DroppedWeaponController> CreateDroppedWeaponController(IBattle& battle) const final;

  void ProcessStartEndRoundEvent(const battle::StartEndRoundStateEvent& ev) override;
  void ProcessStartTeamSwappingEvent(const battle::StartTeamSwappingStateEvent& ev) override;

  bool CanPlayerSendSpawnRequest(const IBattlePlayer& player) const override;
  void SendSpawnRequest() override;
  void ProcessPlayerSpawn(IBattlePlayer* player, const battle::SpawnDC* spawnData, bool success) override;
  void ProcessPlayerDeath(IBattlePlayer& killer, IBattlePlayer& victim, battle::KillerType killerType,
                          std::optional<uint8_t> killerDamageSourceInnerType,
                          std::optional<int> killerDamageSourceDataBaseID) override;
  void CustomUpdate() override;

 protected:
  // What a new round brings: with the state in which one spawns, before anybody does. Null for one who joins it.
  virtual void PrepareRound(const battle::BaseGameModeStateEvent* /*ev*/) {}
  virtual int EquipmentChoosingDurationMSec() const { return 0; }  // and so of the shield
  bool SpawnsIn(GameModeState state) const;
  // For one who comes: what his record says beside the state. The state begins next.
  struct JoinedRound {
    int number = 0;
    std::optional<BattleTeam> lastWinner;
    std::optional<bool> wasLastInPhase;
  };
  virtual JoinedRound ReadJoinedRound(const engine::Dictionary& state) const = 0;
  void StartWarmup(int whenStateWillFinish) override;
  void StartEquipmentChoosing(int whenStateWillFinish, const battle::BaseGameModeStateEvent* ev) override;
  void StartRound(int whenStateWillFinish, const battle::BaseGameModeStateEvent* ev) override;
  void ProcessJoinGameModeState(const battle::ModeStateDataDC& joined) override;
  void OnStateFinished(GameModeState state) override;

  // Terms for why the round ends: with what has decided it, whoever lives, or with its time.
  virtual std::string_view DecidingEventTerm() const { return {}; }
  virtual std::string_view TimeIsUpTerm() const = 0;

  virtual std::unique_ptr<DroppedWeaponController> CreateDrops(IBattle& battle) const;
  DroppedWeaponController& Drops() const { return *_drops; }  // the battle's

  IRoundsGameModeUI* RoundsUI() const;  // or null

 private:
  void StartEndRound(int whenStateWillFinish, BattleTeam winner, bool wasLastInPhase);
  void StartTeamSwapping(int whenStateWillFinish);
  bool HasFallen(BattleTeam team) const;
  void BeginNewRound(const battle::BaseGameModeStateEvent* ev);
  void HoldLocalPlayer(bool isHeld);
  void PlanWaitingPopup(float afterSeconds);
  void ShowKillCamera(IBattlePlayer& killer, IBattlePlayer& victim);

  mutable engine::Ref<DroppedWeaponController> _drops;  // from its creation on
  const RoundsRules _rules;
  BattleTeam _roundWinnerTeam{0};
  bool _wasLastRoundInPhase = false;
  std::string_view _roundEndReason;
  int _whenRoundWasStartedMSec = 0, _whenEndRoundWasStarted = 0;
  // When the popup comes that waits for the round's end. Every change of state calls it off, and so does a life.
  std::optional<int> _whenWaitingPopupComes;
  std::optional<JoinedRound> _joinedRound;
};

// What the rounds' popups and results read.
using ITDMComplexGameMode = RoundsGameMode;
