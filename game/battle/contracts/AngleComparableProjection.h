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

// A possible target of aim assistance, and its angle to the centre of a camera's view. Default-constructed: no target.
struct AngleComparableProjection {
  float Angle = 0;  // degrees between the view direction and the aim point
  engine::Ref<engine::SceneObject> TargetTranfrom;
  engine::Vec3 ProjectionDirection;  // from the camera to the aim point
  bool IsContainerVisibleByObject = false;

  AngleComparableProjection() = default;
  // `manualTopToBottomLerp` is explained in AutoAimConfiguration, `layerMask` in ShotAssistant.
  AngleComparableProjection(const ITargetPointsContainer& container, engine::SceneObject& targetTransform,
                            const engine::Camera& fpsCamera, std::optional<float> manualTopToBottomLerp, int layerMask);

  bool isContainTarget() const { return static_cast<bool>(TargetTranfrom); }
  std::partial_ordering operator<=>(const AngleComparableProjection& other) const { return Angle <=> other.Angle; }
};
