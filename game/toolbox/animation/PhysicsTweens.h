#pragma once

#include <vector>

#include "engine/scene/SceneObject.h"

namespace engine {
class Material;
}  // namespace engine

// A run in physics steps, for things in the world. It starts half as fast again as its time says and slows down towards
// its end; with `tweenOut` it keeps its speed.
class StepTween : public engine::Component {
 public:
  bool Finished() const { return _finished; }
  void Destroy() { SetEnabled(false); }  // takes no more steps

  void OnPhysicsStep() override;
  static void Describe(engine::ClassBuilder<StepTween>& is);

 protected:
  void Begin(float distance, float seconds, bool tweenOut);
  virtual void Show(float way) = 0;  // 0..1

 private:
  float _speed = 0;  // of the whole way, a second
  float _way = 0;
  bool _active = false, _finished = false, _tweenOut = false;
};

// Fades all that is drawn from its object down.
class AlphaTween : public StepTween {
 public:
  void Launch(float start, float end, float delay, bool tweenOut = false);  // `delay` is the time that it takes
  static void Describe(engine::ClassBuilder<AlphaTween>& is);

 private:
  void Show(float way) override;

  float _start = 0, _end = 0;
  std::vector<engine::Ref<engine::Material>> _materials;
};

// Moves its object between two local positions.
class TransformTween : public StepTween {
 public:
  void Launch(const engine::Vec3& start, const engine::Vec3& end, float delay, bool tweenOut = false);
  static void Describe(engine::ClassBuilder<TransformTween>& is);

 private:
  void Show(float way) override { Owner().SetLocalPosition(way < 1 ? Lerp(_start, _end, way) : _end); }

  engine::Vec3 _start, _end;
};
