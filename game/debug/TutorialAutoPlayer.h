#pragma once

#include <optional>
#include <string>
#include <string_view>

#include "engine/scene/SceneObject.h"

// Plays the whole training with a simulated mouse and keys, or with fingers on a touch screen, from the first question
// into a battle with others: looks, walks and shoots where the steps want him to, and presses what the menu shows. For
// `--until trained` and tests.
class TutorialAutoPlayer : public engine::Component {
 public:
  // Makes the one player, who stays until the pupil is in the battle.
  static void Begin();
  static TutorialAutoPlayer* Instance();  // or null
  // The training's step that he is at; empty before it and after it.
  static std::string StepName();

  void OnStart() override { StartRoutine(Play()); }

 private:
  engine::Routine Play();
  // One routine for each step: it does once what the step asks for, and is called again until that is done.
  engine::Routine LookAround();
  engine::Routine WalkToFirstMark();
  engine::Routine WalkToSecondMark();
  engine::Routine ShootFirstTarget();
  engine::Routine ShootSecondTarget();
  engine::Routine ThrowGrenade();
  engine::Routine CallRockets();
  engine::Routine ShootTank();

  // What his hands can do. A key has its button on a touch screen.
  struct Control {
    const char *key, *button;
  };
  engine::Routine Aim(engine::Vec3 point);
  engine::Routine WalkTo(engine::Vec3 place);
  engine::Routine Hold(Control control, float seconds);
  engine::Routine Fire(float seconds);
  engine::Routine PressMainButton();
  bool TurnTowards(const engine::Vec3& point);  // a little; true when he looks there
  void Turn(engine::Vec2 degrees);
  void LiftFingers();

  enum Finger { kThumb, kLooking, kPressing };
  std::optional<engine::Vec2> _looking;  // where that finger is
};
