/*
 * Plays one of two curves at a time and keeps its scaled value as the shake rotation. Starting a
 * shake replaces the one in progress. CustomUpdate has to run in each frame to read the curve and
 * to notice its end.
 */
#include "game/battle/control/view/CameraExternalShakeController.h"

using namespace engine;

void CameraExternalShakeController::ExplosionShake(float power) {
  Power = power;
  ExplosionCurve.Reset();
  _playing = Playing::kExplosion;
}

void CameraExternalShakeController::Shake(const Vec3& vector, float duration, bool additionalShake) {
  ShakeCurve.SetPlaybackSpeed(duration);
  ShakeCurve.From = additionalShake ? _shakeRotation : Vec3();
  ShakeCurve.To = vector;
  ShakeCurve.Reset();
  _playing = Playing::kShake;
}

// Also ends a finished shake: clearing the rotation keeps a curve that stops away from zero from
// leaving the view tilted.
void CameraExternalShakeController::Resurrect() {
  _playing = Playing::kNothing;
  _shakeRotation = {};
}

// Null means that nothing plays, and CustomUpdate then leaves the rotation alone.
BaseAnimationCurve* CameraExternalShakeController::CurrentCurve() {
  if (_playing == Playing::kExplosion) return &ExplosionCurve;
  return _playing == Playing::kShake ? &ShakeCurve : nullptr;
}

void CameraExternalShakeController::CustomUpdate() {
  BaseAnimationCurve* const curve = CurrentCurve();
  if (!curve) return;
  // Finished() compares the elapsed time with the playback speed, not with the curve's length, so check both.
  if (curve->Finished() || curve->AnimationTime() >= curve->GetLength()) return Resurrect();
  _shakeRotation = curve->ProcessCurve() * Power;
}

ENGINE_DESCRIBE(CameraExternalShakeController) {
  is.Fields<&CameraExternalShakeController::ExplosionCurve, &CameraExternalShakeController::ShakeCurve>();
}
