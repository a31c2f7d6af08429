#include "game/animation/states/Rotators.h"

#include "engine/base/Time.h"

using namespace engine;

void Rotator::OnFrame() {
  // Euler angles that are read back after a rotation of more than 90 degrees around x differ from those that were set.
  // So `_angles` is kept unless other code has rotated the object.
  const bool isUnchanged = std::fabs(Dot(Owner().Rotation(), Quat::Euler(_angles))) > 0.999999f;
  const Vec3 now = isUnchanged ? _angles : Owner().EulerAngles();
  const float steps = Time::Delta() * 60;
  const auto turn = [steps](float& angle, float speed, float current) {
    angle = speed > 0 ? angle + speed * steps : current;
  };
  turn(_angles.x, speedVector.x, now.x);
  turn(_angles.y, speedVector.y, now.y);
  turn(_angles.z, speedVector.z, now.z);
  Owner().SetEulerAngles(_angles);
}

ENGINE_DESCRIBE(Rotator) {
  is.Fields<&Rotator::speedVector>();
}

void AdvancedRotator::OnFrame() {
  if (!animator || stateName.empty()) return;
  const AnimatorStateInfo state = animator->GetCurrentAnimatorStateInfo(activeLayer);
  const float phase = Repeat(state.normalizedTime, 1);
  if (!state.IsName(stateName) || phase <= _rotateTimingMin || phase >= _rotateTimingMax) return;
  // Always use the length of the first layer's clip, even if `activeLayer` is another layer.
  const auto clips = animator->GetCurrentAnimatorClipInfo(0);
  if (clips.empty() || !clips.front().clip) return;
  const float seconds = (_rotateTimingMax - _rotateTimingMin) * clips.front().clip->length;
  const Quat goal = Quat::Euler(Owner().LocalEulerAngles() + Vec3{0, 0, _anglePerTime});
  Owner().SetLocalRotation(RotateTowards(Owner().LocalRotation(), goal, _anglePerTime / seconds * Time::Delta()));
}

ENGINE_DESCRIBE(AdvancedRotator) {
  is.Fields<&AdvancedRotator::animator, &AdvancedRotator::activeLayer, &AdvancedRotator::stateName,
            &AdvancedRotator::_rotateTimingMin, &AdvancedRotator::_rotateTimingMax, &AdvancedRotator::_anglePerTime>();
}
