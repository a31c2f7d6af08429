#include "game/ui/battle/world/pointers/UIPointerToWorldObjectV2.h"

#include "engine/base/Log.h"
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

void UIPointerToWorldObjectV2::Init(const Camera* camera, Callback<bool> onVisibleStateChanged) {
  _camera = camera;
  _onVisibleStateChanged = std::move(onVisibleStateChanged);
  if (camera) return;
  Log::Error("[UIPointerToWorldObject.Init(...)] camera is null");
  Disable();
}

void UIPointerToWorldObjectV2::SetTransformToPointAt(const SceneObject& target) {
  _worldObjToPoint = &target;
  _worldPosToPoint = target.Position();
}

void UIPointerToWorldObjectV2::Enable() {
  if (_camera && _worldPosToPoint) Owner().SetActive(true);
}

void UIPointerToWorldObjectV2::UpdatePointer() {
  if (_worldObjToPoint) _worldPosToPoint = _worldObjToPoint->Position();
  if (!_camera || !_worldPosToPoint) return;
  const Vec3 point = *_worldPosToPoint, seen = GetViewportPos(point);
  const float side = seen.z >= 0 ? 1 : -1;  // what lies behind the camera is seen mirrored
  const bool isAhead = seen.z >= 0 && _viewportClampX.Holds(seen.x);
  _isBeside = !isAhead;
  _isVisible = isAhead && _viewportClampY.Holds(seen.y);

  float x = _viewportClampX.Clamp(seen.x);
  if (!isAhead && _clampXIfTargetIsBehind) x = x >= 0 ? _viewportClampX._max : -_viewportClampX._max;
  const Vec2 screen = UiRect::Of(*Owner().Parent()).Size();
  Owner().SetLocalPosition({side * x * screen.x, GetYViewportCoord(point) * screen.y, 0});
  UpdatePointerScale(point);
  if (!_isVisible && _uiArrowTr)
    _uiArrowTr->SetLocalEulerAngles({0, 0, std::atan2(-seen.x * side, seen.y * side) * kRadToDeg});

  _visibleState->SetActive(_isVisible);
  _invisibleState->SetActive(!_isVisible);
  _onVisibleStateChanged(_isVisible);
}

Vec3 UIPointerToWorldObjectV2::GetViewportPos(const Vec3& point) const {
  return _camera->WorldToViewport(point) - Vec3{0.5f, 0.5f, 0};
}

float UIPointerToWorldObjectV2::DistanceToTarget() const {
  if (!_camera || !_worldPosToPoint) return std::numeric_limits<float>::max();
  const Vec3 way = *_worldPosToPoint - _camera->Owner().Position();
  return Vec2{way.x, way.z}.Length();
}

// Of the target as if the camera had turned to it: so the height means something for what is beside or behind, too.
float UIPointerToWorldObjectV2::GetYViewportCoord(const Vec3& point) const {
  const Vec3 eye = _camera->Owner().Position(), forward = _camera->Owner().Forward();
  const Vec3 way = point + _worldTargetOffset - eye;
  const float turn = SignedAngle({way.x, 0, way.z}, {forward.x, 0, forward.z}, Vec3::Up());
  return _viewportClampY.Clamp(GetViewportPos(eye + Quat::AngleAxis(turn, Vec3::Up()) * way).y);
}

void UIPointerToWorldObjectV2::UpdatePointerScale(const Vec3& point) {
  const float distance = std::max(Distance(point, _camera->Owner().Position()), 0.1f);
  const bool rescales = _isVisible ? _rescaleVisible : _rescaleInvisible;
  Owner().SetLocalScale(Vec3::One() * (rescales ? Clamp(_scaleFactor / distance, _minScale, _maxScale) : 1));
}

void HUDUIPointerToWorldV2::Init(const Camera* camera, const SceneObject& worldObject, float enableDelay,
                                 Callback<bool> onVisibleStateChanged) {
  UIPointerToWorldObjectV2::Init(camera, std::move(onVisibleStateChanged));
  SetTransformToPointAt(worldObject);
  _delayLeft = enableDelay;
  _container->SetActive(_delayLeft <= 0);
}

void HUDUIPointerToWorldV2::OnLateFrame() {
  if (!_container->IsActiveSelf() && (_delayLeft -= Time::Delta()) > 0) return;
  _container->SetActive(true);
  UpdatePointer();
}
