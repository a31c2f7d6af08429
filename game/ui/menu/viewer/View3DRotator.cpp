#include "game/ui/menu/viewer/View3DRotator.h"

#include "engine/base/Time.h"

using namespace engine;

ENGINE_DESCRIBE(View3DRotator) {
  using Self = View3DRotator;
  is.Fields<&Self::_target, &Self::_lerpSpeed, &Self::_yMaxVelocityValue, &Self::_xMaxVelocityValue>();
}

void View3DRotator::Axis::Want(float degrees) {
  angle = isLimitsEnabled ? Clamp(degrees, limit.from, limit.to) : degrees;
}

void View3DRotator::Axis::SetLimitState(bool isOn) {
  isLimitsEnabled = isOn;
  Want(angle);
}

// Stops at the angle `current`. The object returns it as 0 to 360 degrees, but the limits may be negative. So it is
// converted to the equivalent angle nearest to the middle of the limits, for example from 350 to -10 degrees.
void View3DRotator::Axis::StayAt(float current, float middleWithoutLimits) {
  const float middle = isLimitsEnabled ? (limit.from + limit.to) / 2 : middleWithoutLimits;
  angle = middle + DeltaAngle(middle, current);
}

void View3DRotator::AddVelocity(float addY, float addX) {
  const int frameRate = Time::TargetFrameRate();
  const float fpsFactor = frameRate == 60 || frameRate == 120 ? 1 : 2;
  if (_y.isModifyEnabled) {
    _y.Want(_y.angle + Clamp(addY, -_yMaxVelocityValue * fpsFactor, _yMaxVelocityValue * fpsFactor));
    if (!_y.isLimitsEnabled) _y.angle = Repeat(_y.angle, 360);
  }
  if (_x.isModifyEnabled) {
    _x.Want(_x.angle + Clamp(addX, -_xMaxVelocityValue * fpsFactor, _xMaxVelocityValue * fpsFactor));
    if (!_x.isLimitsEnabled) _x.angle = Clamp(_x.angle, -90.0f, 90.0f);
  }
}

void View3DRotator::SetTarget(float y, float x, float z) {
  _x.Want(x);
  _y.Want(y);
  _z.Want(z);
}

void View3DRotator::ResetVelocity() {
  if (!_target) return;
  const Vec3 current = _target->LocalEulerAngles();
  _x.StayAt(current.x, 0);
  _y.StayAt(current.y, 180);
  _z.StayAt(current.z, 0);
}

void View3DRotator::OnFrame() {
  const Vec3 current = _target->LocalEulerAngles();
  const float t = Clamp01(_lerpSpeed * Time::Delta());
  _target->SetLocalEulerAngles(
      {LerpAngle(current.x, _x.angle, t), LerpAngle(current.y, _y.angle, t), LerpAngle(current.z, _z.angle, t)});
}
