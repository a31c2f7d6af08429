#pragma once

#include "engine/base/Curve.h"
#include "engine/scene/SceneObject.h"
#include "game/animation/states/TargetAnimationCurve.h"

class RecoilAnimation;

// Plays a curve once between two positions, and stays at its end.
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

// The recoil of the player's own weapon, as an offset of its container. Either a curve or the procedural recoil.
class WeaponShakeController : public engine::Component {
 public:
  // Seconds by which the animation outlasts the burst's last shot.
  static constexpr float additionalRecoilTimeOffset = 0.1f;

  void Init(RecoilAnimation* recoilAnimation);  // may be null

  // Plays the curve from this component's template. It only changes CurveShakePosition, not the weapon.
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
