#pragma once

#include "game/battle/control/motor/MoveController.h"

// Moves the local player while the camera looks over his shoulder. The visible body is smoothed, but not delayed by
// MotorPrediction as in first person. The HUD has no sprint button.
class TopDownLocalPlayerMoveController : public MoveController {
 public:
  engine::Vec3 moveVector() const;  // in the fighter's local space
  float motorSpeed() const;         // metres per second

  static void Describe(engine::ClassBuilder<TopDownLocalPlayerMoveController>& is);

 private:
  engine::Vec3 BodyPosition(const engine::Vec3& delayed) override;
  void UpdateGUIController() override {}
};
