/*
 * Tests the helpers that change, force and hide the levels of a model, and the component that
 * shows or hides a group of renderers. Both tests build small scenes by hand and read the result
 * from the renderers themselves.
 */
#include "game/battle/views/items/DrawingHelpers.h"

#include <gmock/gmock.h>

#include "engine/scene/FrameLoop.h"
#include "tests/game/Support.h"

using namespace engine;

TEST(DrawingHelpers, AModelIsChangedAndHiddenOnAllItsLevels) {
  SceneObject& root = SceneObject::Create("Model");
  auto& fine = SceneObject::Create("Fine").AddComponent<MeshRenderer>();
  auto& coarse = SceneObject::Create("Coarse").AddComponent<MeshRenderer>();
  auto& group = root.AddComponent<LodGroup>();
  group.levels = {{0.5f, {&fine}}, {0.1f, {&coarse}}};
  LODGroupHelper::ChangeMaterials(group, 0, [](Material& material) { material.SetFloat("_Alpha", 0.5f); });
  // Checked on the coarse level, because a change to the first level alone would show only from
  // nearby.
  EXPECT_EQ(coarse.OwnMaterial().GetFloat("_Alpha"), 0.5f);

  const LODGroupInfo info(root, &group);
  info.SetForceMode(true);
  EXPECT_EQ(group.CurrentLevel(), 0);
  // With a group, its renderers are switched off while the group itself stays active.
  info.GroupState(false);
  EXPECT_FALSE(fine.IsEnabled() || coarse.IsEnabled());
  EXPECT_TRUE(group.IsActiveAndEnabled());
  // Without a group only the root is known, so hiding it takes the group along.
  LODGroupInfo(root, nullptr).GroupState(false);
  EXPECT_FALSE(group.IsActiveAndEnabled());
}

TEST(DrawingHelpers, AVisibleGroupPassesOverWhatIsGone) {
  auto& visual = SceneObject::Create("Part").AddComponent<MeshRenderer>();
  auto& group = visual.Owner().AddComponent<RenderVisibleGroup>();
  // The empty reference comes first, so the group has to go on past it to reach the real renderer.
  group.renderers = {Ref<Visual>(), &visual};
  FrameLoop::Step();
  group.isVisible = false;
  // The flag is applied during a frame, so a step must come before the check.
  FrameLoop::Step();
  EXPECT_FALSE(visual.IsEnabled());
}
