#pragma once

#include "game/battle/views/body/ThirdLookPlayerAnimator.h"

// The animator of the local player seen over the shoulder. The legs follow the input, not the resulting movement.
class TopDownLocalPlayerPlayerAnimator : public ThirdLookPlayerAnimator {
 public:
  // Call this once a frame instead of the base class's function. `move` is the smoothed input: x to the right, y
  // forward.
  void UpdateLegs(engine::Vec2 move);
  // Moves the hands so that `sight` is in front of the eye. Null: back to normal.
  void LookThrough(engine::SceneObject* sight);
  void SetSightProgress(float progress);  // progress of the hands' movement to the eye, 0 to 1

  static void Describe(engine::ClassBuilder<TopDownLocalPlayerPlayerAnimator>& is);

 private:
  engine::Vec2 Gait() const override { return _move; }

  engine::Vec2 _move;
};
