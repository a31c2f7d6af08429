/*
 * Drives an animator between two states and records which events the behaviour on one of them
 * reports. The controller is read from JSON, the handler's events go into a list, and each change
 * of state is compared with the events it caused.
 */
#include "game/animation/states/BaseStateHandler.h"

#include <gmock/gmock.h>

#include "engine/animation/Animator.h"
#include "engine/animation/AnimatorController.h"
#include "tests/engine/model/AssetFolder.h"

using namespace engine;
using testing::ElementsAre;
using enum StateEventType;

using BaseStateHandlerTest = AssetFolder;

TEST_F(BaseStateHandlerTest, TellsAStateThatBeginsAnewFromOneThatIsEnteredOrLeft) {
  Write("Door.json", R"({"layers": [{"states": [{"name": "Shut"},
    {"name": "Open", "behaviours": [{"class": "BaseStateHandler", "StateName": "Open"}]}]}]})");
  Animator& animator = SceneObject::Create("Door").AddComponent<Animator>();
  animator.SetController(Resources::Load<AnimatorController>("Door"));
  BaseStateHandler& handler = *animator.Behaviours<BaseStateHandler>().at(0);
  EXPECT_EQ(handler.StateName, "Open");
  std::vector<StateEventType> told;
  // Update events are dropped, as they would mix with the events of the change itself.
  handler.Subscribe({this, [&](StateEventType type) {
                       if (type != Update) told.push_back(type);
                     }});
  const auto goTo = [&](const char* state, float seconds) {
    animator.CrossFadeInFixedTime(state, seconds);
    animator.Update(1);
    // Hands over the events and empties the list, so that each check sees only its own change.
    return std::exchange(told, {});
  };
  for (const float seconds : {0.0f, 0.2f}) {
    EXPECT_THAT(goTo("Open", seconds), ElementsAre(NoSelfTransitionStart, EnterState));
    // Entering the state again ends the old run and begins a new one, without the two
    // NoSelfTransition events. The order is left open.
    EXPECT_THAT(goTo("Open", seconds), testing::UnorderedElementsAre(End, EnterState));
    EXPECT_THAT(goTo("Shut", seconds), ElementsAre(NoSelfTransitionExit, End));
  }
  // At half the layer weight, entering the state reports nothing.
  animator.SetLayerWeight(0, 0.5f);
  EXPECT_THAT(goTo("Open", 0), ElementsAre());
}
