#pragma once

#include "engine/scene/SceneObject.h"
#include "game/animation/states/TargetAnimationCurve.h"
#include "game/animation/states/Vector3AnimationCurve.h"

// Shakes the view for external causes, such as explosions.
class CameraExternalShakeController : public engine::Component {
 public:
  void ExplosionShake(float power);
  // Turns the view by `vector` degrees, from the neutral position, or with `additionalShake` from the current one.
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
