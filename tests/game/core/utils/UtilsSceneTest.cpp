/*
 * Checks the helpers that switch, search, name, delete and group scene objects, and the helper
 * that matches a list of records with existing views. Most hierarchy tests build a fresh Figure
 * and compare the objects found by address, so the order of the results counts too. For the list,
 * Row counts its refills and Window notes the records that found no view, which lets one short
 * string describe the state of the rows.
 */
#include <gtest/gtest.h>

#include "engine/render/Camera.h"
#include "engine/render/LodGroup.h"
#include "engine/scene/Scenes.h"
#include "game/core/utils/Utils.h"
#include "game/core/utils/UtilsRender.h"
#include "game/toolbox/screens/GUIHelper.h"

using namespace engine;

namespace {

// Root > (Body > (Hand_L, Hand_R > Ring), Hand box)
struct Figure {
  // Members are initialised in the order of their declaration, so a parent has to stand before its
  // children. They are plain references: after a test has destroyed an object, its member must not
  // be used any more.
  SceneObject& root = SceneObject::Create("Root");
  SceneObject& body = SceneObject::Create("Body", &root);
  SceneObject& left = SceneObject::Create("Hand_L", &body);
  SceneObject& right = SceneObject::Create("Hand_R", &body);
  SceneObject& ring = SceneObject::Create("Ring", &right);
  SceneObject& box = SceneObject::Create("Hand box", &root);
};

struct Row : Component, GUIHelper::IGUIListItem {
  int id = 0, refills = 0;
  int RequestID() const override { return id; }
  void Refill() override { ++refills; }
  void Clean() override { refills = 0; }
};

// Adding only notes the record and creates no row, so the list of views keeps its length between
// two updates.
struct Window : GUIHelper::IScrollListController<Row, std::string> {
  std::vector<std::string> added;
  bool CompareItems(const Row& view, const std::string& record) const override {
    return std::to_string(view.id) == record;
  }
  void AddSingleViewItem(const std::string& record) override { added.push_back(record); }
};

}  // namespace

TEST(UtilsScene, ChangesOnlyWhatDiffers) {
  Ref<SceneObject> object = &SceneObject::Create("Lamp");
  EXPECT_FALSE(Utils::ChangeSceneObjectActiveState(object, true));
  EXPECT_TRUE(Utils::ChangeSceneObjectActiveState(object, false));
  EXPECT_FALSE(object->IsActiveSelf());
  Ref<Row> row = &object->AddComponent<Row>();
  EXPECT_TRUE(Utils::ChangeComponentEnableState(row, false));
  EXPECT_TRUE(Utils::IsComponentAlive(row));
  // The component goes with its object, and both Refs must notice it: the helpers then answer
  // false instead of touching what is gone.
  SceneObject::DestroyNow(object.Get());
  EXPECT_FALSE(Utils::IsComponentAlive(row));
  EXPECT_FALSE(Utils::ChangeSceneObjectActiveState(object, true));
  EXPECT_FALSE(Utils::ChangeComponentEnableState(row, true));
}

TEST(UtilsScene, FindsObjectsParentsFirst) {
  Figure figure;
  // The search goes depth first. Hand box also matches and lies nearer to the root, but the whole
  // of Body comes before it.
  EXPECT_EQ(Utils::FindTransformRecursively(figure.root, "Hand"), &figure.left);
  EXPECT_EQ(Utils::FindTransformRecursively(figure.root, "Foot"), nullptr);
  std::vector<SceneObject*> hands;
  // Body satisfies the condition as well but is missing from the result, because the object where
  // the search starts is not collected.
  Utils::FindTransformChilds(
      figure.body, [](const std::string& name) { return name != "Hand_L"; }, hands);
  EXPECT_EQ(hands, (std::vector<SceneObject*>{&figure.right, &figure.ring}));
  EXPECT_EQ(Utils::MoveUpWhile(figure.ring, "Body"), &figure.body);
  EXPECT_EQ(Utils::MoveUpWhile(figure.ring, "Head"), nullptr);
  EXPECT_TRUE(Utils::isTransformContainChildWithName(figure.root, "Body"));
  EXPECT_FALSE(Utils::isTransformContainChildWithName(figure.root, "Ring"));
  std::vector<std::string> invalid;
  Utils::getInvalidNames(figure.root, invalid);
  EXPECT_EQ(invalid, std::vector<std::string>{"Hand box"});
}

TEST(UtilsScene, NamesTheWayToAnObject) {
  Figure figure;
  EXPECT_EQ(Utils::GetFullPath(&figure.ring), "Root/Body/Hand_R/Ring");
  EXPECT_EQ(Utils::GetFullPath(nullptr), "");
  EXPECT_EQ(Utils::GetTransformPath(figure.left, "Finger"), "Root/Body/Hand_L/Finger");
  // The climb ends at the first name that fails the condition, and that name is left out of the
  // path.
  EXPECT_EQ(Utils::BuildTransformPath(figure.ring, "", [](const std::string& name) { return name != "Body"; }),
            "Hand_R/Ring/");
  EXPECT_EQ(Utils::GetPathToParent(figure.ring, figure.body, true), "Body/Hand_R/Ring/");
  EXPECT_EQ(Utils::GetPathToParent(figure.ring, figure.body, false), "Hand_R/Ring/");
}

TEST(UtilsScene, TreatsWholeHierarchies) {
  Figure figure;
  Utils::SetLayerRecursively(figure.body, 9);
  EXPECT_EQ(figure.ring.Layer(), 9);
  EXPECT_EQ(figure.root.Layer(), 0);
  // Ring does not contain "Hand" in its name and disappears only because its parent does. A Ref is
  // needed to see this, since the reference in Figure cannot become empty.
  const Ref<SceneObject> ring = &figure.ring;
  Utils::DeleteChildsWithNameContainRecursive(figure.root, "Hand");
  EXPECT_FALSE(ring);
  EXPECT_EQ(figure.root.ChildCount(), 1);
  EXPECT_EQ(figure.body.ChildCount(), 0);
}

TEST(UtilsScene, ReadsLevelsOfDetailFromNames) {
  EXPECT_EQ(Utils::IdentifyLODName("Tree2_LOD13b"), "LOD13b");
  // Only digits that follow LOD count: 13b gives 13, and the 2 of Tree2 is not taken for a level.
  const std::pair<const char*, int> cases[] = {{"Tree2_LOD13b", 13}, {"Tree2_lod", -1}, {"Tree2", -1}, {"", -1}};
  for (const auto& [name, index] : cases) EXPECT_EQ(Utils::ParseNameIntoLODIndex(name), index) << name;
}

TEST(UtilsScene, SortsWhatIsDrawnByItsLevelOfDetail) {
  Figure figure;
  figure.left.SetName("Hand_LOD1");
  figure.ring.SetName("Ring_LOD0");
  Visual& hand = figure.left.AddComponent<MeshRenderer>();
  Visual& ring = figure.ring.AddComponent<MeshRenderer>();
  // Body has no level in its name, so this renderer must not turn up in the mapping.
  figure.body.AddComponent<MeshRenderer>();
  using Visuals = std::vector<Visual*>;
  EXPECT_EQ(Utils::GetLODsMapping(figure.root), (std::map<int, Visuals>{{0, {&ring}}, {1, {&hand}}}));
  const LodGroup* const group = Utils::CreateLODGroup(figure.root, std::array{0.5f, 0.1f});
  ASSERT_EQ(group->levels.size(), 2u);
  EXPECT_EQ(group->levels[1].visuals, std::vector{Ref(&hand)});
  EXPECT_EQ(group->levels[1].height, 0.1f);
  figure.left.SetActive(false);
  EXPECT_EQ(Utils::FindRenderers(figure.root, "Hand"), Visuals{&hand});
}

TEST(UtilsScene, MeasuresWhatACameraSees) {
  Camera& camera = SceneObject::Create("Camera").AddComponent<Camera>();
  camera.fieldOfView = 90;
  camera.SetAspect(2);
  // The height is 2 * 3 * tan(45°) = 6, and the aspect of 2 makes the width 12.
  const Vec2 size = Utils::ScreenSizeInWorld(camera, 3);
  EXPECT_NEAR(size.x, 12, 1e-4f);
  EXPECT_NEAR(size.y, 6, 1e-4f);
}

TEST(GUIHelper, RefillsHidesAndAddsViews) {
  std::vector<Ref<Row>> rows;
  for (const int id : {1, 2, 2}) {
    Row& row = SceneObject::Create("Row").AddComponent<Row>();
    row.id = id;
    rows.push_back(&row);
  }
  const auto state = [&] {
    std::string text;
    for (const auto& row : rows) text += !row->Owner().IsActiveSelf() ? '-' : row->refills > 0 ? '+' : ' ';
    return text;
  };
  Window window;
  GUIHelper::UpdateGUIList<Row, std::string>(std::vector<std::string>{"3", "2", "1"}, rows, window);
  EXPECT_EQ(state(), "++-");  // the third row is hidden, because it has the same id as the second
  EXPECT_EQ(window.added, std::vector<std::string>{"3"});
  // In a map the key is compared with RequestID. CompareItems could not match here, because the
  // row's "2" differs from "two". The row with id 1 is hidden now, as its record is gone.
  GUIHelper::UpdateGUIList<Row, std::string>(std::map<int, std::string>{{2, "two"}, {4, "four"}}, rows, window);
  EXPECT_EQ(state(), "-+-");
  EXPECT_EQ(window.added, (std::vector<std::string>{"3", "four"}));
}
