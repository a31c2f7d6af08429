#include <gtest/gtest.h>

#include "engine/scene/FrameLoop.h"
#include "game/animation/rig/Follow2D.h"
#include "game/animation/rig/RaycastUtils.h"
#include "game/animation/rig/RegularDataLink.h"
#include "game/animation/states/Rotators.h"
#include "game/animation/weapon/WeaponAnimatorEventHandler.h"
#include "game/animation/weapon/WeaponConfigData.h"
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
ENGINE_DESCRIBE(Gauge) {
  is.Fields<&Gauge::shown, &Gauge::exact, &Gauge::text, &Gauge::watched, &Gauge::twin>();
}

}  // namespace

TEST(Rotator, TurnsByTheFrame) {
  SceneObject& object = SceneObject::Create("Fan");
  object.SetEulerAngles({10, 0, 20});
  object.AddComponent<Rotator>().speedVector = {0, 2, -5};
  for (int i = 0; i < 3; ++i) FrameLoop::Step();
  EXPECT_LT(Distance(object.EulerAngles(), {10, 6, 20}), 1e-3f) << object.EulerAngles().ToString();
}

TEST(Rotator, GoesAllTheWayRoundX) {
  SceneObject& wheel = SceneObject::Create("Wheel");
  wheel.AddComponent<Rotator>().speedVector = {10, 0, 0};
  for (int frame = 1; frame <= 36; ++frame) {
    FrameLoop::Step();
    ASSERT_LT(Distance(wheel.Forward(), Quat::Euler({frame * 10.0f, 0, 0}) * Vec3::Forward()), 1e-3f) << frame;
  }
}

TEST(Follow2D, FindsItsTargetAndKeepsItsHeight) {
  SceneObject& map = SceneObject::Create("Map");
  SceneObject& marker = SceneObject::Create("Marker", &map);
  marker.SetPosition({0, 7, 0});
  Follow2D& follow = marker.AddComponent<Follow2D>();
  follow.FindTarget = "Player";
  follow.Shift = {1, 1, 0};
  FrameLoop::Step();
  EXPECT_EQ(marker.Position(), (Vec3{0, 7, 0}));
  SceneObject& player = SceneObject::Create("Player", &SceneObject::Create("Team", &map));
  player.SetActive(false);
  player.SetPosition({3, 4, 5});
  for (int i = 0; i < 3; ++i) FrameLoop::Step();
  EXPECT_EQ(marker.Position(), (Vec3{4, 7, 5}));
}

TEST(WeaponAnimatorEventHandler, HandsOnWhatClipsTell) {
  WeaponAnimatorEventHandler& handler = SceneObject::Create("Rifle").AddComponent<WeaponAnimatorEventHandler>();
  std::vector<std::string> told;
  handler.OnEffectEvent.Add(&handler, [&](const std::string& name) { told.push_back(name); });
  handler.OnStateChangedEvent.Add(&handler, [&](bool isUp) { told.push_back(isUp ? "up" : "down"); });
  const auto call = [&](const char* method, const std::string& text) {
    const ClassInfo& type = handler.Class();
    type.FindMethod(method)->Call(type.Instance(handler), &text);
  };
  LoggedLines log;
  call("AnimationFrameEventHandler", "Muzzle");
  call("GlobalEvent", " True");
  call("GlobalEvent", "False");
  call("GlobalEvent", "1");
  EXPECT_EQ(told, (std::vector<std::string>{"Muzzle", "up", "down"}));
  EXPECT_EQ(log.Take(LogLevel::Error).size(), 1u);
}

TEST(RegularDataLink, CopiesValuesBothWays) {
  Gauge &a = SceneObject::Create("A").AddComponent<Gauge>(), &b = SceneObject::Create("B").AddComponent<Gauge>();
  const RegularDataLink number(&a, &b, "shown", "exact");
  number.TransferForward();
  EXPECT_EQ(b.exact, 3);
  b.exact = 4.7;
  number.TransferBackward();
  EXPECT_EQ(a.shown, 4);

  a.SetEnabled(false);
  RegularDataLink(&a, &b, "enabled", "enabled").TransferForward();
  EXPECT_FALSE(b.IsActiveAndEnabled());

  a.text = "full";
  RegularDataLink(&a, &b, "text", "text").TransferForward();
  EXPECT_EQ(b.text, "full");
  a.twin = &b;
  RegularDataLink(&a, &a, "twin", "watched").TransferForward();
  EXPECT_EQ(a.watched, &b);

  const RegularDataLink place(&a.Owner(), &b.Owner(), "localPosition", "localPosition");
  a.Owner().SetLocalPosition({1, 2, 3});
  EXPECT_EQ(b.Owner().Position(), Vec3());
  place.TransferForward();
  EXPECT_EQ(b.Owner().Position(), (Vec3{1, 2, 3}));
  SceneObject::DestroyNow(&b.Owner());
  place.TransferForward();
}

TEST(RegularDataLink, SaysWhyItCannotLink) {
  LoggedLines log;
  Gauge& a = SceneObject::Create("A").AddComponent<Gauge>();
  RegularDataLink(&a, nullptr, "shown", "shown").TransferForward();
  RegularDataLink(&a, &a, "shown", "colour").TransferForward();
  RegularDataLink(&a, &a, "shown", "text").TransferForward();
  EXPECT_EQ(log.Take(LogLevel::Error),
            (std::vector<std::string>{
                "RegularDataLink: Source or Target is null.",
                "[DataLink Error] Cant link! Gauge.shown and Gauge.colour.\nReason: there is no colour",
                "[DataLink Error] Cant link! Gauge.shown and Gauge.text.\nReason: their types differ"}));
}

TEST(WeaponConfigData, FindsPlacesByName) {
  SceneObject &muzzle = SceneObject::Create("Muzzle"), &twin = SceneObject::Create("Muzzle");
  muzzle.SetPosition({0, 0, 1});
  muzzle.SetEulerAngles({0, 90, 0});
  const WeaponConfigData config(std::array{&muzzle, &twin});
  EXPECT_EQ(config.GetPosition("Muzzle"), (Vec3{0, 0, 1}));
  EXPECT_EQ(config.GetOrientation("Muzzle"), muzzle.Rotation());
  EXPECT_EQ(config.GetPosition("Grip"), Vec3());
}

TEST(RaycastUtils, TellsWhetherAnyRayMeetsSomething) {
  SceneObject::Create("Wall").AddComponent<BoxCollider>();
  std::vector<Ray> rays(5, Ray{{0, 5, -3}, Vec3::Forward()});
  std::vector<RaycastHit> hits;
  EXPECT_FALSE(RaycastUtils::AsyncRaycast({}, hits, 100, -1));
  EXPECT_FALSE(RaycastUtils::AsyncRaycast(rays, hits, 100, -1));
  rays[2].origin.y = 0;
  EXPECT_TRUE(RaycastUtils::AsyncRaycast(rays, hits, 100, -1));
  ASSERT_EQ(hits.size(), 5u);
  EXPECT_FALSE(hits[1]);
  EXPECT_EQ(hits[2].Object()->Name(), "Wall");
}
