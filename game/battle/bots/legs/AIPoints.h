// This folder has the movement of bots: destinations, speed, and links between separate walkable surfaces.
#pragma once

#include <optional>
#include <span>
#include <vector>

#include "engine/base/Math.h"
#include "game/net/battle/state/BotRecords.h"

using battle::BattlePlayerAIDestinationType;

// A destination on the map for the bots of one team.
struct BattlePlayerAIPoint {
  static constexpr uint8_t kDefaultWeight = 100;

  explicit BattlePlayerAIPoint(const battle::AIPointDataContract& data);

  BattleTeam Team;
  BattlePlayerAIDestinationType Type;
  engine::Vec3 Position, Direction;
  uint8_t Weight;  // progress from the team's own spawn (0) to the enemy's (100)
};

// The destinations of a map. The functions choose randomly among the matching ones, and return null if there is none.
class AIPoints {
 public:
  using Type = BattlePlayerAIDestinationType;

  explicit AIPoints(std::span<const battle::AIPointDataContract> aiPointsData);

  // These functions choose a random team first. If it has no matching destination, they choose one of the other team.
  const BattlePlayerAIPoint* GetRandomDestinationSimple() const;  // of any type
  const BattlePlayerAIPoint* GetRandomDestinationByType(Type destinationType) const;
  // If there is no destination of this type, returns one of any type.
  const BattlePlayerAIPoint* GetRandomDMDestination(Type destinationType) const;

  const BattlePlayerAIPoint* GetTeamRandomDestinationByType(BattleTeam team, Type destinationType) const;
  // Despite its name, `weightCap` is the minimum weight.
  const BattlePlayerAIPoint* GetRandomWeightedPoint(Type destinationType, int weightCap, BattleTeam team) const;
  bool IsContainForwardPoints(int currentProgressWeight, Type destinationType, BattleTeam team) const;

 private:
  const BattlePlayerAIPoint* Draw(BattleTeam team, std::optional<Type> type, int leastWeight) const;
  const BattlePlayerAIPoint* PickFromEitherTeam(std::optional<Type> type) const;

  std::vector<BattlePlayerAIPoint> _points;
};
