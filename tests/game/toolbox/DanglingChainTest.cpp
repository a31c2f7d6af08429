/*
 * Lets a chain of two joints swing under a hook until it rests. The joints start sideways at 0.5
 * and 0.75, so the links are 0.5 and 0.25 long and Lower should settle 0.75 below the hook.
 */
#include <gtest/gtest.h>

#include "engine/scene/FrameLoop.h"
#include "engine/scene/Template.h"

using namespace engine;

TEST(DanglingChain, ComesToHangBelowItsHookAndFollowsIt) {
  SceneObject& chain = SceneObject::Clone(*Templates::Read(R"({
      "SimulationCanvas": {"joints": ["Upper", "Lower"], "smoothRate": 0.02},
      "children": [{"name": "Hook"},
                   {"name": "Upper", "position": [0.5, 0, 0], "SimulationJoint": {"target": "Hook"}},
                   {"name": "Lower", "position": [0.75, 0, 0], "SimulationJoint": {"target": "Upper"}}]})",
                                                           "Chain"));
  for (const Vec3& hook : {Vec3(), Vec3{2, 1, 3}}) {
    chain.Find("Hook")->SetPosition(hook);
    FrameLoop::Run(2);
    EXPECT_LT(Distance(chain.Find("Lower")->Position(), hook - Vec3{0, 0.75f, 0}), 0.01f);
  }
  // Without its hook the chain must stay where it hung: the last hook was at height 1, so Lower
  // stays at 0.25.
  SceneObject::Destroy(chain.Find("Hook"));
  FrameLoop::Run(1);
  EXPECT_LT(Distance(chain.Find("Lower")->Position(), {2, 0.25f, 3}), 0.01f);
}
