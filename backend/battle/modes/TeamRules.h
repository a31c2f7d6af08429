#pragma once

#include "backend/battle/fight/BattleRules.h"

namespace backend {

// Who stands with whom, and who has won: two teams of one size, or everybody for himself.
class TeamRules {
 public:
  explicit TeamRules(const Fight& fight);

  std::optional<BattleTeam> ChooseTeam(int players) const;
  BattleTeam ChooseBotsTeam() const;
  bool AreEnemies(const Fighter& one, const Fighter& other) const;
  // A team has so many points, or somebody so many kills.
  bool HaveReached(int limit) const;
  BattleRules::Outcome OutcomeFor(const Fighter& fighter) const;

 private:
  BattleRules::Outcome OutcomeOfTeams(const Fighter& fighter) const;

  const Fight& _fight;
  const bool _areTeams;
};

}  // namespace backend
