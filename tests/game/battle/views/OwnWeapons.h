/*
 * Sets the stage for the weapon view tests and puts weapons into the player's hands. The member
 * initialisers create the cameras first; then the constructor body switches to the manual clock
 * and prepares settings and pools. Take loads a weapon below the container and returns it visible,
 * after which a test moves time on by stepping the frame loop, directly or through TimeUntil.
 * TearDown turns error lines still in the log into a failure.
 */
#pragma once

#include <gmock/gmock.h>

#include "engine/animation/Animator.h"
#include "engine/base/Time.h"
#include "engine/render/Camera.h"
#include "engine/scene/FrameLoop.h"
#include "engine/scene/Template.h"
#include "game/battle/config/Settings.h"
#include "game/battle/views/PersonModelLoader.h"
#include "game/battle/views/items/WeaponViewKinds.h"
#include "tests/game/Support.h"

struct KnownWeapon {
  const char* name;
  WeaponType type;
  bool IsBlade() const { return WeaponTypeHelper::IsCloseCombatWeapon(type); }
};
inline constexpr KnownWeapon kKnownWeapons[] = {{"MG_Badger", WeaponType::MACHINE_GUN},
                                                {"MG_Heron", WeaponType::MACHINE_GUN},
                                                {"MG_Bison", WeaponType::MACHINE_GUN},
                                                {"SMG_Wasp", WeaponType::SUB_MACHINE_GUN},
                                                {"SMG_Ferret", WeaponType::SUB_MACHINE_GUN},
                                                {"SG_Boar", WeaponType::SHOT_GUN},
                                                {"SG_Hailstorm", WeaponType::SHOT_GUN},
                                                {"SR_Osprey", WeaponType::SNIPER_RIFLE},
                                                {"SR_Lynx", WeaponType::SNIPER_RIFLE},
                                                {"GG_Mammoth", WeaponType::GATLING_GUN},
                                                {"FL_Salamander", WeaponType::FLAMER},
                                                {"GL_Toad", WeaponType::GRENADE_LAUNCHER},
                                                {"RocketLauncher", WeaponType::ROCKET_LAUNCHER},
                                                {"HG_Sparrow", WeaponType::HAND_GUN},
                                                {"HG_Rhino", WeaponType::HAND_GUN},
                                                {"OHCA_Fang", WeaponType::ONE_HANDED_COLD_ARMS},
                                                {"THCA_Timber", WeaponType::TWO_HANDED_COLD_ARMS}};
// The steps are 0.04 s, about 0.017 s and about 0.007 s. Tests that allow an error of two frames
// thus become stricter as the rate grows.
inline constexpr float kFrameRates[] = {25, 60, 144};

// The player's cameras, and first-person weapons from the templates that battles use. Any logged error fails the test.
struct OwnWeapons : testing::Test {
  OwnWeapons() {
    engine::Time::UseManualClock();
    Settings::Instance().Init();
    PoolWrapper::Instance().Init();
  }
  // A test that provokes an error on purpose has to take it out of the log before it ends.
  void TearDown() override { EXPECT_THAT(log.Take(engine::LogLevel::Error), testing::IsEmpty()); }

  // Creates a weapon that is in hand and idle. Its sounds and effects are loaded.
  WeaponViewController& Take(std::string_view name) {
    const WeaponType type = std::ranges::find(kKnownWeapons, name, &KnownWeapon::name)->type;
    const LoadedWeaponInfo loaded = PersonModelLoader::LoadWeaponFirstLook(std::string(name), type, &container, 8);
    // The cast is to a reference, so a view of another kind throws here instead of giving a null
    // pointer.
    auto& view = dynamic_cast<WeaponViewController&>(*loaded.view);
    view.InitAudioSource(&ears);
    view.InitSkin();
    view.ShowWeaponImmidiate();
    engine::FrameLoop::Run(0.1f);
    return view;
  }
  // Destroys at once, so that a loop over weapons does not leave the previous model in the
  // container beside the next one.
  static void Drop(engine::Component& view) { engine::SceneObject::DestroyNow(&view.Owner()); }

  // During a blend on layer 0 the state being entered counts, so a blend from a reload to Idle is
  // Idle from its first frame.
  static bool Plays(const WeaponViewController& view, engine::AnimatorName state) {
    const engine::Animator& animator = *view.animator();
    return (animator.IsInTransition(0) ? animator.NextState(0) : animator.CurrentState(0)).IsName(state);
  }
  // Runs frames of `frame` seconds until `isOver` returns true. Returns the elapsed seconds.
  float TimeUntil(const std::function<bool()>& isOver) const {
    // One frame runs before the first question, so the result is at least `frame`. After 10 s it
    // gives up, and the large result fails the caller's comparison.
    float seconds = 0;
    do {
      engine::FrameLoop::Step(frame);
    } while ((seconds += frame) < 10 && !isOver());
    return seconds;
  }

  LoggedLines log;
  // Must stay declared before the three members below, which search in it: members are initialised
  // in order of declaration.
  engine::SceneObject& eyes = *engine::Templates::Instantiate("Battle/FirstLookView");
  engine::SceneObject& container = *engine::Templates::FindPart(eyes, "WeaponContainer");
  engine::Camera& weaponCamera = *engine::Templates::FindPart(eyes, "WeaponCamera")->GetComponent<engine::Camera>();
  engine::AudioSource& ears = *engine::Templates::FindPart(eyes, "MainCamera")->GetComponent<engine::AudioSource>();
  float frame = 1 / 60.0f;
};
