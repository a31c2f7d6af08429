#include "game/battle/modes/rounds/RoundsGameMode.h"

#include <algorithm>

#include "engine/base/Log.h"
#include "game/battle/contracts/BattleServerTimeManager.h"
#include "game/battle/contracts/IBattle.h"
#include "game/battle/contracts/IFirstLookBattlePlayer.h"
#include "game/battle/contracts/ISoldierController.h"
#include "game/battle/control/cameras/BattleCameraManager.h"
#include "game/battle/modes/IGameModeUI.h"
#include "game/battle/modes/rounds/IRoundsGameModeUI.h"
#include "game/battle/modes/score/GameScore.h"
#include "game/battle/units/drops/DroppedWeaponController.h"
#include "game/core/config/OptionsManager.h"
#include "game/net/battle/events/CombatEvents.h"
#include "game/net/battle/modes/ModeStateEvents.h"
#include "game/uikit/GlobalUIFaderV2.h"

using namespace engine;
using namespace battle;

namespace {

constexpr int kLastSecondsOfWarmup = 3;  // in these last seconds of the warm-up, nobody can spawn

}  // namespace

RoundsGameMode::RoundsGameMode(GameModeType type, IBattle& battle, const RoundsRules& rules)
    : BaseGameMode(type, battle), _rules(rules) {}

IRoundsGameModeUI* RoundsGameMode::RoundsUI() const {
  return dynamic_cast<IRoundsGameModeUI*>(_gameModeUICtrl.Get());
}

bool RoundsGameMode::IsBlockPhaseOfEndRoundActive() const {
  return CurrentState() == GameModeState::EndRound &&
         BattleTimeMSec() > _whenEndRoundWasStarted + DelayBeforeShowEndRoundUIMSec();
}

int RoundsGameMode::InvulnerabilityDurMSec() const {
  return CurrentState() == GameModeState::Warmup || !_rules.SpawnsWhileChoosing ? 0 : EquipmentChoosingDurationMSec();
}

std::unique_ptr<DroppedWeaponController> RoundsGameMode::CreateDroppedWeaponController(IBattle& battle) const {
  std::unique_ptr<DroppedWeaponController> drops = CreateDrops(battle);
  _drops = drops.get();
  return drops;
}

std::unique_ptr<DroppedWeaponController> RoundsGameMode::CreateDrops(IBattle& battle) const {
  return BaseGameMode::CreateDroppedWeaponController(battle);
}

// --- States

void RoundsGameMode::ProcessStartEndRoundEvent(const StartEndRoundStateEvent& ev) {
  if (const auto* const won = dynamic_cast<const WonRoundStateEvent*>(&ev)) {
    return StartEndRound(StateEndTimeOf(ev), won->RoundWinnerTeam, won->WasLastRoundInPhase.value_or(false));
  }
  StartEndRound(StateEndTimeOf(ev), ev.RoundWinnerTeam_OLD, ev.WasLastRoundInPhase_OLD.value_or(false));
}

void RoundsGameMode::ProcessStartTeamSwappingEvent(const StartTeamSwappingStateEvent& ev) {
  StartTeamSwapping(StateEndTimeOf(ev));
}

void RoundsGameMode::ProcessJoinGameModeState(const ModeStateDataDC& joined) {
  const JoinedRound round = ReadJoinedRound(JoinState());
  // The state in which players spawn increments the round number when it starts, so set the previous number.
  SetCurrentRound(SpawnsIn(joined.CurrentGameModeState) ? std::max(0, round.number - 1) : round.number);
  const int end = joined.WhenCurStateWillFinish;
  switch (joined.CurrentGameModeState) {
    case GameModeState::EndRound:
      return StartEndRound(end, round.lastWinner.value_or(BattleTeam::None), round.wasLastInPhase.value_or(false));
    case GameModeState::TeamSwapping:
      return StartTeamSwapping(end);
    default:
      BaseGameMode::ProcessJoinGameModeState(joined);
  }
  // If the server still accepts the player in this round, he spawns within a second. Otherwise he must wait.
  if (CurrentState() == GameModeState::Round) PlanWaitingPopup(1);
}

void RoundsGameMode::StartWarmup(int whenStateWillFinish) {
  ChangeCurrentState(GameModeState::Warmup, whenStateWillFinish);
  Show(&IGameModeUI::ShowWarmupMessage);
  if (_rules.SpawnsWhileChoosing) {
    SendSpawnRequest();
  } else {
    Show(&IGameModeUI::ShowRespawnPopupOnWarmup);
  }
  LogState("StartWarmup");
  OnWarmupStartedEvent();
}

void RoundsGameMode::StartEquipmentChoosing(int whenStateWillFinish, const BaseGameModeStateEvent* ev) {
  ChangeCurrentState(GameModeState::EquipmentChoosing, whenStateWillFinish);
  if (_rules.SpawnsWhileChoosing) {
    BeginNewRound(ev);
  } else {
    Show(&IGameModeUI::ShowRespawnPopupOnEquipmentChoosing);
  }
  LogState("StartEquipmentChoosing");
  OnEquipmentChoosingStartedEvent();
}

void RoundsGameMode::StartRound(int whenStateWillFinish, const BaseGameModeStateEvent* ev) {
  ChangeCurrentState(GameModeState::Round, whenStateWillFinish);
  _whenRoundWasStartedMSec = BattleTimeMSec();
  if (_rules.SpawnsWhileChoosing) {
    SetLocalPlayerFrozen(false);
    PrepareRound(ev);
    if (_localPlayer->IsDead()) {  // the spawn request came too late, and the server does not reply to it in this round
      GlobalUIFaderV2::Instance().Unfade();
      PlanWaitingPopup(1);
    }
  } else {
    BeginNewRound(ev);
  }
  LogState("StartRound");
  OnRoundStartedEvent(CurrentRound());
}

void RoundsGameMode::BeginNewRound(const BaseGameModeStateEvent* ev) {
  SetCurrentRound(CurrentRound() + 1);
  _roundWinnerTeam = BattleTeam::None;
  // The scoreboard still shows the survivors of the last round as alive, but a player who is away does not spawn again.
  for (const Ref<IBattlePlayer>& player : _battle->BattlePlayers()) {
    if (player && player->IsDead()) GameScore().OnPlayerKilled(player->UserID());
  }
  PrepareRound(ev);
  if (_localPlayer->IsDead()) {
    // A player who joins during a round may be too late and get no reply. The screen would then remain dark, so send
    // the request without the fade.
    const bool isLate = !ev && CurrentState() == GameModeState::Round;
    isLate ? BaseGameMode::SendSpawnRequest() : SendSpawnRequest();
  }
  if (IRoundsGameModeUI* const ui = RoundsUI()) ui->ShowRoundBeginningMessage(CurrentRound(), TotalRoundsCount());
}

bool RoundsGameMode::IsWholeTeamDead(BattleTeam team) const {
  return std::ranges::none_of(_battle->BattlePlayers(), [team](const Ref<IBattlePlayer>& player) {
    return player && player->Team() == team && !player->IsDead();
  });
}

void RoundsGameMode::StartEndRound(int whenStateWillFinish, BattleTeam winner, bool wasLastInPhase) {
  const BattleTeam own = _localPlayer->Team(), enemy = ScoreTeam::GetOpositeTeamColor(own);
  _roundEndReason = CurrentState() != GameModeState::Round           ? ""
                    : !DecidingEventTerm().empty()                   ? DecidingEventTerm()
                    : winner == own && IsWholeTeamDead(enemy)        ? "Battlescreens/txtEnemiesFell"
                    : winner == enemy && IsWholeTeamDead(own)        ? "Battlescreens/txtOwnTeamFell"
                    : IsWholeTeamDead(own) && IsWholeTeamDead(enemy) ? "Battlescreens/txtAllFell"
                                                                     : TimeIsUpTerm();
  _whenEndRoundWasStarted = BattleTimeMSec();
  _wasLastRoundInPhase = wasLastInPhase;
  ChangeCurrentState(GameModeState::EndRound, whenStateWillFinish);
  _roundWinnerTeam = winner;
  if (IRoundsGameModeUI* const ui = RoundsUI()) {
    wasLastInPhase ? ui->ShowEndRoundPopup(winner, SecondsToCurrentStateFinishing())
                   : ui->ShowRoundResult(winner, DelayBeforeShowEndRoundUIMSec());
  }
  LogState("StartEndRound");
  OnEndRoundStartedEvent(CurrentRound(), winner, wasLastInPhase);
}

void RoundsGameMode::StartTeamSwapping(int whenStateWillFinish) {
  ChangeCurrentState(GameModeState::TeamSwapping, whenStateWillFinish);
  if (IRoundsGameModeUI* const ui = RoundsUI()) ui->ShowSwapTeamPopup();
  LogState("StartTeamSwapping");
  OnTeamSwappingStartedEvent();
}

void RoundsGameMode::OnStateFinished(GameModeState state) {
  _whenToShowWaitingPopup.reset();
  _hasDiedInState = false;
  if (state == GameModeState::EndRound) {
    if (IRoundsGameModeUI* const ui = RoundsUI()) ui->HideRoundResult();
  }
  // Dropped weapons disappear after the round. The server sends no event for it.
  if (_drops && state == GameModeState::EndRound) _drops->Clean();
  BaseGameMode::OnStateFinished(state);
}

void RoundsGameMode::PlanWaitingPopup(float afterSeconds) {
  _whenToShowWaitingPopup = BattleTimeMSec() + static_cast<int>(afterSeconds * 1000);
}

void RoundsGameMode::CustomUpdate() {
  BaseGameMode::CustomUpdate();
  if (!_localPlayer->IsDead()) _whenToShowWaitingPopup.reset();  // the server has accepted the spawn
  if (_whenToShowWaitingPopup && BattleTimeMSec() >= *_whenToShowWaitingPopup) ShowWaitingPopup();
}

void RoundsGameMode::ShowWaitingPopup() {
  _whenToShowWaitingPopup.reset();
  Show(&IGameModeUI::DestroyCurrentComposedPopupIfExist);
  if (_gameModeUICtrl) _gameModeUICtrl->SetHUDTotalVisibility(false);
  if (IRoundsGameModeUI* const ui = RoundsUI()) ui->ShowWaitingForEndOfRoundPopup();
}

// --- Spawns and deaths

bool RoundsGameMode::SpawnsIn(GameModeState state) const {
  return state == (_rules.SpawnsWhileChoosing ? GameModeState::EquipmentChoosing : GameModeState::Round);
}

bool RoundsGameMode::CanPlayerSendSpawnRequest(const IBattlePlayer& player) const {
  if (!player.IsDead()) return false;
  if (CurrentState() == GameModeState::Warmup) return SecondsToCurrentStateFinishing() > kLastSecondsOfWarmup;
  if (!SpawnsIn(CurrentState())) return false;
  if (_rules.SpawnsWhileChoosing) return true;
  // If the local player has already died in this round, he waits for the next one. The server would not reply to him.
  if (player.IsLocalPlayer() && _hasDiedInState) return false;
  return BattleTimeMSec() < _whenRoundWasStartedMSec + ALLOW_TO_SPAWN_IN_ROUND_MSEC;
}

void RoundsGameMode::SendSpawnRequest() {
  RemoveAutoSpawnTimer();
  if (CanPlayerSendSpawnRequest(*_localPlayer)) return FadeAndSpawn();
  Log::Info("[{0}.SendSpawnRequest] Can't spawn! IsDead={1}, CurrentGameModeState={2}", TypeName(),
            _localPlayer->IsDead(), CurrentState());
}

void RoundsGameMode::ProcessPlayerSpawn(IBattlePlayer* player, const SpawnDC* spawnData, bool success) {
  BaseGameMode::ProcessPlayerSpawn(player, spawnData, success);
  if (!player || !player->IsLocalPlayer()) return;
  GlobalUIFaderV2::Instance().Unfade();
  if (!success && player->IsDead()) {
    // Too late for this round: show the popup that tells the player to wait.
    return PlanWaitingPopup(0);
  }
  Show(&IGameModeUI::DestroyCurrentComposedPopupIfExist);
  if (_gameModeUICtrl) _gameModeUICtrl->SetHUDTotalVisibility(true);
  if (_rules.SpawnsWhileChoosing) SetLocalPlayerFrozen(CurrentState() == GameModeState::EquipmentChoosing);
}

void RoundsGameMode::SetLocalPlayerFrozen(bool isFrozen) {
  if (ISoldierController* const soldier = _localPlayer->SoldierController())
    soldier->BlockMoveController(MoveBlocker::Round, isFrozen);
}

void RoundsGameMode::ProcessPlayerDeath(IBattlePlayer& killer, IBattlePlayer& victim, KillerType killerType,
                                        std::optional<uint8_t> killerDamageSourceInnerType,
                                        std::optional<int> killerDamageSourceDataBaseID) {
  BaseGameMode::ProcessPlayerDeath(killer, victim, killerType, killerDamageSourceInnerType,
                                   killerDamageSourceDataBaseID);
  RemoveAutoSpawnTimer();
  const bool hasKiller = killerType != KillerType::GameMode;
  const bool isKilledByStateEnd = !hasKiller && IsStateEndKillingAll();
  // The server has killed a player whose client was silent for too long. Mark the player as dead on the scoreboard.
  if (!hasKiller && !isKilledByStateEnd) GameScore().OnPlayerKilled(victim.UserID());
  if (!victim.IsLocalPlayer()) return;
  _hasDiedInState = true;
  hasKiller ? ShowKillCamera(killer, victim) : _battle->BattleCameraController()->GameModeKillCamProcess(victim.Body());
  if (isKilledByStateEnd) return;
  if (CurrentState() == GameModeState::Warmup) {
    return _rules.SpawnsWhileChoosing ? SendSpawnRequest() : Show(&IGameModeUI::ShowRespawnPopupOnWarmup);
  }
  // Shown at once, because the round ends in the same frame if he was the last of his team.
  if (!hasKiller) return ShowWaitingPopup();
  if (CurrentState() == GameModeState::Round) PlanWaitingPopup(_rules.WaitingPopupDelay);
  // A survivor who is killed while he reads the result of the round can read on.
  const bool isResultShown =
      _wasLastRoundInPhase || (DelayBeforeShowEndRoundUIMSec() > 0 && IsBlockPhaseOfEndRoundActive());
  if (CurrentState() == GameModeState::EndRound && isResultShown) return;
  Show(&IGameModeUI::ShowRespawnPopupOnDeath);
}

void RoundsGameMode::ShowKillCamera(IBattlePlayer& killer, IBattlePlayer& victim) {
  BattleCameraManager& cameras = *_battle->BattleCameraController();
  switch (_rules.KillCamera) {
    case RoundsRules::KillCamera::OfBombOnKiller:
      return cameras.BombKillCamProcess(killer.Body());
    case RoundsRules::KillCamera::OfBombOnVictim:
      return cameras.BombKillCamProcess(victim.Body());
    case RoundsRules::KillCamera::AsPlayerChose:
      return OptionsManager::EnableKillCamera() ? cameras.BombKillCamAfterScreenProcess(killer.Body())
                                                : cameras.BombKillCamProcess(killer.Body());
  }
}
