/*
 * Checks three weapon components: one that passes on events from animation clips, one that looks
 * up places by name and one that outlines a part. The event handler is called by method name, as a
 * clip would do it. The outline test compares material pointers, because a deselected part has to
 * get back the very material it had.
 */
#include <gtest/gtest.h>

#include "engine/scene/FindBelow.h"
#include "engine/scene/Template.h"
#include "game/toolbox/weapons/WeaponAnimatorEventHandler.h"
#include "game/toolbox/weapons/WeaponConfigData.h"
#include "game/toolbox/weapons/WeaponOutlineView.h"
#include "tests/game/Support.h"

using namespace engine;

TEST(WeaponAnimatorEventHandler, HandsOnWhatClipsTell) {
  WeaponAnimatorEventHandler& handler = SceneObject::Create("Rifle").AddComponent<WeaponAnimatorEventHandler>();
  std::vector<std::string> told;
  handler.OnEffectEvent.Add(&handler, [&](const std::string& name) { told.push_back(name); });
  handler.OnStateChangedEvent.Add(&handler, [&](bool isUp) { told.push_back(isUp ? "up" : "down"); });
  // Calls through the class's reflection data, so the methods have to stay registered under these
  // names. The argument is passed by address and read as a string.
  const auto call = [&](const char* method, const std::string& text) {
    const ClassInfo& type = handler.Class();
    type.FindMethod(method)->Call(type.Instance(handler), &text);
  };
  LoggedLines log;
  call("AnimationFrameEventHandler", "Muzzle");
  // Spaces around the word are accepted. "1" isn't a truth value here: it raises no event and logs
  // the single error expected below.
  call("GlobalEvent", " True");
  call("GlobalEvent", "False");
  call("GlobalEvent", "1");
  EXPECT_EQ(told, (std::vector<std::string>{"Muzzle", "up", "down"}));
  EXPECT_EQ(log.Take(LogLevel::Error).size(), 1u);
}

TEST(WeaponConfigData, FindsPlacesByName) {
  SceneObject &muzzle = SceneObject::Create("Muzzle"), &twin = SceneObject::Create("Muzzle");
  muzzle.SetPosition({0, 0, 1});
  muzzle.SetEulerAngles({0, 90, 0});
  // Of two objects with the same name the first in the list wins; the twin at the origin would
  // give a zero position. An unknown name gives zero as well.
  const WeaponConfigData config(std::array{&muzzle, &twin});
  EXPECT_EQ(config.GetPosition("Muzzle"), (Vec3{0, 0, 1}));
  EXPECT_EQ(config.GetOrientation("Muzzle"), muzzle.Rotation());
  EXPECT_EQ(config.GetPosition("Grip"), Vec3());
}

TEST(WeaponOutlineView, OneMeshStandsOutAtATime) {
  SceneObject& rifle = *Templates::Instantiate("Models/Weapons/MG_Badger");
  const auto materialOf = [&](const char* name) {
    return FindBelow(rifle, name)->GetComponent<MeshRenderer>()->SharedMaterial();
  };
  // The shared materials are noted before any outline is drawn, as the reference for what must
  // come back.
  const Material *const magazine = materialOf("magazine"), *const bolt = materialOf("bolt");
  auto& outline = rifle.AddComponent<WeaponOutlineView>();
  outline.Setup("MG_Badger");
  outline.OutlineSelectedPart("magazine");
  // Selecting another part first gives the magazine its old material back, so just one part is
  // outlined.
  outline.OutlineSelectedPart("bolt");
  EXPECT_EQ(materialOf("magazine"), magazine);
  EXPECT_EQ(materialOf("bolt")->GetFloat("_Outline"), 0.025f);
  outline.DeselectOutlinedPart();
  EXPECT_EQ(materialOf("bolt"), bolt);
}
