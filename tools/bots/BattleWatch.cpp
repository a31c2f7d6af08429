/*
 * Measures how well bots play and prints each figure beside its goal. WatchToItsEnd follows one
 * battle: event handlers count shots and kills, RunBots updates the bots and times them, and the
 * polled end condition samples each bot's life, legs and walk. CountResult then adds the score.
 * Most sums carry on from battle to battle, so one object can watch several before Print, while
 * the records of single bots start afresh each time.
 */
#include "tools/bots/BattleWatch.h"

#include <ctime>

#include "engine/base/Time.h"
#include "engine/scene/FrameLoop.h"
#include "game/battle/bots/brain/BattlePlayerAIController.h"
#include "game/battle/contracts/IWeaponController.h"
#include "game/battle/modes/rounds/RoundsGameMode.h"
#include "game/battle/modes/score/GameScore.h"
#include "game/battle/players/remote/ThirdLookBattlePlayer.h"
#include "game/core/types/GameModes.h"
#include "game/maps/MapPlaces.h"
#include "game/maps/settings/RoomSettings.h"

using namespace engine;

namespace {

// A bot with a path counts as stuck after more than 3 s within half a metre of one spot.
constexpr float kStuckSeconds = 3, kStuckMetres = 0.5f;

// Whether the mode has rounds with one life each.
bool HasRounds() {
  // The cast of a pointer yields null for other modes, where a cast of the reference would throw.
  return dynamic_cast<const RoundsGameMode*>(&HeadlessGame::Battle().GameMode()) != nullptr;
}

// Counts only the processor time of the calling thread, so waiting and other threads do not
// distort the cost. For example, 2 s and 500000 ns give 2000.5 ms.
double ThreadMilliseconds() {
  timespec time{};
  clock_gettime(CLOCK_THREAD_CPUTIME_ID, &time);
  return static_cast<double>(time.tv_sec) * 1e3 + static_cast<double>(time.tv_nsec) / 1e6;
}

}  // namespace

// Blocks until the battle has finished. The handlers refer to local variables and to this object,
// so none of them may be called after the return.
void BattleWatch::WatchToItsEnd() {
  BattleManagerAI& battle = HeadlessGame::Battle();
  const float began = Time::Now();
  Subscriptions watching, untilFirstKill;
  // Has a subscription of its own, which it ends in its first call. Ending `watching` instead
  // would stop the other counts as well.
  battle.OnPlayerKilled.Add(untilFirstKill, [&](auto&&...) {
    _firstKill.Add(Time::Now() - began);
    untilFirstKill.End();
  });
  battle.OnPlayerMadeShot.Add(watching,
                              [this](IBattlePlayer&, BattleWeapon& weapon) { ++_weapons[weapon.SystemName].shots; });
  battle.OnPlayerKilled.Add(watching, [this](IBattlePlayer& killer, auto&&...) {
    // Credits the weapon in the killer's hand at that moment, which need not be the one that
    // fired. Without a weapon in hand, the kill is left out here.
    if (const BattleWeapon* const weapon = killer.WeaponController()->CurrentWeapon())
      ++_weapons[weapon->SystemName].kills;
  });
  // RunBots updates the bots instead, to measure how long it takes.
  battle.BotUpdateEnabled = false;
  FrameLoop::OnInput.Add(watching, [this] { RunBots(); });

  constexpr float kSmallMapMetres = 50;  // metres; narrower maps count as small
  const MapPlaces& places = *MapPlaces::Of(battle.RoomSettings().MapSystemName);
  _isOnSmallMap = places.Max.x - places.Min.x < kSmallMapMetres;
  _watched.clear();
  _secondsAlive.clear();
  // Everyone counts as dead from the start, so the wait for the first spawn is measured like any
  // later one.
  for (const auto& bot : HeadlessGame::Bots()) _watched[bot->BotPlayer().ActorID()].diedAt = began;
  _goals.Begin();
  constexpr float kBattleTimeoutSeconds = 1800;
  // Besides answering, this takes the samples. They add Time::Delta(), so it must be called
  // exactly once a frame for the sums to be right.
  const auto isOver = [&] {
    for (const auto& bot : HeadlessGame::Bots()) WatchLife(*bot, _watched[bot->BotPlayer().ActorID()]);
    _goals.Look();
    return battle.WorldState() == WorldStateType::Finish;
  };
  _game.Await("the battle's end", isOver, kBattleTimeoutSeconds);
  _goals.End();
  CountResult(Time::Now() - began);
}

void BattleWatch::RunBots() {
  // Frames outside play are left out of both the cost and the count, or they would lower the mean.
  if (!HeadlessGame::Battle().IsPlayed()) return;
  const double before = ThreadMilliseconds();
  HeadlessGame::Battle().AI()->Update();
  _costMilliseconds += ThreadMilliseconds() - before;
  ++_frames;
}

void BattleWatch::WatchLife(BattlePlayerAIController& bot, WatchedBot& watched) {
  // Stores the new state and returns the old one, so that a death or a spawn shows up as a
  // difference in exactly one call.
  const bool wasAlive = std::exchange(watched.wasAlive, bot.IsSpawned());
  // Replacing the whole record also drops the anchor and the walk of the life that ended.
  if (wasAlive && !bot.IsSpawned()) watched = {.diedAt = Time::Now()};
  if (!bot.IsSpawned() || !HeadlessGame::Battle().IsPlayed()) return;
  // A bot that dies at 100 s and is back at 105 s adds 5 s. A spawn seen while the battle is not
  // being played adds nothing, as the return above comes first.
  if (!wasAlive) _dead.Add(Time::Now() - watched.diedAt);
  // Adds up over the bots: two bots alive for 10 s make 20 s.
  _living += Time::Delta();
  // Players cannot kill while they choose their equipment, so this time does not count.
  if (HeadlessGame::Battle().GameMode().CurrentState() != GameModeState::EquipmentChoosing)
    _secondsAlive[bot.BotPlayer().ActorID()] += Time::Delta();
  _weapons[bot.CurrentWeapon()->SystemName].seconds += Time::Delta();
  WatchLegs(bot, watched);
  WatchWalk(bot, watched);
}

void BattleWatch::WatchLegs(BattlePlayerAIController& bot, WatchedBot& watched) {
  const NavAgent& agent = bot.BotCalculator().Agent();
  const Vec3 here = bot.GetPosition();
  // The anchor moves along while the bot gets on or has no path, which restarts the clock. Walking
  // in a circle within half a metre does not move it.
  if (!agent.HasPath() || Distance(here, watched.anchor) > kStuckMetres) {
    watched.anchor = here;
    watched.anchoredAt = Time::Now();
  }
  // The first 3 s are missing from the total but not from the longest time: a stop of 4 s adds
  // about 1 s to _stuck and makes _longestStuck 4 s.
  if (const float stood = Time::Now() - watched.anchoredAt; stood > kStuckSeconds) {
    _stuck += Time::Delta();
    _longestStuck = std::max(_longestStuck, stood);
  }

  const bool isInAir = agent.Crossing().has_value();
  // Counts a link once, in the frame it begins. The exchange has to come first in the condition,
  // or wasInAir would not be updated on landing. The kind is the index: 0 climbs, 1 drops, 2
  // leaps, as Print reads them.
  if (!std::exchange(watched.wasInAir, isInAir) && isInAir) ++_crossings[static_cast<size_t>(agent.Crossing()->kind)];
  // On a link a bot is rightly away from the surface, so those frames do not count.
  if (!isInAir && !Navigation::Sample(here, 0.3f)) _offSurface += Time::Delta();
  // The three lanes of Harbor between the two bases: quay, square and terrace.
  const bool isOnHarbor = HeadlessGame::Battle().RoomSettings().MapSystemName == "Harbor";
  // A bot at z = -11 is already on the square, and one at 12 is on the terrace. From 20 m off the
  // middle in x, it belongs to no lane.
  if (isOnHarbor && std::fabs(here.x) < 20) _secondsInLane[here.z < -11 ? 0 : here.z < 12 ? 1 : 2] += Time::Delta();
}

// Measures how many walks reach their goal, and how long they take. Only walks to random points of the map and to the
// mode's objectives count, and only if no fight or booster interrupts them. If a bot takes another path on the way to
// an objective, the objective may have changed. So the bot only counts as having given up if it had come no nearer for
// a while.
void BattleWatch::WatchWalk(BattlePlayerAIController& bot, WatchedBot& watched) {
  constexpr float kMinWalkMetres = 5, kMinProgressMetres = 0.2f, kTimeoutSeconds = 1.5f, kToGatherSpeed = 0.2f;
  const NavAgent& agent = bot.BotCalculator().Agent();
  // A fight or booster discards the walk, which then counts neither as arrived nor as given up.
  if (bot.BotCalculator().AnyTarget() || bot.BotShotController().IsLaunch()) return watched.walk.reset();
  if (auto& walk = watched.walk) {
    if (Distance(bot.GetPosition(), walk->end) < walk->arrivedWithin) {
      // Stores a ratio: 10 s for a walk with an ideal of 8 s gives 1.25.
      _walks.Add((Time::Now() - walk->began) / walk->idealSeconds);
    } else if (!agent.HasPath() || agent.EndPosition() != walk->end) {
      // Adds 0 or 1. A random goal does not move by itself, so losing it always counts. An
      // objective counts only after more than 1.5 s without progress.
      _walksGivenUp += !walk->isToObjective || Time::Now() - walk->nearerAt > kTimeoutSeconds;
    } else {
      // Only a gain of more than 0.2 m counts as progress, so small wavering does not restart the
      // timeout.
      if (agent.RemainingDistance() < walk->nearest - kMinProgressMetres) {
        walk->nearest = agent.RemainingDistance();
        walk->nearerAt = Time::Now();
      }
      // Still on the way, so the walk is kept. The other two cases go on to the reset, and a new
      // walk can begin at the next look.
      return;
    }
    walk.reset();
  } else if (agent.RemainingDistance() > kMinWalkMetres &&
             Distance(bot.GetPosition(), agent.EndPosition()) > kMinWalkMetres) {
    const std::string branch = bot.ActiveBranch();
    // "MoveToRandom" contains "MoveTo" as well, so this lets both kinds through and the next line
    // tells them apart.
    if (branch.find("MoveTo") == std::string::npos) return;
    const bool isToObjective = branch.find("MoveToRandom") == std::string::npos;
    const float arrivedWithin = isToObjective ? 2 : 1.05f;  // metres; coins are picked up from 2 m away
    // The ideal leaves out the last metres, since the walk ends at that distance. With 12 m to go
    // to an objective at 5 m/s, it is 0.2 + (12 - 2) / 5 = 2.2 s.
    walk = {agent.EndPosition(),
            Time::Now(),
            kToGatherSpeed + (agent.RemainingDistance() - arrivedWithin) / bot.TopSpeed(),
            isToObjective,
            arrivedWithin,
            agent.RemainingDistance(),
            Time::Now()};
  }
}

void BattleWatch::CountResult(float seconds) {
  const GameScore& score = HeadlessGame::Battle().GameMode().GameScore();
  for (const auto& bot : HeadlessGame::Bots()) {
    const int kills = score.GetPlayer(bot->BotPlayer().UserID())->Kills;
    // With rounds, a bot can only kill while it lives, so its own time counts, but at least 1 s to
    // avoid dividing by zero. Otherwise 3 kills in 180 s make 1 a minute.
    const float time = HasRounds() ? std::max(_secondsAlive[bot->BotPlayer().ActorID()], 1.f) : seconds;
    _killsAMinute.Add(static_cast<float>(kills) * 60 / time);
    _botsWithKills += kills > 0;
  }
  _length.Add(seconds);
  ++_wins[score.GetTeamModeWinnerTeam()];
}

void BattleWatch::Print(GameModeType mode, bool hasEvenTeams) const {
  const bool hasTeams = GameModeFacts::Of(mode).sides == GameModeFacts::Sides::Teams;
  // The last argument says whether the figure meets its goal, and is simply true where there is
  // nothing to judge. At(0) is the smallest value and At(1) the largest.
  PrintFigure(ToText(mode), Format("{0} battles of {1:F0}-{2:F0} s", _length.Count(), _length.At(0), _length.At(1)),
              "each ends by its rule", true);

  const float stuck = Percent(_stuck, _living);
  PrintFigure("stuck", Format("{0:F2} % of living time, {1:F1} s at most", stuck, _longestStuck),
              "under 1 %, never over 6 s", stuck < 1 && _longestStuck <= 6);
  PrintFigure("off the surface", Format("{0:F1} s", _offSurface), "never", _offSurface == 0);
  // Walks that were interrupted are in neither number: 198 arrived and 2 given up make 99 %.
  const float arrivedPercent = Percent(_walks.Count(), _walks.Count() + _walksGivenUp);
  PrintFigure("walks", Format("{0:F1} % of {1} arrive", arrivedPercent, _walks.Count() + _walksGivenUp), "99 %",
              arrivedPercent >= 99);
  PrintFigure("their time over the ideal",
              Format("{0:F2} in the mean, 95 % under {1:F2}", _walks.Mean(), _walks.At(0.95f)), "within 1.15",
              _walks.Mean() <= 1.15f);
  // In the money-bag mode, the coins lie in the middle lane of Harbor, the square, and the bots stay there. So the
  // report does not ask for every kind of link and every lane.
  const bool isOnTheSquare = mode == GameModeType::MONEY_BAG;
  PrintFigure("links", Format("{0} climbs, {1} drops, {2} leaps", _crossings[0], _crossings[1], _crossings[2]),
              isOnTheSquare ? "" : "every kind", isOnTheSquare || std::ranges::min(_crossings) > 0);
  const double inLanes = _secondsInLane[0] + _secondsInLane[1] + _secondsInLane[2];
  // Time in lanes is gathered on Harbor only, so the line is left out for other maps.
  if (inLanes > 0) {
    PrintFigure("ways",
                Format("quay {0:F0} %, square {1:F0} %, terrace {2:F0} %", Percent(_secondsInLane[0], inLanes),
                       Percent(_secondsInLane[1], inLanes), Percent(_secondsInLane[2], inLanes)),
                isOnTheSquare ? "the coins lie on the square" : "all three",
                isOnTheSquare || Percent(std::ranges::min(_secondsInLane), inLanes) > 10);
  }

  // Taken from the goals' own count, so printing does not depend on the battle that is loaded now.
  const bool hasRounds = _goals.RoundsCount() > 0, hasBlades = mode == GameModeType::DEATHMATCH_KNIVES;
  if (!hasRounds) {
    PrintFigure("dead", Format("{0:F1} s at most", _dead.At(1)), "7 s", _dead.At(1) <= 7);
    // The counts differ if a battle passed without any kill, and that misses the goal too.
    PrintFigure("first kill", Format("after {0:F0}-{1:F0} s", _firstKill.At(0), _firstKill.At(1)), "within 30 s",
                _firstKill.Count() == _length.Count() && _firstKill.At(1) <= 30);
  }
  // Blades ask for the fewest kills, as their owners must come close. Team modes ask for 1 a
  // minute, others for 1.5.
  const float kills = _killsAMinute.Mean(), minKills = hasBlades ? 0.7f : hasTeams ? 1 : 1.5f;
  // On a small map, enemies are always near, so bots kill more.
  const float maxKills = _isOnSmallMap ? 6 : hasTeams ? 3 : 4;
  PrintFigure(hasRounds ? "kills a bot and living minute" : "kills a bot and minute",
              Format("{0:F2} ({1:F1}-{2:F1})", kills, _killsAMinute.At(0), _killsAMinute.At(1)),
              Format("{0}-{1}", minKills, maxKills), kills >= minKills && kills <= maxKills);
  // _killsAMinute holds one entry for each bot in each battle, so its count is the right whole for
  // this share.
  const float killers = Percent(_botsWithKills, _killsAMinute.Count());
  PrintFigure("bots who kill", Format("{0:F0} %", killers), "95 %", killers >= 95);
  if (hasTeams && hasEvenTeams) {
    // Looks up without inserting, since this method is const and a side that has not won has no
    // entry.
    const auto wins = [this](BattleTeam team) { return _wins.contains(team) ? _wins.at(team) : 0; };
    // Draws are left out of the share but count as battles: 9 wins for Swat, 6 for Terror and 5
    // draws are 20 battles and 60 %. With fewer than 20, chance weighs too much to judge.
    const float swat = Percent(wins(BattleTeam::Swat), wins(BattleTeam::Swat) + wins(BattleTeam::Terror));
    PrintFigure("fairness",
                Format("Swat {0}, Terror {1}, drawn {2}", wins(BattleTeam::Swat), wins(BattleTeam::Terror),
                       wins(BattleTeam::None)),
                "35-65 % each of 20 or more", _length.Count() < 20 || (swat >= 35 && swat <= 65));
  }
  _goals.Print(hasEvenTeams);
  for (const auto& [name, use] : _weapons) {
    // The time in hand is raised to at least 1 s, so a weapon that was hardly held causes no
    // division by zero. 4 kills in 120 s make 2 a minute.
    PrintFigure(
        "  " + name,
        Format("{0:F1} kills a minute in hand, {1} shots", use.kills * 60 / std::max(use.seconds, 1.0), use.shots), "",
        true);
  }
  const double cost = _costMilliseconds / std::max(_frames, 1);
  PrintFigure("cost", Format("{0:F3} ms a frame", cost), "under 0.2 ms, optimised", cost < 0.2);
}
