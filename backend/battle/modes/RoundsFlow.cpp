#include "backend/battle/modes/RoundsFlow.h"

#include "backend/battle/fight/Fight.h"
#include "game/net/battle/events/PlayerEvents.h"

using namespace engine;
using namespace battle;

namespace backend {

namespace {

// How long fighters can spawn after the start of a round. Clients send the request within three seconds.
constexpr int kSpawningMSec = 5000;

UniqueEventParseRuleType ParseRuleOf(GameModeType mode) {
  if (mode == GameModeType::BOMB) return UniqueEventParseRuleType::BombGameMode;
  return mode == GameModeType::PICK_WEAPON ? UniqueEventParseRuleType::PickWeaponGameMode
                                           : UniqueEventParseRuleType::CS_Bomb;
}

}  // namespace

ENGINE_DESCRIBE(RoundsTuning) {
  is.Fields<&RoundsTuning::HalfRoundsCount, &RoundsTuning::round, &RoundsTuning::endOfRound, &RoundsTuning::swap,
            &RoundsTuning::spawnsWhileChoosing>();
}

RoundsFlow::RoundsFlow(Fight& fight, int durationMSec)
    : ModeFlow(fight, durationMSec),
      _tuning(ModeTuning::Read<RoundsTuning>(Type())),
      _roundMSec(std::min(_tuning.round, durationMSec)) {}

// --- lives

GameModeState RoundsFlow::SpawningState() const {
  return _tuning.spawnsWhileChoosing ? GameModeState::EquipmentChoosing : GameModeState::Round;
}

bool RoundsFlow::IsSpawningOver() const {
  if (State() != GameModeState::Round || _tuning.spawnsWhileChoosing) return State() != SpawningState();
  return GetFight().Now() >= StateBeganAt() + kSpawningMSec;
}

// Whether the fighter can spawn now. Players who are too late wait for the next round.
bool RoundsFlow::MaySpawn(const Fighter& fighter) const {
  if (IsWarmingUp()) return true;
  return State() == SpawningState() && !IsSpawningOver() && std::ranges::count(_haveSpawned, fighter.actor) == 0;
}

void RoundsFlow::OnSpawn(Fighter& fighter) {
  _haveSpawned.push_back(fighter.actor);
  ModeFlow::OnSpawn(fighter);
}

std::pair<int, int> RoundsFlow::StrengthOf(BattleTeam team) const {
  std::pair<int, int> strength;
  for (const Fighter& fighter : GetFight().Fighters()) {
    if (!fighter.life || fighter.team != team) continue;
    ++strength.first;
    strength.second += fighter.life->vitals.health;
  }
  return strength;
}

// --- from round to round

void RoundsFlow::BeginRound() {
  _haveSpawned.clear();
  if (_tuning.spawnsWhileChoosing) ++_number;
  Enter(GameModeState::EquipmentChoosing, Tuning().choosing);
}

void RoundsFlow::Watch() {
  if (State() != GameModeState::Round) return;
  if (const auto won = Judge()) EndRound(*won);
}

void RoundsFlow::OnStateEnd() {
  switch (State()) {
    case GameModeState::EquipmentChoosing:
      // Players could not move before the round, so each one is still at his spawn place. Ignore other positions that a
      // client has reported.
      for (Fighter& fighter : GetFight().Fighters()) {
        if (fighter.life) fighter.life->moveHistory.Restart(GetFight().Now());
      }
      if (!_tuning.spawnsWhileChoosing) ++_number;
      return Enter(GameModeState::Round, _roundMSec);
    case GameModeState::Round:
      return Watch();
    case GameModeState::EndRound:
      if (IsDecided()) return Finish();
      Close();
      if (!_wasLastInHalf) return BeginRound();
      Enter(GameModeState::TeamSwapping, _tuning.swap);
      return ChangeSides();
    default:
      BeginRound();
  }
}

// Returns the winner if the round is over. The mode's parts decide first. For example, a defused bomb ends the round.
std::optional<RoundWon> RoundsFlow::Judge() const {
  for (const auto& part : Parts()) {
    if (const auto won = part->Decide()) return won;
  }
  const bool isOpen = std::ranges::any_of(Parts(), [](const auto& part) { return part->KeepsRoundOpen(); });
  const auto swat = StrengthOf(BattleTeam::Swat), terror = StrengthOf(BattleTeam::Terror);
  if (IsSpawningOver()) {
    if (swat.first == 0 && terror.first == 0 && !isOpen) return RoundWon{};
    if (swat.first == 0) return RoundWon{BattleTeam::Terror};
    if (terror.first == 0 && !isOpen) return RoundWon{BattleTeam::Swat};
  }
  if (isOpen || GetFight().Now() < EndsAt()) return std::nullopt;
  for (const auto& part : Parts()) {
    if (const auto defenders = part->WinnerByTime()) return RoundWon{*defenders, RewardType::WinRoundByTime};
  }
  const BattleTeam stronger = swat == terror ? BattleTeam::None : swat > terror ? BattleTeam::Swat : BattleTeam::Terror;
  return RoundWon{stronger, RewardType::WinRoundByTime};
}

void RoundsFlow::EndRound(const RoundWon& won) {
  Fight& fight = GetFight();
  _lastWinner = won.team;
  if (const auto team = fight.teamScores.find(won.team); team != fight.teamScores.end()) ++team->second;
  _wasLastInHalf = _number % _tuning.HalfRoundsCount == 0;
  Enter(GameModeState::EndRound, _tuning.endOfRound);
  for (Fighter& fighter : fight.Fighters()) {
    if (fighter.team == won.team) fight.Reward(fighter, won.reward);
  }
  for (const auto& part : Parts()) part->OnRoundWon(won.team);
}

// Whether the battle is over. This is so when a team has won more than half of all rounds, or after the last round.
bool RoundsFlow::IsDecided() const {
  const int limit = GetFight().Properties().FragLimit;
  const int wins = _tuning.HalfRoundsCount + 1;
  return _number >= 2 * _tuning.HalfRoundsCount || GetTeamRules().HaveReached(limit > 0 ? std::min(limit, wins) : wins);
}

// Moves every fighter to the other team. Call it after the event about the new state was sent, because this event
// prepares the clients for the change.
void RoundsFlow::ChangeSides() {
  Fight& fight = GetFight();
  for (Fighter& fighter : fight.Fighters()) {
    fighter.team = fighter.team == BattleTeam::Swat ? BattleTeam::Terror : BattleTeam::Swat;
    fight.SendToAll(ChangePlayerTeamEvent{fighter.actor, fighter.team});
    fighter.hasScoreChanged = true;
    // Clients append the fighters to their new teams in this order. It also decides between equal points.
    fighter.tieBreak = fight.Now();
  }
  std::swap(fight.teamScores.at(BattleTeam::Swat), fight.teamScores.at(BattleTeam::Terror));
}

EventData RoundsFlow::Announcement(const StateStart& start) const {
  if (start.state != GameModeState::EndRound) return ModeFlow::Announcement(start);
  WonRoundStateEvent won(ParseRuleOf(Type()));
  won.WhenStateWillFinish = start.end;
  won.RoundWinnerTeam = _lastWinner.value();
  if (_wasLastInHalf) won.WasLastRoundInPhase = true;
  return MessageOf(won);
}

}  // namespace backend
