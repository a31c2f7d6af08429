#pragma once

#include <optional>
#include <string>
#include <string_view>

#include "engine/scene/SceneObject.h"

// Plays the whole tutorial with a simulated mouse and keyboard, or with simulated touches, from the first question to a
// battle with other players. Looks, walks and shoots as the steps require, and presses the buttons that the menu shows.
// For `--until trained` and tests.
class TutorialAutoPlayer : public engine::Component {
 public:
  // Creates the only instance, which exists until the player has entered the battle.
  static void Begin();
  static TutorialAutoPlayer* Instance();  // null if there is none
  // The current step of the battle tutorial. Empty before and after it.
  static std::string StepName();

  void OnStart() override { StartRoutine(Play()); }

 private:
  engine::Routine Play();
  // One coroutine for each step. It performs the required action once, and is called again until the step is done.
  engine::Routine LookAround();
  engine::Routine WalkToFirstMark();
  engine::Routine WalkToSecondMark();
  engine::Routine ShootFirstTarget();
  engine::Routine ShootSecondTarget();
  engine::Routine ThrowGrenade();
  engine::Routine CallRockets();
  engine::Routine ShootTank();

  // --- Basic actions
  // A key, and the matching button on a touch screen.
  struct Control {
    const char *key, *button;
  };
  engine::Routine Aim(engine::Vec3 point);
  engine::Routine WalkTo(engine::Vec3 place);
  engine::Routine Hold(Control control, float seconds);
  engine::Routine Fire(float seconds);
  engine::Routine PressMainButton();
  // Turns a little in each call; returns true when the player looks at the point.
  bool TurnTowards(const engine::Vec3& point);
  void Turn(engine::Vec2 degrees);
  void LiftFingers();

  enum Finger { kThumb, kLooking, kPressing };
  std::optional<engine::Vec2> _lookFingerPosition;  // position of the finger kLooking; empty while it is lifted
};
