#pragma once

#include "engine/scene/SceneObject.h"
#include "game/animation/states/TargetAnimationCurve.h"
#include "game/animation/states/Vector3AnimationCurve.h"

// Shakes the view for what the player has not done himself.
class CameraExternalShakeController : public engine::Component {
 public:
  void ExplosionShake(float power);
  // Turns the view by so many degrees, from straight ahead or from where the last shake has it.
  void Shake(const engine::Vec3& vector, float duration, bool additionalShake);
  void Resurrect();
  void CustomUpdate();

  const engine::Vec3& ShakeRotation() const { return _shakeRotation; }  // degrees

  static void Describe(engine::ClassBuilder<CameraExternalShakeController>& is);

 private:
  BaseAnimationCurve* CurrentCurve();

  Vector3AnimationCurve ExplosionCurve;
  TargetAnimationCurve ShakeCurve;
  enum class Playing { kNothing, kExplosion, kShake } _playing = Playing::kNothing;
  float Power = 1;
  engine::Vec3 _shakeRotation;
};
