/*
 * Collects figures about a mode's objectives from two sources: events, to which `Begin` subscribes
 * for rounds and the bomb, and the state that `Look` polls in each frame for points, coins and the
 * time left. `End` adds the result of the battle to the totals, and `Print` compares these with
 * the wanted values. Totals run over all battles, while `Begin` resets what belongs to one battle.
 * The type of the current mode decides which parts do anything.
 */
#include "tools/bots/GoalWatch.h"

#include "backend/battle/modes/ModeFlow.h"
#include "engine/base/Time.h"
#include "game/battle/bots/brain/BattlePlayerAIController.h"
#include "game/battle/modes/bomb/CS_BombGameMode.h"
#include "game/battle/modes/coins/CoinView.h"
#include "game/battle/modes/coins/MoneyBagGameMode.h"
#include "game/battle/modes/plain/ControlPointGameMode.h"
#include "game/battle/modes/plain/GunGameGameMode.h"
#include "game/battle/modes/score/GameScore.h"
#include "game/battle/players/remote/ThirdLookBattlePlayer.h"
#include "game/maps/settings/ControlPoint.h"
#include "game/net/battle/modes/ModeStates.h"

using namespace engine;

namespace {

// Returns null if the current mode is not a `Mode`, and the callers use this to skip what does not
// apply. They test each type separately, so one mode can pass several tests.
template <class Mode>
Mode* ModeAs() {
  return dynamic_cast<Mode*>(&HeadlessGame::Battle().GameMode());
}

}  // namespace

void GoalWatch::Begin() {
  _began = Time::Now();
  _owners.clear();
  _coinsAppearedAt.clear();
  _changes = 0;
  _hasCountedDown = false;
  _roundBegan.reset();
  if (auto* const rounds = ModeAs<RoundsGameMode>()) WatchRounds(*rounds);
  if (auto* const bomb = ModeAs<BombRoundsGameMode>()) WatchBomb(*bomb);
}

void GoalWatch::Look() {
  if (const auto* const rounds = ModeAs<RoundsGameMode>()) {
    if (_isPlayerIdle) RemoveIdlers();
    // Keeps the last value from the round itself. `CountRound` runs when the end of the round has
    // begun, and the mode's timer may belong to that next state by then.
    if (rounds->CurrentState() == GameModeState::Round) _secondsLeft = rounds->SecondsToCurrentStateFinishing();
  }
  LookAtPoints();
  LookAtCoins();
}

void GoalWatch::End() {
  ++_battles;
  _watching.End();
  // Modes with rounds compare the money after each round instead, see `WatchRounds`.
  if (!ModeAs<RoundsGameMode>()) CompareMoney();
  if (ModeAs<ControlPointGameMode>()) {
    _changesOfHands.Add(static_cast<float>(_changes));
    // `_owners` gets one entry for each point that was ever captured in this battle, so equal
    // sizes mean that every point was taken at least once, though not necessarily at the same
    // time.
    _allTaken += _owners.size() == ModeAs<ControlPointGameMode>()->ControlPoints().size();
  }
  _countdowns += _hasCountedDown;
  if (const auto* const ladder = ModeAs<GunGameGameMode>()) {
    ++_ladders;
    const auto isAtTheTop = [&](const Ref<IBattlePlayer>& player) {
      return player &&
             ladder->WeaponDataOf(player->ActorID()).GunGameWeaponIndex + 1 == std::ssize(ladder->WeaponIDs());
    };
    // Counts the ladder only if somebody holds its last weapon (with 10 weapons, index 9) and more
    // than a second was left, so that a battle that ran out of time does not count as finished.
    _finishedLadders += ladder->SecondsToCurrentStateFinishing() > 1 &&
                        std::ranges::any_of(HeadlessGame::Battle().BattlePlayers(), isAtTheTop);
  }
}

// --- Rounds

void GoalWatch::WatchRounds(RoundsGameMode& mode) {
  mode.OnRoundStartedEvent.Add(_watching, [this](int) {
    _roundBegan = Time::Now();
    _isSettled = false;
  });
  HeadlessGame::Battle().OnSpawnPlayer.Add(_watching, [this](IBattlePlayer* player, bool success) {
    if (success && player) _haveSpawned.insert(player->ActorID());
  });
  HeadlessGame::Battle().OnPlayerKilled.Add(_watching, [this](IBattlePlayer& killer, IBattlePlayer& victim, auto&&...) {
    // The empty `_roundBegan` also marks that the first kill has been counted, so later kills of
    // the round are ignored. Suicides neither count nor use it up.
    if (!_roundBegan || &killer == &victim) return;
    _firstKills.Add(Time::Now() - *_roundBegan);
    _roundBegan.reset();
  });
  mode.OnEndRoundFinishedEvent.Add(_watching, [this] { CompareMoney(); });  // raised after the rewards were paid
  mode.OnEndRoundStartedEvent.Add(_watching, [this](int, BattleTeam winner, bool) { CountRound(winner); });
}

// Kills idle players at the start of a round. The bots do not search the bases, so the round would last until its time
// is up.
void GoalWatch::RemoveIdlers() {
  constexpr int kTimeToSpawnMSec = 5500;
  backend::Fight& fight = _game.ServersFight();
  const auto& flow = dynamic_cast<const backend::ModeFlow&>(fight.Rules());
  // Waits until 5.5 s of the round have passed, so that players who spawn a little late are caught
  // as well. `Look` calls this in each frame, so a player who spawns even later dies at once.
  if (flow.State() != GameModeState::Round || fight.Now() < flow.StateBeganAt() + kTimeToSpawnMSec) return;
  for (backend::Fighter& fighter : fight.Fighters()) {
    if (!fighter.IsBot() && fighter.life) fight.Kill(fighter, {});
  }
}

void GoalWatch::CountRound(BattleTeam winner) {
  ++_rounds;
  _terrorWins += winner == BattleTeam::Terror;
  _swatWins += winner == BattleTeam::Swat;
  // `_secondsLeft` comes from the last frame of the round, hence the tolerance of one second. A
  // round that the bomb decided does not count, even if its time was nearly over.
  _byTime += !_isSettled && _secondsLeft <= 1;
  for (const auto& bot : HeadlessGame::Bots()) _livesMissed += !_haveSpawned.contains(bot->BotPlayer().ActorID());
  // Cleared at the end of a round, not at the start of the next one, so that a spawn that comes
  // before the start event still counts for the new round.
  _haveSpawned.clear();
}

void GoalWatch::WatchBomb(BombRoundsGameMode& mode) {
  BombPlay& bomb = mode.Bomb();
  // Only counts rounds in which a bot carries the bomb. An idle player would keep it in his base.
  mode.OnRoundStartedEvent.Add(_watching, [this, &bomb](int) {
    // `_isCarried` is set once for the whole round. It stays the same if the bomb changes hands
    // later.
    _isCarried = bomb.BombBearer() && HeadlessGame::Battle().FindOwnBot(bomb.BombBearer()->ActorID());
    _carried += _isCarried;
  });
  bomb.OnBombHasBeenPlantedEvent.Add(_watching, [this, &bomb](IBattlePlayer* planter, int) {
    if (!planter || !_isCarried) return;
    ++_planted;
    if (const battle::PlaceDC* const site = bomb.ClosestPoint(*bomb.BombPosition())) ++_sites[site->Index];
  });
  bomb.OnBombHasBeenDefusedEvent.Add(_watching, [this](IBattlePlayer*) {
    // As long as no round had a bot with the bomb, each defusal counts. `Print` then relates the
    // defusals to the rounds instead of the bombs planted.
    _defused += _isCarried || _carried == 0;
    _isSettled = true;
  });
  bomb.OnBombHasBeenExplodedEvent.Add(_watching, [this] { _isSettled = true; });
}

// Compares the fighters' money on the client with that on the server. The client adds up all payments itself, and must
// get the same result as the server.
void GoalWatch::CompareMoney() {
  if (!ModeAs<IInGameShopOwner>()) return;
  for (const backend::Fighter& fighter : _game.ServersFight().Fighters()) {
    const IBattlePlayer* const player = HeadlessGame::Battle().GetPlayer(fighter.actor);
    // A client only counts the money of the fighters that it controls.
    if (!player || !HeadlessGame::Battle().RequestsOf(fighter.actor)) continue;
    ++_purses;
    _wrongPurses += player->GameModeMoney() != fighter.money;
  }
}

// --- Points and coins

void GoalWatch::LookAtPoints() {
  const auto* const mode = ModeAs<ControlPointGameMode>();
  if (!mode) return;
  for (const Ref<ControlPoint>& point : mode->ControlPoints()) {
    if (!point || point->State != ControlPointState::Captured) continue;
    // Must come before the `emplace` below, because an empty map is the sign that no point has
    // been taken in this battle.
    if (_owners.empty()) _firstTaken.Add(Time::Now() - _began);
    const auto [owner, isNew] = _owners.emplace(point->Index(), point->GetTeam());
    // Points that are not captured at the moment are skipped above, so the last owner is
    // remembered meanwhile. Terror, neutral, Terror is no change, while Terror, Swat, Swat, Terror
    // makes two.
    if (!isNew) _changes += std::exchange(owner->second, point->GetTeam()) != point->GetTeam();
  }
}

void GoalWatch::LookAtCoins() {
  const auto* const mode = ModeAs<MoneyBagGameMode>();
  if (!mode) return;
  // The countdown may be over before the battle ends, so this remembers that it was seen in any
  // frame.
  _hasCountedDown |= mode->CurrentState() == GameModeState::EndRound;
  // `emplace` leaves known coins alone, so the time stays that of the first frame in which the
  // coin was seen.
  for (const auto& [id, coin] : mode->FreeCoins()) _coinsAppearedAt.emplace(id, Time::Now());
  // A coin that is no longer among the free ones counts as picked. Erasing it makes sure that it
  // is counted once.
  std::erase_if(_coinsAppearedAt, [&](const auto& coin) {
    if (mode->FreeCoins().contains(static_cast<uint8_t>(coin.first))) return false;
    ++_picked;
    _pickedInTime += Time::Now() - coin.second <= 20;
    return true;
  });
}

// --- The report

void GoalWatch::Print(bool hasEvenTeams) const {
  if (_rounds > 0) {
    // Only checks the percentages of wins if both teams have the same number of players. With five players against
    // four, one team may win the battle before the teams change sides.
    PrintFigure("rounds", Format("{0}: Swat {1}, Terror {2}", _rounds, _swatWins, _terrorWins),
                hasEvenTeams ? "35-65 % each" : "35-65 % each with --even",
                !hasEvenTeams || (Percent(_terrorWins, _rounds) >= 35 && Percent(_swatWins, _rounds) >= 35));
    PrintFigure("lives missed by bots", ToText(_livesMissed), "none", _livesMissed == 0);
    PrintFigure("end by time", Format("{0:F0} %", Percent(_byTime, _rounds)), "under 15 %",
                Percent(_byTime, _rounds) < 15);
    PrintFigure("first kill of a round",
                Format("after {0:F0} s in the mean, {1:F0} s at most", _firstKills.Mean(), _firstKills.At(1)),
                "30 s in the mean", _firstKills.Mean() <= 30);
  }
  if (_carried > 0) {
    const float planted = Percent(_planted, _carried);
    PrintFigure("planted", Format("in {0:F0} % of rounds", planted), "40 %", planted >= 40);
    const auto site = [this](int index) { return _sites.contains(index) ? _sites.at(index) : 0; };
    // Checks the site with fewer bombs: with 6 at A and 2 at B, 2 of 8 is 25 %, which just holds.
    PrintFigure("sites", Format("A {0}, B {1}", site(0), site(1)), "25 % each",
                Percent(std::min(site(0), site(1)), _planted) >= 25);
  }
  // The number of bombs that could be defused. It is 0, which skips the row, if no bot has planted
  // a bomb or, in battles where no bot carried one, if none was defused.
  if (const int ticking = _carried > 0 ? _planted : _defused > 0 ? _rounds : 0) {
    PrintFigure("defused", Format("{0:F0} % of those planted", Percent(_defused, ticking)), "15 %",
                Percent(_defused, ticking) >= 15);
  }
  if (_firstTaken.Count() > 0) {
    PrintFigure("first point", Format("after {0:F0} s at most", _firstTaken.At(1)), "25 s", _firstTaken.At(1) <= 25);
    PrintFigure("all points taken", Format("in {0} of {1} battles", _allTaken, _battles), "each",
                _allTaken == _battles);
    PrintFigure("changes of hands",
                Format("{0:F0} at least, {1:F0} in the mean", _changesOfHands.At(0), _changesOfHands.Mean()), "4",
                _changesOfHands.At(0) >= 4);
  }
  if (_picked > 0) {
    const float inTime = Percent(_pickedInTime, _picked);
    PrintFigure("coins picked within 20 s", Format("{0:F0} % of {1}", inTime, _picked), "90 %", inTime >= 90);
    PrintFigure("a countdown", Format("in {0} of {1} battles", _countdowns, _battles), "8 of 10",
                Percent(_countdowns, _battles) >= 80);
  }
  if (_ladders > 0) {
    PrintFigure("ladder finished", Format("in {0} of {1} battles", _finishedLadders, _ladders), "8 of 10",
                Percent(_finishedLadders, _ladders) >= 80);
  }
  if (_purses > 0) {
    PrintFigure("money", Format("{0} of {1} purses differ from the server's", _wrongPurses, _purses), "none",
                _wrongPurses == 0);
  }
}
