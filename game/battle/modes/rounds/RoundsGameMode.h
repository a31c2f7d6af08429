#pragma once

#include "game/battle/modes/BaseGameMode.h"

// This folder has the modes that are played in rounds, with one life per round.

class IRoundsGameModeUI;

// The differences between the modes with rounds.
struct RoundsRules {
  // If true, players spawn in the state EquipmentChoosing, and cannot move or be hurt until the round begins. If false,
  // they spawn when the round begins.
  bool SpawnsWhileChoosing = true;
  // Seconds between the local player's death and the popup that tells him to wait for the next round.
  float WaitingPopupDelay = 4;
  // What the kill camera shows. Afterwards a dead player can only watch his own team.
  enum class KillCamera : uint8_t {
    AsPlayerChose,
    OfBombOnKiller,
    OfBombOnVictim
  } KillCamera = KillCamera::AsPlayerChose;
};

// Base class of the modes in which two teams play several rounds and change sides after half of them. The server starts
// and ends every state, and decides who has won.
//
//   [Warmup]  EquipmentChoosing  Round  EndRound  [TeamSwapping]  EquipmentChoosing  ...
//
// Derived classes override PrepareRound to set up each new round.
class RoundsGameMode : public BaseGameMode {
 public:
  // How long after the start of a round players can still spawn in it.
  static constexpr int ALLOW_TO_SPAWN_IN_ROUND_MSEC = 3000;

  RoundsGameMode(GameModeType type, IBattle& battle, const RoundsRules& rules);

  const RoundsRules& Rules() const { return _rules; }
  virtual int TotalRoundsCount() const = 0;                        // maximum number of rounds in the battle; 0: unknown
  BattleTeam RoundWinnerTeam() const { return _roundWinnerTeam; }  // winner of the last round; None during a round
  bool WasLastRoundInPhase() const { return _wasLastRoundInPhase; }
  // The localisation term for why the last round ended. Empty if the player joined after its end.
  std::string_view RoundEndReason() const { return _roundEndReason; }
  // Milliseconds between the end of a round and the popup with its result.
  virtual int DelayBeforeShowEndRoundUIMSec() const { return 0; }
  bool IsBlockPhaseOfEndRoundActive() const;  // whether the popup with the round's result is shown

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
  // Sets up the round before its players spawn. If they spawn in EquipmentChoosing, it is called again when the state
  // Round begins. `ev` is null if the player has joined the state late.
  virtual void PrepareRound(const battle::BaseGameModeStateEvent* /*ev*/) {}
  // How long players choose equipment and are invulnerable.
  virtual int EquipmentChoosingDurationMSec() const { return 0; }
  bool SpawnsIn(GameModeState state) const;
  // The part of the join record that concerns the rounds. Read before the joined state starts.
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

  // Localisation terms for why a round has ended: by an event such as an explosion (empty if there was none), or by its
  // time limit.
  virtual std::string_view DecidingEventTerm() const { return {}; }
  virtual std::string_view TimeIsUpTerm() const = 0;

  virtual std::unique_ptr<DroppedWeaponController> CreateDrops(IBattle& battle) const;
  DroppedWeaponController& Drops() const { return *_drops; }  // valid once CreateDroppedWeaponController was called

  IRoundsGameModeUI* RoundsUI() const;  // null if the mode has no UI

 private:
  void StartEndRound(int whenStateWillFinish, BattleTeam winner, bool wasLastInPhase);
  void StartTeamSwapping(int whenStateWillFinish);
  bool IsWholeTeamDead(BattleTeam team) const;
  void BeginNewRound(const battle::BaseGameModeStateEvent* ev);
  void SetLocalPlayerFrozen(bool isFrozen);
  void PlanWaitingPopup(float afterSeconds);
  void ShowWaitingPopup();
  void ShowKillCamera(IBattlePlayer& killer, IBattlePlayer& victim);

  mutable engine::Ref<DroppedWeaponController> _drops;  // owned by the battle
  const RoundsRules _rules;
  BattleTeam _roundWinnerTeam{0};
  bool _wasLastRoundInPhase = false;
  std::string_view _roundEndReason;
  int _whenRoundWasStartedMSec = 0, _whenEndRoundWasStarted = 0;
  // When to show the popup that tells the player to wait. Cancelled by a change of state and by his spawn.
  std::optional<int> _whenToShowWaitingPopup;
  bool _hasDiedInState = false;  // whether the local player has died since the current state began
};

// An alias, not used by the game.
using ITDMComplexGameMode = RoundsGameMode;
