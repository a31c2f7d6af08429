#include "game/ui/menu/viewer/View3DScaler.h"

#include "engine/base/Time.h"
#include "engine/input/Devices.h"
#include "engine/render/Renderer.h"
#include "game/ui/menu/viewer/Viewer3DDragController.h"

using namespace engine;

namespace {

// Thresholds for squared differences in scale. The model counts as zoomed if it differs from its minimum scale by more
// than the first one. The zoom is in progress while it differs from its target scale by more than the second.
constexpr float kMinZoomedSquared = 9, kMinEasingSquared = 3;

// How far a finger may roll during a tap, as a fraction of the screen's height.
constexpr float kMaxTapMovement = 0.022f;

// Whether the finger has touched something else than the model, for example to scroll a list.
bool IsOnPanel(const Touch& touch) {
  const SceneObject* const touched = Pointer::ObjectAt(touch.startPosition);
  return touched && !touched->GetComponent<Viewer3DDragController>();
}

}  // namespace

ENGINE_DESCRIBE(View3DScaler) {
  using Self = View3DScaler;
  is.Fields<&Self::_target, &Self::_maxZoomScaleFactor, &Self::_zoomLerpSpeed, &Self::_sens>();
}

void View3DScaler::InitStartAndMaxScale() {
  CurrentScaleRange = _initialScaleRange = {_target->LocalScale(), _target->LocalScale() * _maxZoomScaleFactor};
}

bool View3DScaler::IsZoomed() const {
  return (_target->LocalScale() - CurrentScaleRange.from).SqrLength() > kMinZoomedSquared;
}

bool View3DScaler::IsZoomWanted() const {
  return IsActiveAndEnabled() && (WantedScale() - CurrentScaleRange.from).SqrLength() > kMinZoomedSquared;
}

void View3DScaler::ZoomOut(bool force) {
  _dist = 1;
  _startScalingScale = _initialScaleRange.from;
  if (!force || !IsZoomed()) return;
  _target->SetLocalScale(_initialScaleRange.from);
  _isZoomingActive = false;
}

void View3DScaler::SetScaleToMinimum() {
  _dist = 1;
  _startScalingScale = CurrentScaleRange.from;
  _target->SetLocalScale(CurrentScaleRange.from);
}

bool View3DScaler::IsTouchInsideActionBounds(Vec2 point) {
  return point.x >= 0 && point.y >= 0 && point.x < static_cast<float>(Renderer::Width()) &&
         point.y < static_cast<float>(Renderer::Height());
}

bool View3DScaler::FollowFingers() {
  const std::vector<Touch>& touches = Devices::Touches();
  if (touches.size() < 2) return true;
  if (!IsTouchInsideActionBounds(touches[0].position) || !IsTouchInsideActionBounds(touches[1].position)) return false;
  const auto isEither = [&](TouchPhase phase) { return touches[0].phase == phase || touches[1].phase == phase; };
  const float distance = Distance(touches[0].position, touches[1].position);
  if (isEither(TouchPhase::Began)) _isOnPanel = IsOnPanel(touches[0]) || IsOnPanel(touches[1]);
  if (_isOnPanel) return true;
  if (isEither(TouchPhase::Began)) {
    _startScalingScale = _target->LocalScale();
    _startDist = distance;
  }
  if (isEither(TouchPhase::Began) || isEither(TouchPhase::Moved) || isEither(TouchPhase::Stationary)) {
    _dist = (distance - _startDist) * _sens + 1;
  }
  return true;
}

bool View3DScaler::WasTapped() {
  const std::vector<Touch>& touches = Devices::Touches();
  if (touches.size() != 1) _isPinch = !touches.empty();
  return touches.size() == 1 && !_isPinch && touches[0].phase == TouchPhase::Ended &&
         Distance(touches[0].startPosition, touches[0].position) <
             kMaxTapMovement * static_cast<float>(Renderer::Height());
}

Vec3 View3DScaler::WantedScale() const {
  Vec3 wanted = _startScalingScale * _dist;
  for (float Vec3::*axis : {&Vec3::x, &Vec3::y, &Vec3::z}) {
    wanted.*axis = Clamp(wanted.*axis, CurrentScaleRange.from.*axis, CurrentScaleRange.to.*axis);
  }
  return wanted;
}

void View3DScaler::OnFrame() {
  if (WasTapped()) ZoomOut(false);
  if (!FollowFingers()) return;
  const Vec3 wanted = WantedScale();
  _target->SetLocalScale(Lerp(_target->LocalScale(), wanted, Clamp01(_zoomLerpSpeed * Time::Delta())));
  _isZoomingActive = (_target->LocalScale() - wanted).SqrLength() > kMinEasingSquared;
}
