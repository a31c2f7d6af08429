#include "engine/scene/SceneObject.h"

#include <gtest/gtest.h>

#include <random>

#include "engine/scene/FrameLoop.h"
#include "engine/scene/Scenes.h"
#include "tests/ExpectNear.h"

using namespace engine;

namespace {

struct Target {
  virtual ~Target() = default;
  virtual int Health() const = 0;
};

struct Row;

struct Panel : Component {
  int level = 1;
  int notDescribed = 1;
  std::string title;
  Ref<Row> first;
  std::vector<Ref<SceneObject>> objects;
  std::map<std::string, Ref<Target>> targets;
  Ref<Panel> outside;
  static void Describe(ClassBuilder<Panel>& is);
};

struct Row : Component, Target {
  int health = 100;
  int Health() const override { return health; }
  static void Describe(ClassBuilder<Row>& is);
};

// Has no description of its own, so that of its base class is used.
struct SpecialRow : Row {};

std::vector<std::string> NamesOf(const SceneObject& parent) {
  std::vector<std::string> names;
  for (const SceneObject& child : parent.Children()) names.push_back(child.Name());
  return names;
}
using Names = std::vector<std::string>;

}  // namespace

ENGINE_DESCRIBE(Panel) {
  is.Fields<&Panel::level, &Panel::title, &Panel::first, &Panel::objects, &Panel::targets, &Panel::outside>();
}
ENGINE_DESCRIBE(Row) {
  is.Fields<&Row::health>();
}

TEST(SceneObject, FindsComponentsByClassBaseAndInterfaceInHierarchyOrder) {
  SceneObject& root = SceneObject::Create("Root");
  SceneObject& body = SceneObject::Create("Body", &root);
  SceneObject& hand = SceneObject::Create("Hand", &body);
  SceneObject& head = SceneObject::Create("Head", &root);
  Row& headRow = head.AddComponent<Row>();
  SpecialRow& handRow = hand.AddComponent<SpecialRow>();
  Panel& panel = root.AddComponent<Panel>();

  EXPECT_EQ(root.Find("Body/Hand"), &hand);
  EXPECT_EQ(root.Find("Hand"), nullptr);
  EXPECT_EQ(root.GetComponentsInChildren<Target>(), (std::vector<Target*>{&handRow, &headRow}));
  EXPECT_EQ(root.GetComponentsInChildren<Component>().size(), 3u);
  EXPECT_EQ(root.GetComponentInChildren<Row>(), &handRow);
  EXPECT_EQ(hand.GetComponentInParent<Panel>(), &panel);
  EXPECT_EQ(headRow.GetComponent<SpecialRow>(), nullptr);
  body.SetActive(false);
  EXPECT_EQ(root.GetComponentInChildren<Row>(), &headRow);
  EXPECT_EQ(root.GetComponentInChildren<Row>(true), &handRow);
}

TEST(SceneObject, KeepsTheOrderOfSiblings) {
  SceneObject& parent = SceneObject::Create("Parent");
  for (const char* name : {"a", "b", "c", "d"}) SceneObject::Create(name, &parent);
  parent.Child(2).SetAsFirstSibling();
  EXPECT_EQ(NamesOf(parent), (Names{"c", "a", "b", "d"}));
  parent.Child(1).SetSiblingIndex(2);
  EXPECT_EQ(NamesOf(parent), (Names{"c", "b", "a", "d"}));
  parent.Child(0).SetAsLastSibling();
  EXPECT_EQ(NamesOf(parent), (Names{"b", "a", "d", "c"}));
  EXPECT_EQ(parent.Child(3).SiblingIndex(), 3);
  // An object cannot become its own descendant.
  parent.SetParent(&parent.Child(0));
  EXPECT_EQ(parent.Parent(), nullptr);
}

TEST(SceneObject, ClonesWithReferencesInsideMapped) {
  SceneObject& source = SceneObject::Create("Source");
  SceneObject& child = SceneObject::Create("Row", &source);
  child.SetLocalPosition({1, 2, 3});
  child.SetActive(false);
  Panel& panel = source.AddComponent<Panel>();
  SpecialRow& row = child.AddComponent<SpecialRow>();
  Panel& outside = SceneObject::Create("Other").AddComponent<Panel>();
  row.health = 50;
  panel.notDescribed = 2;
  panel.level = 7;
  panel.title = "Shop";
  panel.first = &row;
  panel.objects = {&child, nullptr, &outside.Owner()};
  panel.targets["row"] = &row;
  panel.outside = &outside;

  Panel& copy = SceneObject::Clone(panel, &outside.Owner());
  SceneObject& copiedChild = copy.Owner().Child(0);
  EXPECT_EQ(copy.Owner().Name(), "Source(Clone)");
  EXPECT_EQ(copiedChild.Name(), "Row");
  EXPECT_FALSE(copiedChild.IsActiveSelf());
  EXPECT_EQ(copiedChild.LocalPosition(), (Vec3{1, 2, 3}));
  EXPECT_EQ(copy.notDescribed, 1);
  EXPECT_EQ(copy.level, 7);
  EXPECT_EQ(copy.title, "Shop");
  EXPECT_EQ(copy.first.Get(), copiedChild.GetComponent<SpecialRow>());
  EXPECT_EQ(copy.first->health, 50);
  EXPECT_EQ(copy.objects, (std::vector<Ref<SceneObject>>{&copiedChild, nullptr, &outside.Owner()}));
  EXPECT_EQ(copy.targets["row"].Get(), copy.first.Get());
  EXPECT_EQ(copy.outside.Get(), &outside);
}

TEST(SceneObject, PlacesItselfBelowTurnedAndMirroredParents) {
  SceneObject& parent = SceneObject::Create("Parent");
  parent.SetPosition({1, 0, 0});
  parent.SetEulerAngles({0, 90, 0});
  parent.SetLocalScale({2, 2, 2});
  SceneObject& child = SceneObject::Create("Child", &parent);
  child.SetLocalPosition({0, 0, 3});
  ExpectNear(child.Position(), {7, 0, 0});
  ExpectNear(child.Forward(), {1, 0, 0});
  ExpectNear(child.TransformVector({0, 1, 0}), {0, 2, 0});
  ExpectNear(child.InverseTransformPoint({7, 1, 0}), {0, 0.5f, 0});

  child.SetParent(nullptr);
  ExpectNear(child.Position(), {7, 0, 0});
  ExpectNear(child.LocalScale(), {2, 2, 2});
  child.SetParent(&parent, false);
  ExpectNear(child.Position(), {1, 0, -14});

  // With a mirrored parent, a rotation to the right becomes one to the left.
  parent.SetLocalScale({-1, 1, 1});
  parent.SetEulerAngles({});
  child.SetLocalEulerAngles({0, 90, 0});
  ExpectNear(child.Forward(), {-1, 0, 0});
  ExpectNear(child.TransformVector({0, 0, 1}).Normalized(), child.Forward());
  child.SetEulerAngles({10, 20, 30});
  ExpectNear(child.EulerAngles(), {10, 20, 30});
  child.LookAt({100, 0, 0});
  ExpectNear(child.Forward(), (Vec3{100, 0, 0} - child.Position()).Normalized());
}

TEST(SceneObject, KnowsThatItsPlaceHasChanged) {
  SceneObject& parent = SceneObject::Create("Parent");
  SceneObject& child = SceneObject::Create("Child", &parent);
  for (int i = 1; i <= 3; ++i) {
    child.ClearHasChanged();
    EXPECT_FALSE(child.HasChanged());
    parent.SetPosition({0, static_cast<float>(i), 0});
    EXPECT_TRUE(child.HasChanged());
  }
  child.ClearHasChanged();
  child.SetParent(nullptr);
  EXPECT_TRUE(child.HasChanged());
}

// Objects cache their transforms until something above them moves, even if parents are changed in between.
TEST(SceneObject, IsAlwaysWhereItsParentsPutIt) {
  const auto expected = [](const SceneObject* object) {
    Vec3 place;
    for (; object; object = object->Parent()) place += object->LocalPosition();
    return place;
  };
  std::mt19937 random(5);
  std::vector<Ref<SceneObject>> all;
  const auto any = [&]() -> SceneObject& { return *all[random() % all.size()]; };
  for (int i = 0; i < 60; ++i) all.emplace_back(&SceneObject::Create("Part", i < 2 ? nullptr : &any()));
  for (int step = 0; step < 20'000; ++step) {
    SceneObject& object = any();
    const auto number = static_cast<int>(random() % 100);
    if (number < 50) {
      ASSERT_EQ(object.Position(), expected(&object)) << step;
    } else if (number < 90) {
      object.SetLocalPosition({static_cast<float>(random() % 8), static_cast<float>(random() % 8), 0});
    } else if (number < 95) {
      object.SetSiblingIndex(static_cast<int>(random() % 10));
    } else if (SceneObject& parent = any(); number < 99 && !parent.IsChildOf(object)) {
      object.SetParent(&parent, false);
    } else if (object.ChildCount() == 0) {
      SceneObject::Destroy(&object);
      FrameLoop::Step(0.01f);
      std::erase(all, nullptr);
      all.emplace_back(&SceneObject::Create("Part", &any()));
    }
  }
}

TEST(SceneObject, DestroysAfterADelayInGameTime) {
  const Ref<SceneObject> object = &SceneObject::Create("Object");
  SceneObject::Destroy(object.Get(), 0.5f);
  FrameLoop::Run(0.45f);
  EXPECT_TRUE(object);
  FrameLoop::Run(0.05f);
  EXPECT_FALSE(object);
}
