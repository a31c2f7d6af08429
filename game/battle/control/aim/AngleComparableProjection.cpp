/*
 * Finds where a target appears to a camera and whether it can be hit there. The constructor
 * projects the target points, keeps the lowest and highest visible ones, picks an aim position
 * from them and turns it into a direction and an angle. The ray and sphere tests come from
 * ShotAssistant, which in turn uses these results to choose a target.
 */
#include "game/battle/contracts/AngleComparableProjection.h"

#include "engine/physics/Physics.h"
#include "engine/render/Camera.h"
#include "game/battle/contracts/AssistTarget.h"
#include "game/battle/control/aim/ShotAssistant.h"
#include "game/core/utils/UtilsGeometry.h"

using namespace engine;

AngleComparableProjection::AngleComparableProjection(const ITargetPointsContainer& container,
                                                     SceneObject& targetTransform, const Camera& fpsCamera,
                                                     std::optional<float> manualTopToBottomLerp, int layerMask)
    : TargetTranfrom(&targetTransform) {
  const SceneObject& eye = fpsCamera.Owner();
  std::optional<Vec3> first;
  // The lowest and the highest visible target point in viewport coordinates. If none is visible, both are `first`.
  Vec3 bottom, top;
  bool isVisible = false;
  for (const Ref<AssistTarget>& point : container.GetTargetPoints()) {
    if (!point) continue;
    const Vec3 place = point->Owner().Position();
    const Vec3 projected = fpsCamera.WorldToViewport(place), seen = projected * Vec3{1, 1, 0};
    // The first point is a fallback: if no point is visible, a direction and an angle are still
    // computed, but the target is reported as not visible.
    if (!first) first = bottom = top = seen;
    if (projected.z <= 0) continue;  // behind the camera
    if (!ShotAssistant::CheckVisibilityRay(eye.Position(), place - eye.Position(), targetTransform, layerMask))
      continue;
    if (!isVisible || seen.y < bottom.y) bottom = seen;
    if (!isVisible || seen.y > top.y) top = seen;
    isVisible = true;
  }
  if (!first) return;

  // With the top at 0.8, the bottom at 0.4 and a value of 0.25, the aim height is 0.8 - 0.25 * 0.4
  // = 0.7.
  const Vec3 aim = manualTopToBottomLerp.value_or(0) > 0 ? Lerp(top, bottom, *manualTopToBottomLerp)
                                                         : Utils::HorizontalProject({0, 0.5f, 0}, bottom, top);
  ProjectionDirection = fpsCamera.ViewportToRay({aim.x, aim.y}).direction;
  Angle = engine::Angle(ProjectionDirection, eye.Forward());
  // The aim position need not be one of the tested points, so it can be covered even when they are
  // visible. It therefore gets a test of its own.
  IsContainerVisibleByObject = isVisible && ShotAssistant::CheckVisibilitySphere(eye.Position(), ProjectionDirection,
                                                                                 targetTransform, layerMask);
}
