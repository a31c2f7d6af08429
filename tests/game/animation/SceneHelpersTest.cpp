/*
 * Tests two small scene components' helpers: one that turns an object in every frame, and one that
 * copies a named field from one object to another. The rotation tests step the frame loop and
 * compare angles or directions. The link tests use a component with fields of several types, and
 * read the log to see why a link fails.
 */
#include <gtest/gtest.h>

#include "engine/scene/FrameLoop.h"
#include "game/animation/rig/RegularDataLink.h"
#include "game/animation/states/Rotators.h"
#include "tests/game/Support.h"

using namespace engine;

namespace {

struct Gauge : Component {
  int shown = 3;
  double exact = 0;
  std::string text;
  Ref<Component> watched;
  Ref<Gauge> twin;
  static void Describe(ClassBuilder<Gauge>& is);
};
// RegularDataLink is given field names as text, and these are the names it can find on a Gauge.
ENGINE_DESCRIBE(Gauge) {
  is.Fields<&Gauge::shown, &Gauge::exact, &Gauge::text, &Gauge::watched, &Gauge::twin>();
}

}  // namespace

TEST(Rotator, TurnsOnlyTheAxesThatHaveASpeed) {
  SceneObject& object = SceneObject::Create("Fan");
  object.SetEulerAngles({10, 0, 20});
  object.AddComponent<Rotator>().speedVector = {0, 2, -5};
  for (int i = 0; i < 3; ++i) FrameLoop::Step();
  // Three steps of 2 degrees turn y to 6. The negative speed leaves z at 20.
  EXPECT_LT(Distance(object.EulerAngles(), {10, 6, 20}), 1e-3f) << object.EulerAngles().ToString();
}

TEST(Rotator, IsAsFastAtEveryFrameRate) {
  for (const int frameRate : {30, 144}) {
    SceneObject& fan = SceneObject::Create("Fan");
    fan.AddComponent<Rotator>().speedVector = {0, 2, 0};
    // Both rates run for half a second, in 15 or 72 frames. A speed of 2 means 2 degrees per
    // sixtieth of a second, so 30 sixtieths give 60 degrees.
    for (int frame = 0; frame < frameRate / 2; ++frame) FrameLoop::Step(1.0f / static_cast<float>(frameRate));
    EXPECT_NEAR(fan.EulerAngles().y, 60, 0.1f) << frameRate;
  }
}

TEST(Rotator, GoesAllTheWayRoundX) {
  SceneObject& wheel = SceneObject::Create("Wheel");
  wheel.AddComponent<Rotator>().speedVector = {10, 0, 0};
  for (int frame = 1; frame <= 36; ++frame) {
    FrameLoop::Step();
    // Compares directions instead of angles, because past 90 degrees about x the same rotation can
    // be written with other Euler angles.
    ASSERT_LT(Distance(wheel.Forward(), Quat::Euler({frame * 10.0f, 0, 0}) * Vec3::Forward()), 1e-3f) << frame;
  }
}

TEST(RegularDataLink, CopiesValuesBothWays) {
  Gauge &a = SceneObject::Create("A").AddComponent<Gauge>(), &b = SceneObject::Create("B").AddComponent<Gauge>();
  const RegularDataLink number(&a, &b, "shown", "exact");
  number.TransferForward();
  EXPECT_EQ(b.exact, 3);
  b.exact = 4.7;
  number.TransferBackward();
  // The double 4.7 is cut to the int 4, not rounded to 5.
  EXPECT_EQ(a.shown, 4);

  a.SetEnabled(false);
  RegularDataLink(&a, &b, "enabled", "enabled").TransferForward();
  EXPECT_FALSE(b.IsActiveAndEnabled());

  a.text = "full";
  RegularDataLink(&a, &b, "text", "text").TransferForward();
  EXPECT_EQ(b.text, "full");
  a.twin = &b;
  // A reference to a derived type may go into a field of its base type.
  RegularDataLink(&a, &a, "twin", "watched").TransferForward();
  EXPECT_EQ(a.watched, &b);

  const RegularDataLink place(&a.Owner(), &b.Owner(), "localPosition", "localPosition");
  a.Owner().SetLocalPosition({1, 2, 3});
  // Creating the link copies nothing. The value moves only when a transfer is called.
  EXPECT_EQ(b.Owner().Position(), Vec3());
  place.TransferForward();
  EXPECT_EQ(b.Owner().Position(), (Vec3{1, 2, 3}));
  SceneObject::DestroyNow(&b.Owner());
  // With its target destroyed, the transfer must simply return.
  place.TransferForward();
}

TEST(RegularDataLink, SaysWhyItCannotLink) {
  LoggedLines log;
  Gauge& a = SceneObject::Create("A").AddComponent<Gauge>();
  RegularDataLink(&a, nullptr, "shown", "shown").TransferForward();
  // The calls fail in three ways: no target, a field that does not exist, and an int linked to a
  // string.
  RegularDataLink(&a, &a, "shown", "colour").TransferForward();
  RegularDataLink(&a, &a, "shown", "text").TransferForward();
  EXPECT_EQ(log.Take(LogLevel::Error),
            (std::vector<std::string>{
                "RegularDataLink: Source or Target is null.",
                "[DataLink Error] Cant link! Gauge.shown and Gauge.colour.\nReason: there is no colour",
                "[DataLink Error] Cant link! Gauge.shown and Gauge.text.\nReason: their types differ"}));
}
