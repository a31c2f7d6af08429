/*
 * Supplies the weapon's recoil offset from a curve or from a RecoilAnimation, between which
 * ShakePosition chooses. ShakeWithCurve feeds two players: currentCurve for CurveShakePosition and
 * _shakeControllerV2 for ShakePosition. CustomUpdate has to run regularly, because it advances
 * both and stops the recoil animation when its time is over.
 */
#include "game/battle/control/view/WeaponShakeController.h"

#include "engine/base/Time.h"
#include "game/animation/flow/RecoilAnimation.h"

using namespace engine;

void WeaponShakeControllerV2::PlayFromBegin(const Vec3& from, const Vec3& to, const Curve& evaluationCurve) {
  _from = from;
  _to = to;
  _evaluationCurve = evaluationCurve;
  _currentTime = 0;
  _isPlaying = true;
}

void WeaponShakeControllerV2::UpdateController() {
  if (!_isPlaying) return;
  // The value is taken before the time advances, so the first update shows the start of the curve.
  value = Lerp(_from, _to, _evaluationCurve.Evaluate(_currentTime));
  _currentTime += (_isFixedTime ? Time::PhysicsDelta() : Time::Delta()) * evaluationSpeed;
  _isPlaying = _currentTime < _evaluationCurve.Duration();
  _currentTime = std::min(_currentTime, _evaluationCurve.Duration());
}

void WeaponShakeController::Init(RecoilAnimation* recoilAnimation) {
  _recoilAnimation = recoilAnimation;
}

RecoilAnimation* WeaponShakeController::RecoilWithData() const {
  return _recoilAnimation && _recoilAnimation->Data() ? _recoilAnimation.Get() : nullptr;
}

void WeaponShakeController::InitCurveShake(const TargetAnimationCurve& curve) {
  currentCurve = curve;
  // Replaces the end points of the copy, so the shake runs from zero to TargetPosition whatever
  // the given curve contains.
  currentCurve.From = {};
  currentCurve.To = TargetPosition;
  currentCurve.Reset();
  _curveShake = true;
}

void WeaponShakeController::Shake() {
  InitCurveShake(ShakeCurve);
}

void WeaponShakeController::ShakeWithCurve(const TargetAnimationCurve& curveData) {
  InitCurveShake(curveData);
  ShakeWithCurveV2(currentCurve);
}

void WeaponShakeController::ShakeWithCurveV2(const TargetAnimationCurve& curveData) {
  _shakeControllerV2.PlayFromBegin(curveData.From, curveData.To, curveData.Curve);
  _shakeControllerV2.evaluationSpeed = curveData.CurveSpeed;
}

void WeaponShakeController::ShakeWithRecoilAnimation(float durSec) {
  _currRecoilDurSec = durSec;
  _currRecoilAnimTime = 0;
  // Stops a recoil that is still running from the previous burst before the new one starts.
  StopShakeRecoilAnimation();
  if (RecoilAnimation* const recoil = RecoilWithData()) recoil->Play();
}

void WeaponShakeController::StopShakeRecoilAnimation() {
  if (RecoilAnimation* const recoil = RecoilWithData()) recoil->Stop();
}

void WeaponShakeController::Resurrect() {
  _curveShake = false;
  _shakePosition = {};
}

Vec3 WeaponShakeController::ShakePosition() const {
  // Without a recoil animation that has data, the curve's offset is used even if the procedural
  // recoil is enabled.
  return enableShakeWithRecoilAnimation && RecoilWithData() ? _recoilAnimation->OutLoc() : _shakeControllerV2.value;
}

void WeaponShakeController::CustomUpdate() {
  _shakeControllerV2.UpdateController();
  // A finished curve is not processed again, so _shakePosition keeps its last value until
  // Resurrect or a new shake.
  _curveShake = _curveShake && !currentCurve.Finished();
  if (_curveShake) _shakePosition = currentCurve.ProcessCurve();
  // A burst of 0.5 s is stopped once 0.6 s have been counted. The counter then stands still, so
  // Stop is repeated at each update until the next burst.
  if (_currRecoilAnimTime >= _currRecoilDurSec + additionalRecoilTimeOffset) return StopShakeRecoilAnimation();
  _currRecoilAnimTime += Time::Delta();
}

ENGINE_DESCRIBE(WeaponShakeController) {
  is.Fields<&WeaponShakeController::TargetPosition, &WeaponShakeController::ShakeCurve>();
}
