#pragma once

#include <vector>

#include "engine/scene/SceneObject.h"

namespace engine {
class Material;
}  // namespace engine

// An animation of objects in the world that is updated in physics steps. It starts at 1.5 times the speed that fits its
// duration, and slows down towards the end. With `tweenOut`, its speed is constant.
class StepTween : public engine::Component {
 public:
  bool Finished() const { return _finished; }
  void Destroy() { SetEnabled(false); }  // stops the animation

  void OnPhysicsStep() override;
  static void Describe(engine::ClassBuilder<StepTween>& is);

 protected:
  void Begin(float distance, float seconds, bool tweenOut);
  virtual void Show(float progress) = 0;  // 0 to 1

 private:
  float _speed = 0;  // progress per second
  float _progress = 0;
  bool _active = false, _finished = false, _tweenOut = false;
};

// Fades everything that is drawn by its object and the objects below it.
class AlphaTween : public StepTween {
 public:
  // `delay` is the duration in seconds, despite its name.
  void Launch(float start, float end, float delay, bool tweenOut = false);
  static void Describe(engine::ClassBuilder<AlphaTween>& is);

 private:
  void Show(float progress) override;

  float _start = 0, _end = 0;
  std::vector<engine::Ref<engine::Material>> _materials;
};

// Moves its object between two local positions.
class TransformTween : public StepTween {
 public:
  void Launch(const engine::Vec3& start, const engine::Vec3& end, float delay, bool tweenOut = false);
  static void Describe(engine::ClassBuilder<TransformTween>& is);

 private:
  void Show(float progress) override { Owner().SetLocalPosition(progress < 1 ? Lerp(_start, _end, progress) : _end); }

  engine::Vec3 _start, _end;
};
