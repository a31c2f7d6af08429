#pragma once

#include "game/battle/views/body/ThirdLookPlayerAnimator.h"

// Of the local player, when he is seen over his shoulder: he knows where he wants to go before he is there.
class TopDownLocalPlayerPlayerAnimator : public ThirdLookPlayerAnimator {
 public:
  // Once a frame, in place of the other: his move as his soldier has it, eased, to his right and ahead.
  void UpdateLegs(engine::Vec2 move);
  float crouchStateProgress() const;  // from 0, standing, to 1
  // The hands bring this sight before the eye, and hold it there until there is none.
  void LookThrough(engine::SceneObject* sight);
  void SetSightProgress(float progress);  // of that way

  static void Describe(engine::ClassBuilder<TopDownLocalPlayerPlayerAnimator>& is);

 private:
  engine::Vec2 Gait() const override { return _move; }

  engine::Vec2 _move;
};
