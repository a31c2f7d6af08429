#pragma once

#include <compare>
#include <optional>

#include "engine/base/Math.h"
#include "engine/base/Object.h"

namespace engine {
class Camera;
class SceneObject;
}  // namespace engine

class ITargetPointsContainer;

// A target as a camera sees it. Made without one, it stands for no target.
struct AngleComparableProjection {
  float Angle = 0;  // degrees from the middle of the view to the point that is aimed at
  engine::Ref<engine::SceneObject> TargetTranfrom;
  engine::Vec3 ProjectionDirection;  // from the camera to that point
  bool IsContainerVisibleByObject = false;

  AngleComparableProjection() = default;
  // For manualTopToBottomLerp see AutoAimConfiguration, for the mask ShotAssistant.
  AngleComparableProjection(const ITargetPointsContainer& container, engine::SceneObject& targetTransform,
                            const engine::Camera& fpsCamera, std::optional<float> manualTopToBottomLerp, int layerMask);

  bool isContainTarget() const { return static_cast<bool>(TargetTranfrom); }
  std::partial_ordering operator<=>(const AngleComparableProjection& other) const { return Angle <=> other.Angle; }
};
