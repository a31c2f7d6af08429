/*
 * Moves a fighter in and out of a trigger box and checks what OnEntered reports to a listener.
 */
#include "game/battle/world/BaseEnterTrigger.h"

#include <gtest/gtest.h>

#include "engine/physics/CapsuleMover.h"
#include "engine/scene/FrameLoop.h"
#include "engine/scene/Template.h"

using namespace engine;

TEST(BaseEnterTrigger, TellsOfEachFighterWhoWalksIn) {
  SceneObject::Clone(*Templates::Read(
      R"({ "BaseEnterTrigger": {}, "BoxCollider": { "size": [4, 4, 4], "isTrigger": true } })", "Base"));
  Object listener;
  std::vector<int> told;
  BaseEnterTrigger::OnEntered.Add(&listener, [&](int cheatType) { told.push_back(cheatType); });
  SceneObject& fighter = *Templates::Instantiate("Prefabs/Fighter/Fighter_calculator");
  // A box of size 4 reaches 2 from its centre, so 10 is outside.
  for (const float x : {0, 10, 1, 10, 1}) {
    fighter.SetPosition({x, 0, 0});
    // The trigger must see one position before the next replaces it.
    FrameLoop::Run(0.1f);
  }
  // The braces make a list of two elements, not three copies of 3.
  EXPECT_EQ(told, (std::vector{3, 3}));
}
