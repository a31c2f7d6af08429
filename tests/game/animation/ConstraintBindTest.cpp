/*
 * Holds one scene object at an offset from another and checks where it ends up after each frame. A
 * bind stores the offset once and applies it in every FrameLoop step, as strongly as its weight
 * says. A group adds binds to several objects and passes its own weight on to them. The last test
 * covers the description of a target by its root's name and the path below it.
 */
#include "game/animation/rig/ConstraintBind.h"

#include <gtest/gtest.h>

#include "engine/scene/FrameLoop.h"

using namespace engine;

namespace {

void ExpectAt(const SceneObject& object, const Vec3& position, const Vec3& forward) {
  EXPECT_LT(Distance(object.Position(), position), 1e-4f) << object.Position().ToString();
  EXPECT_LT(Distance(object.Forward(), forward), 1e-4f) << object.Forward().ToString();
}

}  // namespace

TEST(ConstraintBind, FollowsAsItWasHeld) {
  SceneObject &hand = SceneObject::Create("Hand"), &rifle = SceneObject::Create("Rifle");
  hand.SetPosition({1, 0, 0});
  rifle.SetPosition({1, 0, 2});
  ConstraintBind& bind = rifle.AddComponent<ConstraintBind>();
  bind.SetBind(&hand);
  // Stores the offset (0, 0, 2). When the hand turns by 90 degrees about y, the offset points
  // along x, so the rifle goes to 1 + 2 = 3.
  bind.CalculateInitialOffset();
  bind.Weight = 1;
  hand.SetEulerAngles({0, 90, 0});
  FrameLoop::Step();
  ExpectAt(rifle, {3, 0, 0}, {1, 0, 0});
  // The offset scales with the hand: 1 + 2 * 2 = 5.
  hand.SetLocalScale({2, 2, 2});
  FrameLoop::Step();
  ExpectAt(rifle, {5, 0, 0}, {1, 0, 0});

  // With a weight of 0.5, the object covers half of the remaining distance in every frame.
  bind.SetInitialOffset(hand.Position(), hand.Rotation());
  // The bind now aims at the hand itself, at x = 1. The rifle therefore goes from 5 to 3 and then
  // to 2.
  bind.Weight = 0.5f;
  FrameLoop::Step();
  ExpectAt(rifle, {3, 0, 0}, {1, 0, 0});
  FrameLoop::Step();
  ExpectAt(rifle, {2, 0, 0}, {1, 0, 0});
  bind.Weight = 0;
  FrameLoop::Step();
  ExpectAt(rifle, {2, 0, 0}, {1, 0, 0});
  bind.Weight = 1;
  // A bind whose target is destroyed leaves its object where it is, even at full weight.
  SceneObject::DestroyNow(&hand);
  FrameLoop::Step();
  ExpectAt(rifle, {2, 0, 0}, {1, 0, 0});
}

TEST(ConstraintBind, PlacesGoWhereObjectsWould) {
  SceneObject &hand = SceneObject::Create("Hand"), &rifle = SceneObject::Create("Rifle");
  hand.SetPosition({1, 2, 3});
  hand.SetEulerAngles({10, 20, 30});
  rifle.SetPosition({4, 5, 6});
  const PositionAndRotationData offset{{0.5f, 0, 1}, Quat::Euler(0, 45, 0)};
  const TransformVersion place =
      ConstraintBind::ApplyConstraint(TransformVersion(rifle), TransformVersion(hand), offset, 0.3f);
  // The overload for scene objects must move the rifle to the same place that the overload for
  // plain values has just returned.
  ConstraintBind::ApplyConstraint(rifle, hand, offset, 0.3f);
  ExpectAt(rifle, place.position, place.rotation * Vec3::Forward());

  // CalculateInitialOffset must undo ApplyConstraint, so the offset that went in comes out again.
  const TransformVersion back =
      ConstraintBind::CalculateInitialOffset(ConstraintBind::ApplyConstraint(hand, offset), TransformVersion(hand));
  EXPECT_LT(Distance(back.position, offset.position), 1e-5f);
  EXPECT_LT(Angle(back.rotation, offset.rotation), 0.1f);
}

TEST(ConstrainGroup, SharesItsWeight) {
  SceneObject &palm = SceneObject::Create("Palm"), &back = SceneObject::Create("Back");
  SceneObject &rifle = SceneObject::Create("Rifle"), &knife = SceneObject::Create("Knife");
  ConstrainGroup& group = SceneObject::Create("Group").AddComponent<ConstrainGroup>();
  group.Weight = 1;
  group.AddConstraint(rifle, palm);
  group.AddConstraint(knife, palm);
  // The rifle is already in the group, so this gives its bind a new target. The knife keeps the
  // palm.
  group.AddConstraint(rifle, back);
  const ConstraintBind &rifleBind = *rifle.GetComponent<ConstraintBind>(),
                       &knifeBind = *knife.GetComponent<ConstraintBind>();
  EXPECT_EQ(group.Bind(), &back);
  EXPECT_EQ(knifeBind.Bind(), &palm);
  const auto weightsAt = [&](float weight) {
    group.Weight = weight;
    FrameLoop::Step();
    return std::pair(rifleBind.Weight, knifeBind.Weight);
  };
  EXPECT_EQ(weightsAt(1), std::pair(1.0f, 1.0f));
  // A group weight of 0 is not passed on, so the binds keep the weight of 1 from the step before.
  EXPECT_EQ(weightsAt(0), std::pair(1.0f, 1.0f));
  EXPECT_EQ(weightsAt(0.5f), std::pair(0.5f, 0.5f));
  group.RemoveConstraint(rifle);
  // A removed object keeps its last weight of 0.5 and no longer follows the group.
  EXPECT_EQ(weightsAt(0.2f), std::pair(0.5f, 0.2f));
  EXPECT_EQ(group.Bind(), &palm);
  SceneObject::DestroyNow(&knife);
  // With the knife destroyed and the rifle removed, no constraint is left to take the new target,
  // so Bind() returns null.
  group.SetBind(&back);
  EXPECT_EQ(group.Bind(), nullptr);
  EXPECT_EQ(group.GetBindInfo().TargetPath, "");
}

TEST(ConstraintTargetInfo, NamesTheWayFromTheRoot) {
  const auto pathOf = [](std::initializer_list<const char*> names) {
    SceneObject* object = nullptr;
    // Each new object becomes a child of the one before, so the last name is the deepest object.
    for (const char* name : names) object = &SceneObject::Create(name, object);
    const ConstraintTargetInfo info(*object);
    return info.TargetRootName + ": " + info.TargetPath;
  };
  EXPECT_EQ(pathOf({"Soldier", "Body", "Arm"}), "Soldier: Body/Arm");
  // The root's name also occurs inside "UpperBody", where it must stay. Only the leading root is
  // left out of the path.
  EXPECT_EQ(pathOf({"Body", "UpperBody", "Hand"}), "Body: UpperBody/Hand");
  // A root has nothing below it to name, so its path is its own name.
  EXPECT_EQ(pathOf({"Soldier"}), "Soldier: Soldier");
}
