// This folder is how bots get about: where they want to go, how fast, and across what no surface joins.
#pragma once

#include <optional>
#include <span>
#include <vector>

#include "engine/base/Math.h"
#include "game/net/battle/state/BotRecords.h"

using battle::BattlePlayerAIDestinationType;

// A place of the map that the bots of one team walk to.
struct BattlePlayerAIPoint {
  static constexpr uint8_t kDefaultWeight = 100;

  explicit BattlePlayerAIPoint(const battle::AIPointDataContract& data);

  BattleTeam Team;
  BattlePlayerAIDestinationType Type;
  engine::Vec3 Position, Direction;
  uint8_t Weight;  // how far into the enemy's half it lies: 0 at home, 100 at his
};

// All of a map. Each draw is even among the points that fit, and null where none does.
class AIPoints {
 public:
  using Type = BattlePlayerAIDestinationType;

  explicit AIPoints(std::span<const battle::AIPointDataContract> aiPointsData);

  // Of a team that is drawn first; of the other one where that has none.
  const BattlePlayerAIPoint* GetRandomDestinationSimple() const;  // of any type
  const BattlePlayerAIPoint* GetRandomDestinationByType(Type destinationType) const;
  const BattlePlayerAIPoint* GetRandomDMDestination(Type destinationType) const;  // or else of any type

  const BattlePlayerAIPoint* GetTeamRandomDestinationByType(BattleTeam team, Type destinationType) const;
  const BattlePlayerAIPoint* GetRandomWeightedPoint(Type destinationType, int weightCap,
                                                    BattleTeam team) const;  // of this weight or more
  bool IsContainForwardPoints(int currentProgressWeight, Type destinationType, BattleTeam team) const;

 private:
  const BattlePlayerAIPoint* Draw(BattleTeam team, std::optional<Type> type, int leastWeight) const;
  const BattlePlayerAIPoint* DrawOfEitherTeam(std::optional<Type> type) const;

  std::vector<BattlePlayerAIPoint> _points;
};
