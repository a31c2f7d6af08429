#pragma once

#include "game/battle/control/motor/MoveController.h"

// Moves the local player seen over the shoulder. The body follows the calculator smoothly, without a delay. The HUD
// shows no sprint button.
class TopDownLocalPlayerMoveController : public MoveController {
 public:
  engine::Vec3 moveVector() const;  // in the fighter's local space
  float motorSpeed() const;         // metres per second

  static void Describe(engine::ClassBuilder<TopDownLocalPlayerMoveController>& is);

 private:
  engine::Vec3 BodyPosition(const engine::Vec3& delayed) override;
  void UpdateGUIController() override {}
};
