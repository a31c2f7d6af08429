#pragma once

#include "game/battle/control/motor/MoveController.h"

// The body follows the calculator without a delay, and the closer it is, the more softly. The display has no sprint
// button for it.
class TopDownLocalPlayerMoveController : public MoveController {
 public:
  engine::Vec3 moveVector() const;  // as he sees it himself
  float motorSpeed() const;         // metres a second

  static void Describe(engine::ClassBuilder<TopDownLocalPlayerMoveController>& is);

 private:
  engine::Vec3 PlaceOfBody(const engine::Vec3& delayed) override;
  void UpdateGUIController() override {}
};
