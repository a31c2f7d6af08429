#include <gtest/gtest.h>

#include "engine/input/Devices.h"
#include "engine/input/Input.h"
#include "engine/input/InputActionAsset.h"
#include "engine/model/Script.h"
#include "engine/scene/FrameLoop.h"
#include "engine/ui/Pointer.h"

using namespace engine;

namespace {

// An action with the given bindings. Records the first letters of its phases.
class Action : public Object {
 public:
  explicit Action(const std::string& bindings, const std::string& kind = "button")
      : asset(kind + " Do " + bindings + "\nmap Map Do", "Test") {
    Devices::SimulateGamepad(true);
    action.Started.Add(this, [this] { _phases += 's'; });
    action.Performed.Add(this, [this] { _phases += 'p'; });
    action.Canceled.Add(this, [this] { _phases += 'c'; });
    map.Enable();
  }
  std::string After(int frames = 1) {
    for (int i = 0; i < frames; ++i) FrameLoop::Step(0.01f);
    return std::exchange(_phases, {});
  }
  std::string Key(const char* key, bool isDown) {
    Devices::SimulateKey(key, isDown);
    return After();
  }
  std::string Axis(const char* axis, float value) {
    Devices::SimulateGamepadAxis(axis, value);
    return After();
  }

  InputActionAsset asset;
  InputActionMap& map = asset.Map("Map");
  InputAction& action = map.Action("Do");

 private:
  std::string _phases;
};

#define EXPECT_VEC(vector, X, Y) EXPECT_LT(Distance(vector, Vec2{X, Y}), 1e-4f) << (vector).ToString()

}  // namespace

TEST(InputAction, PhasesOfTheInteractions) {
  const struct {
    const char* interaction;
    int heldFrames;  // how long the button is held, in frames of 10 ms
    const char *onPress, *whileHeld, *onRelease;
  } cases[] = {{"", 100, "sp", "", "c"},
               {"Tap", 35, "s", "", "p"},
               {"Tap", 36, "s", "c", ""},
               {"Hold", 39, "s", "", "c"},
               {"Hold", 40, "s", "p", "c"},
               {"Hold(duration=0.5,pressPoint=0.5)", 49, "s", "", "c"},
               {"Hold(duration=0.5,pressPoint=0.5)", 50, "s", "p", "c"},
               {"Hold(duration=2,pressPoint=0.5)", 199, "s", "", "c"},
               {"Hold(duration=2,pressPoint=0.5)", 500, "s", "p", "c"}};
  for (const auto& test : cases) {
    SCOPED_TRACE(std::string(test.interaction) + " " + std::to_string(test.heldFrames));
    Action button(std::string("<Keyboard>/x ") + test.interaction);
    for (int again = 0; again < 2; ++again) {
      EXPECT_EQ(button.Key("x", true), test.onPress);
      EXPECT_EQ(button.After(test.heldFrames), test.whileHeld);
      EXPECT_EQ(button.Key("x", false), test.onRelease);
    }
  }
}

TEST(InputAction, EveryPressWithinOneFrameCountsAndARepeatDoesNot) {
  Action button("<Keyboard>/x");
  for (const bool isDown : {true, false, true, true}) Devices::SimulateKey("x", isDown);
  EXPECT_EQ(button.After(), "spcsp");
}

TEST(InputAction, ATriggerDoesNotChatterAndLetsGoWhenItsGamepadIsGone) {
  Action button("<Gamepad>/rightTrigger");
  EXPECT_EQ(button.Axis("righttrigger", 0.49f), "");
  EXPECT_EQ(button.Axis("righttrigger", 0.5f), "sp");
  EXPECT_EQ(button.Axis("righttrigger", 0.45f), "");
  EXPECT_EQ(button.Axis("righttrigger", 0.3f), "c");
  EXPECT_EQ(button.Axis("righttrigger", 1), "sp");
  Devices::SimulateGamepad(false);
  EXPECT_EQ(button.After(), "c");

  // If a button was already held when the action was enabled, only the next press counts.
  Devices::SimulateGamepad(true);
  EXPECT_EQ(button.Axis("righttrigger", 1), "sp");
  button.map.Disable();
  button.map.Enable();
  EXPECT_EQ(button.After(), "c");
  Devices::SimulateGamepad(false);
  EXPECT_EQ(button.After(), "");
  Devices::SimulateGamepad(true);
  EXPECT_EQ(button.Axis("righttrigger", 1), "sp");
}

TEST(InputAction, TwoBindingsAreOnePress) {
  Action button("<Keyboard>/x, <Keyboard>/alt");
  EXPECT_EQ(button.Key("x", true), "sp");
  EXPECT_EQ(button.Key("right alt", true), "");
  EXPECT_EQ(button.Key("x", false), "");
  EXPECT_EQ(button.Key("right alt", false), "c");
}

TEST(InputAction, AModifierMustComeFirst) {
  Action button("ButtonWithOneModifier <Keyboard>/k <Keyboard>/8");
  EXPECT_EQ(button.Key("8", true), "");
  EXPECT_EQ(button.Key("k", true), "");
  EXPECT_EQ(button.Key("8", false), "");
  EXPECT_EQ(button.Key("8", true), "sp");
  EXPECT_EQ(button.Key("k", false), "c");
  EXPECT_EQ(button.Key("k", true), "");
}

TEST(InputAction, DisablingCancelsAndEnablingWaitsForANewPress) {
  Action button("<Keyboard>/x Hold");
  EXPECT_EQ(button.Key("x", true), "s");
  button.map.Disable();
  EXPECT_EQ(button.After(0), "c");
  button.map.Enable();
  EXPECT_EQ(button.After(100), "");
  EXPECT_EQ(button.Key("x", false), "");
  EXPECT_EQ(button.Key("x", true), "s");
}

TEST(InputAction, AButtonIsHeldOnWhenOneMapTakesOverFromAnother) {
  Action walking("<Keyboard>/v"), carrying("<Keyboard>/v, <Keyboard>/b"), watching("<Keyboard>/b");
  carrying.map.Disable();
  watching.map.Disable();
  EXPECT_EQ(walking.Key("v", true), "sp");
  carrying.map.TakeOver(walking.map);
  EXPECT_EQ(walking.After() + carrying.After(), "");
  EXPECT_TRUE(carrying.action.IsInProgress() && !walking.map.IsEnabled());
  watching.map.TakeOver(carrying.map);
  EXPECT_EQ(carrying.After(), "c") << "it has no such button";
  watching.map.Disable();
  carrying.map.Enable();
  EXPECT_EQ(carrying.Key("v", false) + carrying.Key("v", true), "sp");
}

TEST(InputAction, AHandlerMayDisableOrDestroyItsMap) {
  Action button("<Keyboard>/x");
  button.action.Started.Add(&button, [&] { button.map.Disable(); });
  auto doomed = std::make_unique<Action>("<Keyboard>/x");
  doomed->action.Started.Add(&button, [&] { doomed.reset(); });
  Action last("<Keyboard>/x");
  EXPECT_EQ(button.Key("x", true), "sc");
  EXPECT_FALSE(doomed);
  EXPECT_EQ(last.After(0), "sp");
}

TEST(InputAction, CompositesAndTheFurthestBinding) {
  Action move("2DVector <Keyboard>/w <Keyboard>/s <Keyboard>/a <Keyboard>/d, 2DVector(mode=2) <Gamepad>/leftStick/*",
              "value");
  Action rise("1DAxis <Keyboard>/w <Keyboard>/s", "value");
  EXPECT_EQ(move.Axis("leftx", -0.3f), "sp");
  EXPECT_EQ(move.Axis("lefty", -0.4f), "p");
  EXPECT_VEC(move.action.ReadValue(), -0.3f, 0.4f);
  move.Key("w", true);
  move.Key("d", true);
  EXPECT_VEC(move.action.ReadValue(), 0.70711f, 0.70711f);
  EXPECT_VEC(rise.action.ReadValue(), -1, 0);
  move.Key("s", true);
  EXPECT_VEC(move.action.ReadValue(), 1, 0);
  EXPECT_VEC(rise.action.ReadValue(), 0, 0);

  // Unlike a button, an action of the type "value" needs no new press after its map was enabled.
  move.map.Disable();
  EXPECT_VEC(move.action.ReadValue(), 0, 0);
  move.map.Enable();
  EXPECT_EQ(move.After(), "csp");
}

TEST(InputAction, ProcessorsRunFromLeftToRightAndCanBeReplaced) {
  Action look("Pad: 2DVector(mode=2) <Gamepad>/rightStick/* StickDeadzone(min=0.1,max=0.9) ScaleVector2(x=2,y=2)",
              "value");
  for (const auto& [stick, value] : {std::pair{0.09f, 0.0f}, {0.5f, 1.0f}, {0.95f, 2.0f}}) {
    look.Axis("rightx", stick);
    EXPECT_VEC(look.action.ReadValue(), value, 0);
  }
  look.action.OverrideProcessors("Pad", "InvertVector2(invertX=true,invertY=false),ScaleVector2(x=10,y=1)");
  look.action.OverrideProcessors("Nobody", "");
  EXPECT_THROW(look.action.OverrideProcessors("Pad", "ScaleVector2(x=1,5)"), std::invalid_argument);
  EXPECT_VEC(look.action.ReadValue(), -9.5f, 0);
  look.action.OverrideProcessors("Pad", "StickDeadzone(min=0.96,max=1)");
  EXPECT_EQ(look.After(), "c");
  look.action.OverrideProcessors("Pad", "");
  EXPECT_EQ(look.After(), "sp") << "the stick has not moved";
}

TEST(InputAction, AStickThatIsHeldStillTurnsOnAfterAFrameWithoutLength) {
  Action look("2DVector(mode=2) <Gamepad>/rightStick/* PerFrame", "value");
  look.Axis("rightx", 1);
  FrameLoop::Step(0);
  EXPECT_VEC(look.action.ReadValue(), 0, 0);
  look.After();
  EXPECT_VEC(look.action.ReadValue(), 0.6f, 0);
}

TEST(InputAction, TheMouseAddsUpForOneFrameAndAFingerIsNoMouse) {
  Action look("<Mouse>/delta", "value"), fire("<Mouse>/leftButton");
  Devices::SimulateMouse({10, 0});
  Devices::SimulateMouse({30, 5});
  look.After();
  EXPECT_VEC(look.action.ReadValue(), 30, 5);
  Devices::SimulateTouch(0, TouchPhase::Began, {100, 100});
  Devices::SimulateTouch(0, TouchPhase::Moved, {200, 100});
  EXPECT_EQ(fire.After(), "");
  EXPECT_VEC(look.action.ReadValue(), 0, 0);
}

TEST(InputAction, AFineWheelPressesOnceANotch) {
  Action next("<Mouse>/scroll/down");
  for (const int parts : {8, 12}) {
    std::string phases;
    for (int i = 0; i < 2 * parts; ++i) {
      Devices::SimulateWheel({0, -1.0f / static_cast<float>(parts)});
      phases += next.After();
    }
    EXPECT_EQ(phases + next.After(), "spcspc") << parts;
  }
}

TEST(InputAction, TheBackKeyAsksNobodyToQuitWhileAnActionHasIt) {
  int cancels = 0;
  Pointer::OnCancel.Add({kNoOwner, [&] { ++cancels; }});
  Action menu("<Keyboard>/escape");
  EXPECT_EQ(menu.Key("escape", true), "sp");
  EXPECT_EQ(cancels, 0);
  menu.map.Disable();
  menu.Key("escape", false);
  menu.Key("escape", true);
  EXPECT_EQ(cancels, 1);
}

TEST(InputActionAsset, AMistakeIsRefusedWithItsLine) {
  for (const char* line :
       {"button A <Keyboard>/nokey", "button A <Keyboard>/a Tip", "button A <Keyboard>/a Hold(for=2)",
        "value A 1DAxis <Keyboard>/a", "button A <Keyboard>/a,, <Keyboard>/b", "map M A", "key A"}) {
    try {
      const InputActionAsset asset(std::string("button B <Unknown>/any\n") + line, "Test");
      ADD_FAILURE() << line;
    } catch (const ScriptError& error) {
      EXPECT_TRUE(std::string_view(error.what()).starts_with("Input/Test, line 2: ")) << error.what();
    }
  }
}
