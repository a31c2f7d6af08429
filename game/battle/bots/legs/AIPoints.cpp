#include "game/battle/bots/legs/AIPoints.h"

#include <algorithm>

using namespace engine;

BattlePlayerAIPoint::BattlePlayerAIPoint(const battle::AIPointDataContract& data)
    : Team(data.Team),
      Type(data.Type),
      Position(data.Position),
      Direction(Quat::AngleAxis(data.Rotation, Vec3::Up()) * Vec3::Forward()),
      Weight(data.Weight.value_or(kDefaultWeight)) {}

AIPoints::AIPoints(std::span<const battle::AIPointDataContract> aiPointsData)
    : _points(aiPointsData.begin(), aiPointsData.end()) {}

const BattlePlayerAIPoint* AIPoints::Draw(BattleTeam team, std::optional<Type> type, int leastWeight) const {
  const auto fits = [&](const BattlePlayerAIPoint& point) {
    return point.Team == team && point.Type == type.value_or(point.Type) && point.Weight >= leastWeight;
  };
  int toSkip = Random::Range(0, static_cast<int>(std::ranges::count_if(_points, fits)));
  for (const BattlePlayerAIPoint& point : _points) {
    if (fits(point) && toSkip-- == 0) return &point;
  }
  return nullptr;
}

const BattlePlayerAIPoint* AIPoints::PickFromEitherTeam(std::optional<Type> type) const {
  BattleTeam firstTeam = BattleTeam::Swat, other = BattleTeam::Terror;
  if (Random::Range(0, 2) == 1) std::swap(firstTeam, other);
  const BattlePlayerAIPoint* const point = Draw(firstTeam, type, 0);
  return point ? point : Draw(other, type, 0);
}

const BattlePlayerAIPoint* AIPoints::GetRandomDestinationSimple() const {
  return PickFromEitherTeam(std::nullopt);
}

const BattlePlayerAIPoint* AIPoints::GetRandomDestinationByType(Type destinationType) const {
  return PickFromEitherTeam(destinationType);
}

const BattlePlayerAIPoint* AIPoints::GetRandomDMDestination(Type destinationType) const {
  const BattlePlayerAIPoint* const point =
      destinationType != Type::Simple ? PickFromEitherTeam(destinationType) : nullptr;
  return point ? point : GetRandomDestinationSimple();
}

const BattlePlayerAIPoint* AIPoints::GetTeamRandomDestinationByType(BattleTeam team, Type destinationType) const {
  return Draw(team, destinationType, 0);
}

const BattlePlayerAIPoint* AIPoints::GetRandomWeightedPoint(Type destinationType, int weightCap,
                                                            BattleTeam team) const {
  return Draw(team, destinationType, weightCap);
}

bool AIPoints::IsContainForwardPoints(int currentProgressWeight, Type destinationType, BattleTeam team) const {
  return std::ranges::any_of(_points, [&](const BattlePlayerAIPoint& point) {
    return point.Team == team && point.Type == destinationType && point.Weight > currentProgressWeight;
  });
}
