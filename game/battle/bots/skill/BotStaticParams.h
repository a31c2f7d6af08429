#pragma once

#include "game/battle/contracts/AssistTarget.h"

// What holds for bots of every skill.
namespace BotStaticParams {

// Metres: arm's length, and the length of a step in a fight.
inline constexpr float MinTargetChaseDistance = 1.75f;
inline constexpr float SqrMinTargetChaseDistance = MinTargetChaseDistance * MinTargetChaseDistance;
inline constexpr float ApproachSqrDistance = 15 * 15;     // beyond which he may close in
inline constexpr float BoosterHealthLevelPerc = 0.8f;     // the share of his health at which he thinks of a booster
inline constexpr float DefaultAttackAngleThreshold = 10;  // degrees off his target, within which he fires

// The smaller, the rather he aims there.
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
