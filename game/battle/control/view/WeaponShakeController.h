#pragma once

#include "engine/base/Curve.h"
#include "engine/scene/SceneObject.h"
#include "game/animation/states/TargetAnimationCurve.h"

class RecoilAnimation;

// Plays a curve once between two places, and stays where it ends.
class WeaponShakeControllerV2 {
 public:
  explicit WeaponShakeControllerV2(bool isFixedTime) : _isFixedTime(isFixedTime) {}

  void PlayFromBegin(const engine::Vec3& from, const engine::Vec3& to, const engine::Curve& evaluationCurve);
  void ResetToBegin() { _currentTime = 0; }
  void UpdateController();

  float evaluationSpeed = 1;
  engine::Vec3 value;

 private:
  engine::Vec3 _from, _to;
  engine::Curve _evaluationCurve;
  float _currentTime = 0;
  bool _isPlaying = false, _isFixedTime;
};

// The kick of the player's own weapon, as a shift of its container: by a curve, or by the procedural recoil.
class WeaponShakeController : public engine::Component {
 public:
  static constexpr float additionalRecoilTimeOffset = 0.1f;  // seconds by which a burst outlasts its last shot

  void Init(RecoilAnimation* recoilAnimation);  // or none

  // The template's own kick. It moves CurveShakePosition only, and not the weapon.
  void Shake();
  void ShakeWithCurve(const TargetAnimationCurve& curveData);
  void ShakeWithCurveV2(const TargetAnimationCurve& curveData);
  void ShakeWithRecoilAnimation(float durSec);
  void StopShakeRecoilAnimation();
  void Resurrect();
  void CustomUpdate();

  bool enableShakeWithRecoilAnimation = false;
  engine::Vec3 ShakePosition() const;
  const engine::Vec3& CurveShakePosition() const { return _shakePosition; }

  static void Describe(engine::ClassBuilder<WeaponShakeController>& is);

 private:
  void InitCurveShake(const TargetAnimationCurve& curve);
  RecoilAnimation* RecoilWithData() const;

  engine::Vec3 TargetPosition;
  TargetAnimationCurve ShakeCurve;

  TargetAnimationCurve currentCurve;
  bool _curveShake = false;
  engine::Vec3 _shakePosition;
  WeaponShakeControllerV2 _shakeControllerV2{false};
  engine::Ref<RecoilAnimation> _recoilAnimation;
  float _currRecoilDurSec = 0, _currRecoilAnimTime = 0;
};
