/*
 * Decides which team arriving players and bots join, and whether the scores end a battle early.
 * BattleRules::For picks one of two strategies from the facts of the mode, one for two teams and
 * one for modes without teams. Neither strategy holds data of its own; each answer is computed
 * from the room that is passed in.
 */
#include "backend/battle/BattleRules.h"

#include "backend/battle/Room.h"
#include "game/core/types/GameModes.h"

namespace backend {

namespace {

// Two teams of one size; the first to reach the limit wins.
class TeamRules : public BattleRules {
 public:
  std::optional<BattleTeam> ChooseTeam(const Room& room, int players) const override {
    const int swat = room.CountPlayers(BattleTeam::Swat), terror = room.CountPlayers(BattleTeam::Terror);
    // Rounds up, so MaxPlayers 9 gives (9 + 1) / 2 = 5 seats per team. If the smaller team has 3
    // players, a party of 2 still fits, but a party of 3 is refused.
    const int teamSize = (room.Properties().MaxPlayers + 1) / 2;
    if (std::min(swat, terror) + players > teamSize) return std::nullopt;
    // Must name the team that the check above measured, the smaller one. A tie goes to Swat.
    return terror < swat ? BattleTeam::Terror : BattleTeam::Swat;
  }
  BattleTeam ChooseBotsTeam(const Room& room) const override {
    // Counts by the team of each member and checks no limit, so bots always get a team.
    const auto count = [&](BattleTeam team) { return std::ranges::count(room.Members(), team, &Member::team); };
    return count(BattleTeam::Terror) < count(BattleTeam::Swat) ? BattleTeam::Terror : BattleTeam::Swat;
  }
  bool IsDecided(const Room& room) const override {
    return std::ranges::any_of(room.teamScores,
                               [&](const auto& team) { return team.second >= room.Properties().FragLimit; });
  }
};

// Everybody for himself; the first to reach the limit of kills wins.
class AllAgainstAllRules : public BattleRules {
 public:
  std::optional<BattleTeam> ChooseTeam(const Room&, int) const override { return BattleTeam::None; }
  BattleTeam ChooseBotsTeam(const Room&) const override { return BattleTeam::None; }
  bool IsDecided(const Room& room) const override {
    return std::ranges::any_of(room.Members(),
                               [&](const Member& member) { return member.score.kills >= room.Properties().FragLimit; });
  }
};

}  // namespace

std::unique_ptr<BattleRules> BattleRules::For(GameModeType mode) {
  const GameModeFacts& facts = GameModeFacts::Of(mode);
  if (!facts.IsPlayed()) return nullptr;
  if (facts.sides == GameModeFacts::Sides::Teams) return std::make_unique<TeamRules>();
  return std::make_unique<AllAgainstAllRules>();
}

}  // namespace backend
