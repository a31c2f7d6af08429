/*
 * Runs a progress value from 0 to 1 in physics steps and passes it to Show, which the derived
 * tweens turn into alpha or position. Launch must store the start and end before it calls Begin,
 * because Begin already shows the first state.
 */
#include "game/toolbox/animation/PhysicsTweens.h"

#include "engine/base/Time.h"
#include "engine/render/Visual.h"

using namespace engine;

ENGINE_DESCRIBE(StepTween) {}

void StepTween::Begin(float distance, float seconds, bool tweenOut) {
  // With nothing to cover, the tween finishes at once and shows its end state.
  _active = distance > 0;
  _finished = !_active;
  _tweenOut = tweenOut;
  _speed = 1 / std::max(seconds, 1e-6f);
  _progress = 0;
  Show(_active ? 0 : 1);
}

void StepTween::OnPhysicsStep() {
  if (!_active) return;
  // The factor falls from 1.5 at the start to 0.75 halfway. Its floor of 0.05 applies from about
  // 0.967 on; without it, progress would creep towards 1 ever more slowly.
  _progress += (_tweenOut ? 1 : std::max(0.05f, (1 - _progress) * 1.5f)) * _speed * Time::PhysicsDelta();
  _finished = _progress >= 1;
  _active = !_finished;
  Show(std::min(_progress, 1.0f));
}

ENGINE_DESCRIBE(AlphaTween) {
  is.Base<StepTween>();
}

void AlphaTween::Launch(float start, float end, float delay, bool tweenOut) {
  _start = start;
  _end = end;
  _materials.clear();
  for (Visual* visual : Owner().GetComponentsInChildren<Visual>()) _materials.emplace_back(&visual->OwnMaterial());
  Begin(std::abs(end - start), delay, tweenOut);
}

void AlphaTween::Show(float progress) {
  for (const Ref<Material>& material : _materials) {
    if (material)
      material->SetMainColor(material->MainColor().WithAlpha(progress < 1 ? Lerp(_start, _end, progress) : _end));
  }
}

ENGINE_DESCRIBE(TransformTween) {
  is.Base<StepTween>();
}

void TransformTween::Launch(const Vec3& start, const Vec3& end, float delay, bool tweenOut) {
  _start = start;
  _end = end;
  Begin(Distance(start, end), delay, tweenOut);
}
