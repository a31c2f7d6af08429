#pragma once

#include "backend/battle/fight/BattleRules.h"

namespace backend {

// Decides who is an enemy and who has won, in modes with two teams and in modes without.
class TeamRules {
 public:
  explicit TeamRules(const Fight& fight);

  std::optional<BattleTeam> ChooseTeam(int players) const;
  BattleTeam ChooseBotsTeam() const;
  bool AreEnemies(const Fighter& one, const Fighter& other) const;
  // Whether a team has `limit` points or, without teams, a fighter has `limit` kills.
  bool HaveReached(int limit) const;
  BattleRules::Outcome OutcomeFor(const Fighter& fighter) const;

 private:
  BattleRules::Outcome OutcomeOfTeams(const Fighter& fighter) const;

  const Fight& _fight;
  const bool _hasTeams;
};

}  // namespace backend
