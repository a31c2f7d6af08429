/*
 * Projects a world position to the screen in each late frame and moves, scales and rotates a
 * marker accordingly. UpdatePointer decides whether the target is in view, and position, scale,
 * arrow and the two state objects follow from that. Horizontal placement comes from the real
 * projection, but height comes from a projection with the target turned in front of the camera.
 * HUDUIPointerToWorldV2 adds a delay, during which only its container is hidden and no update
 * happens.
 */
#include "game/ui/battle/world/pointers/UIPointerToWorldObjectV2.h"

#include "engine/base/Time.h"
#include "engine/render/Camera.h"
#include "engine/ui/UiRect.h"

using namespace engine;

ENGINE_DESCRIBE(UIPointerToWorldObjectV2::ViewportMinMax) {
  is.Fields<&ViewportMinMax::_min, &ViewportMinMax::_max>();
}
ENGINE_DESCRIBE(UIPointerToWorldObjectV2) {
  using P = UIPointerToWorldObjectV2;
  is.Fields<&P::_visibleState, &P::_invisibleState, &P::_uiArrowTr, &P::_scaleFactor, &P::_minScale, &P::_maxScale,
            &P::_rescaleVisible, &P::_rescaleInvisible, &P::_clampXIfTargetIsBehind, &P::_viewportClampX,
            &P::_viewportClampY, &P::_worldTargetOffset>();
}
ENGINE_DESCRIBE(HUDUIPointerToWorldV2) {
  is.Base<UIPointerToWorldObjectV2>();
  is.Fields<&HUDUIPointerToWorldV2::_container>();
}

// Moves the origin to the centre: a viewport point (0.75, 0.5) becomes (0.25, 0). The z is
// unchanged, and negative behind the camera.
static Vec3 SeenFromMiddle(const Vec3& point, const Camera& eye) {
  return eye.WorldToViewport(point) - Vec3{0.5f, 0.5f, 0};
}

// The position is copied at once, so that Enable already finds a target before the first update.
void UIPointerToWorldObjectV2::SetTransformToPointAt(const SceneObject& target) {
  _worldObjToPoint = &target;
  _worldPosToPoint = target.Position();
}

void UIPointerToWorldObjectV2::Enable() {
  if (_worldPosToPoint) Owner().SetActive(true);
}

void UIPointerToWorldObjectV2::UpdatePointer() {
  if (_worldObjToPoint) _worldPosToPoint = _worldObjToPoint->Position();
  const Camera* const eye = Camera::Main();
  // Without a camera or a target the marker stays as it was, and the handler is not called.
  if (!eye || !_worldPosToPoint) return;
  const Vec3 point = *_worldPosToPoint, seen = SeenFromMiddle(point, *eye);
  const float side = seen.z >= 0 ? 1 : -1;  // points behind the camera are projected mirrored
  const bool isAhead = seen.z >= 0 && _viewportClampX.Holds(seen.x);
  _isAtSideEdge = !isAhead;
  _isVisible = isAhead && _viewportClampY.Holds(seen.y);

  float x = _viewportClampX.Clamp(seen.x);
  // Pushes x fully to one edge. With the default range, a target behind the camera with a
  // projected x of 0.1 gets 0.5, and `side` then turns this into -0.5, the left edge.
  if (!isAhead && _clampXIfTargetIsBehind) x = x >= 0 ? _viewportClampX._max : -_viewportClampX._max;
  const Vec2 screen = UiRect::Of(*Owner().Parent()).Size();
  Owner().SetLocalPosition({side * x * screen.x, GetYViewportCoord(point, *eye) * screen.y, 0});
  // Must follow the assignment of `_isVisible`, which selects the rescale flag.
  UpdatePointerScale(Distance(point, eye->Owner().Position()));
  // Angles count anticlockwise from up, so x is negated: a target straight to the right gives -90
  // degrees. `side` undoes the mirroring for targets behind.
  if (!_isVisible && _uiArrowTr)
    _uiArrowTr->SetLocalEulerAngles({0, 0, std::atan2(-seen.x * side, seen.y * side) * kRadToDeg});

  _visibleState->SetActive(_isVisible);
  _invisibleState->SetActive(!_isVisible);
  _onVisibleStateChanged(_isVisible);
}

// Lasts until the next UpdatePointer, which sets both states again. IsVisible is not affected.
void UIPointerToWorldObjectV2::HideStates() {
  _visibleState->SetActive(false);
  _invisibleState->SetActive(false);
}

float UIPointerToWorldObjectV2::DistanceToTarget() const {
  constexpr float kEyeHeight = 1.65f;  // metres above the feet
  const Camera* const eye = Camera::Main();
  if (!eye || !_worldPosToPoint) return std::numeric_limits<float>::max();
  return Distance(*_worldPosToPoint, eye->Owner().Position() - Vec3::Up() * kEyeHeight);
}

// The target's height on the screen if the camera were turned towards it, so that it is also valid for targets beside
// or behind the camera.
float UIPointerToWorldObjectV2::GetYViewportCoord(const Vec3& point, const Camera& eye) const {
  const Vec3 from = eye.Owner().Position(), forward = eye.Owner().Forward();
  const Vec3 way = point + _worldTargetOffset - from;
  // Turns the way to the target around the vertical axis until it has the camera's heading. Its
  // length and height difference stay the same, so a target 10 metres behind is projected as if it
  // were 10 metres ahead.
  const float turn = SignedAngle({way.x, 0, way.z}, {forward.x, 0, forward.z}, Vec3::Up());
  return _viewportClampY.Clamp(SeenFromMiddle(from + Quat::AngleAxis(turn, Vec3::Up()) * way, eye).y);
}

void UIPointerToWorldObjectV2::UpdatePointerScale(float distance) {
  const bool rescales = _isVisible ? _rescaleVisible : _rescaleInvisible;
  // With a factor of 10, a target 20 metres away gets the scale 0.5. The minimum distance of 0.1
  // prevents a division by zero.
  const float scale = rescales ? Clamp(_scaleFactor / std::max(distance, 0.1f), _minScale, _maxScale) : 1;
  Owner().SetLocalScale(Vec3::One() * scale);
}

// Also resets a reused pointer, whose container may still be visible. It does not activate the
// owner; that is left to Enable.
void HUDUIPointerToWorldV2::Init(const SceneObject& worldObject, float enableDelay,
                                 Callback<bool> onVisibleStateChanged) {
  UIPointerToWorldObjectV2::Init(std::move(onVisibleStateChanged));
  SetTransformToPointAt(worldObject);
  _delayLeft = enableDelay;
  _container->SetActive(_delayLeft <= 0);
}

void HUDUIPointerToWorldV2::OnLateFrame() {
  // The delay only runs while the container is hidden. With 0.5 seconds left and frames of 0.2
  // seconds, the marker appears in the third frame, and is placed in that same frame.
  if (!_container->IsActiveSelf() && (_delayLeft -= Time::Delta()) > 0) return;
  _container->SetActive(true);
  UpdatePointer();
}
