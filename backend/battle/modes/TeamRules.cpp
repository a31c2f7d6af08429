/*
 * Answers the questions whose result depends on whether the mode has two teams. The constructor
 * reads this from the mode's facts once, and the other methods branch on that flag. Scores,
 * players and ranking are read from the fight at each call, so the answers follow its current
 * state. At the end of a battle, OutcomeFor turns place and score into a result and a list of
 * rewards.
 */
#include "backend/battle/modes/TeamRules.h"

#include "backend/battle/fight/Fight.h"
#include "game/core/types/GameModes.h"

namespace backend {

namespace {

// Adds the reward for this place in the ranking. Only the first `places` places have one. `first` is the reward for the
// best place, and those for the next places have the next higher values.
void AddPlaceReward(std::vector<RewardType>& rewards, RewardType first, int place, int places) {
  // Places count from 0: with five rewarded places, place 4 adds the value `first` + 4, and place
  // 5 adds nothing. The rewards of a group must therefore stay consecutive in the enum.
  if (place < places) rewards.push_back(static_cast<RewardType>(static_cast<int>(first) + place));
}

}  // namespace

TeamRules::TeamRules(const Fight& fight)
    : _fight(fight), _hasTeams(GameModeFacts::Of(fight.Properties().GameMode).sides == GameModeFacts::Sides::Teams) {}

// Finds one team for a whole group of `players`, or nullopt if they don't fit into the smaller
// team together.
std::optional<BattleTeam> TeamRules::ChooseTeam(int players) const {
  if (!_hasTeams) return BattleTeam::None;
  const int swat = _fight.CountPlayers(BattleTeam::Swat), terror = _fight.CountPlayers(BattleTeam::Terror);
  // Rounds up for an odd maximum: 9 players make teams of 5. With teams of 5 that hold 5 and 4,
  // one player can join, but a group of two is refused because 4 + 2 > 5.
  const int teamSize = (_fight.Properties().MaxPlayers + 1) / 2;
  if (std::min(swat, terror) + players > teamSize) return std::nullopt;
  return terror < swat ? BattleTeam::Terror : BattleTeam::Swat;
}

// Counts the entries of Fighters() and, unlike ChooseTeam, has no limit on size. A tie goes to
// Swat in both.
BattleTeam TeamRules::ChooseBotsTeam() const {
  if (!_hasTeams) return BattleTeam::None;
  const auto count = [this](BattleTeam team) { return std::ranges::count(_fight.Fighters(), team, &Fighter::team); };
  return count(BattleTeam::Terror) < count(BattleTeam::Swat) ? BattleTeam::Terror : BattleTeam::Swat;
}

bool TeamRules::AreEnemies(const Fighter& one, const Fighter& other) const {
  return _hasTeams ? one.team != other.team : one.actor != other.actor;
}

bool TeamRules::HaveReached(int limit) const {
  if (_hasTeams) return std::ranges::any_of(_fight.teamScores, [&](const auto& team) { return team.second >= limit; });
  return std::ranges::any_of(_fight.Fighters(),
                             [&](const Fighter& fighter) { return fighter.ledger.stats.Kills >= limit; });
}

BattleRules::Outcome TeamRules::OutcomeFor(const Fighter& fighter) const {
  if (_hasTeams) return OutcomeOfTeams(fighter);
  constexpr int kRewardedPlaces = 8;
  const int place = _fight.PlaceOf(fighter);
  BattleRules::Outcome outcome{.hasWon = place == 0, .hasLost = place > 0, .rewards = {RewardType::EndRoundDM}};
  AddPlaceReward(outcome.rewards, RewardType::End1stDM, place, kRewardedPlaces);
  return outcome;
}

BattleRules::Outcome TeamRules::OutcomeOfTeams(const Fighter& fighter) const {
  constexpr int kRewardedPlaces = 5;
  // `at` throws if a team has no score entry, so both must exist by now.
  const int swatsLead = _fight.teamScores.at(BattleTeam::Swat) - _fight.teamScores.at(BattleTeam::Terror);
  const int lead = fighter.team == BattleTeam::Swat ? swatsLead : -swatsLead;
  BattleRules::Outcome outcome{.hasWon = lead > 0, .hasLost = lead < 0, .rewards = {RewardType::EndRoundTeam}};
  if (outcome.hasWon) outcome.rewards.push_back(RewardType::EndRoundWinTeam);
  // A draw leaves both flags false and has its own series of place rewards.
  const RewardType first = outcome.hasWon    ? RewardType::End1stTeamWin
                           : outcome.hasLost ? RewardType::End1stTeamLose
                                             : RewardType::End1stTeamDraw;
  AddPlaceReward(outcome.rewards, first, _fight.PlaceOf(fighter), kRewardedPlaces);
  return outcome;
}

}  // namespace backend
