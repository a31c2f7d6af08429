#pragma once

#include "game/battle/contracts/AssistTarget.h"

// Parameters that are the same for bots of every skill.
namespace BotStaticParams {

// Metres. The distance for melee attacks, and the length of a step in a fight.
inline constexpr float MinTargetChaseDistance = 1.75f;
inline constexpr float SqrMinTargetChaseDistance = MinTargetChaseDistance * MinTargetChaseDistance;
// Square of the distance in metres beyond which bots may approach a target.
inline constexpr float ApproachSqrDistance = 15 * 15;
inline constexpr float BoosterHealthLevelPerc = 0.8f;  // fraction of the maximum health below which bots use a booster
inline constexpr float DefaultAttackAngleThreshold = 10;  // maximum degrees between aim and target for shooting

// The priority of a target point. Bots prefer to aim at points with a smaller number.
constexpr int GetDefaultPriority(BodyTargetType targetType) {
  switch (targetType) {
    case BodyTargetType::Body:
      return 1;
    case BodyTargetType::Nuts:
      return 2;
    case BodyTargetType::Head:
      return 3;
    case BodyTargetType::None:
    case BodyTargetType::Top:
    case BodyTargetType::Bottom:
      return 4;
  }
  return 5;
}

}  // namespace BotStaticParams
