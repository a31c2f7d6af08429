/*
 * Drives the static OptionsManager with preferences kept in memory and simulated devices, and
 * checks the values read, the values saved and the change events. The fixture subscribes before a
 * test reads its first option, so changes caused by loading are recorded as well. Saved values and
 * the kind of device must be set up before that first read, since they decide what is loaded.
 */
#include "game/core/config/OptionsManager.h"

#include <gtest/gtest.h>

#include "engine/base/Format.h"
#include "engine/base/Time.h"
#include "engine/input/Devices.h"
#include "engine/scene/Scenes.h"
#include "engine/storage/Preferences.h"
#include "game/core/config/SoundOptionListener.h"

using namespace engine;

namespace {

class Options : public testing::Test {
 protected:
  Options() {
    // The tests start out as on a touch device; the desktop test switches this off again before it
    // reads an option.
    Devices::UseMouseAsFinger(true);
    Preferences::Open(":memory:");
    OptionsManager::OnOptionChanged.Add(&_listener, [this](OptionFieldType type, const OptionValue& oldValue) {
      // The old value is a variant; visiting it formats whichever type it holds, so a bool gives
      // "False" and an enum its name, as in "ZoomMode was Press".
      changes.push_back(std::visit([&](auto value) { return Format("{0} was {1}", type, value); }, oldValue));
    });
  }
  // Hands over the recorded changes and leaves the list empty, so each check sees only what came
  // after the one before.
  std::vector<std::string> TakeChanges() { return std::exchange(changes, {}); }

  std::vector<std::string> changes;

 private:
  Object _listener;
};

using Changes = std::vector<std::string>;

}  // namespace

TEST_F(Options, AFreshInstallHasTheDefaultsAndTellsNothing) {
  EXPECT_TRUE(OptionsManager::EnableAutoshot());
  EXPECT_EQ(OptionsManager::MouseSens(), 0.31f);
  EXPECT_EQ(TakeChanges(), Changes());
}

TEST_F(Options, WithoutATouchScreenTheyBeginAndGoBackAsADesktopWantsThem) {
  Devices::UseMouseAsFinger(false);
  Preferences::SetFloat("mouseSensity11", 0.2f);
  EXPECT_TRUE(OptionsManager::ManualShootingMode());
  EXPECT_FALSE(OptionsManager::EnableAutoshot() || OptionsManager::EnableAutoaim() || OptionsManager::AimShooting());
  EXPECT_EQ(OptionsManager::ZoomMode(), ZoomMode::Hold);
  EXPECT_EQ(OptionsManager::Fov(), 60);
  // The saved 0.2 wins over the desktop default. The reset below drops it for 0.05, not for the
  // 0.31 that a touch device gets.
  EXPECT_EQ(OptionsManager::MouseSens(), 0.2f);

  OptionsManager::EnableAutoshot.Set(true);
  OptionsManager::ResetGameSettings();
  EXPECT_TRUE(OptionsManager::ManualShootingMode());
  EXPECT_EQ(OptionsManager::MouseSens(), 0.05f);
}

TEST_F(Options, WhatWasSavedComesBackAsIfChosenNow) {
  Preferences::SetInt("uautosh", 2);  // only the value 1 means on
  Preferences::SetFloat("smu", 0.25f);
  Preferences::SetInt("zoomMode", 1);
  Preferences::SetString("smute", "True");
  EXPECT_EQ(OptionsManager::SoundVolumeMusic(), 0.25f);
  EXPECT_EQ(OptionsManager::ZoomMode(), ZoomMode::Hold);
  EXPECT_TRUE(OptionsManager::SoundIsMute());
  EXPECT_FALSE(OptionsManager::EnableAutoshot());
  // The events come in the order of loading, not in that of the reads above. The mute has no entry
  // here, although it was loaded as on.
  EXPECT_EQ(TakeChanges(), (Changes{"SoundVolumeMusic was 0.5", "AimShooting was False", "AutoShooting was True",
                                    "ZoomMode was Press"}));
}

TEST_F(Options, EachKindHasItsOwnIdeaOfAChange) {
  // Fog raises the event even though its old value was already false. The field of view and the
  // volume below stay silent when nothing has changed for them.
  OptionsManager::EnableFog.Set(false);
  EXPECT_EQ(TakeChanges(), Changes{"Fog was False"});
  OptionsManager::Fov.Set(50);
  // The volume is compared with a tolerance, so 0.5000001 still counts as the default 0.5. The
  // field of view is compared more strictly: 50.00001 counts as a change from 50.
  OptionsManager::SoundVolumeMusic.Set(0.5000001f);
  EXPECT_EQ(TakeChanges(), Changes());
  OptionsManager::Fov.Set(50.00001f);
  OptionsManager::SoundVolumeMusic.Set(0.6f);
  EXPECT_EQ(TakeChanges(), (Changes{"FovValue was 50", "SoundVolumeMusic was 0.5"}));
}

TEST_F(Options, ARoomMayForbidWhatThePlayerChose) {
  Configuration::CanUserChangeAutoShot = false;
  // The ban affects only what is read. Save still writes the player's own choice, 1, and that
  // choice is back as soon as the room allows it.
  EXPECT_FALSE(OptionsManager::EnableAutoshot());
  OptionsManager::Save();
  EXPECT_EQ(Preferences::GetInt("uautosh", -1), 1);
  Configuration::CanUserChangeAutoShot = true;
  EXPECT_TRUE(OptionsManager::EnableAutoshot());
}

TEST_F(Options, TheServersDefaultIsForPlayersWhoNeverChose) {
  OptionsManager::SetDefaultWpnSwitch(false);
  EXPECT_FALSE(OptionsManager::AutoSwitchWeapon());
  // Saving turns the value in force into the player's choice, so the server's next default, true,
  // no longer has an effect.
  OptionsManager::Save();
  OptionsManager::SetDefaultWpnSwitch(true);
  EXPECT_FALSE(OptionsManager::AutoSwitchWeapon());
  // The mute is stored as a word, unlike autoshot, which is stored as a number.
  EXPECT_EQ(Preferences::GetString("smute"), "False");
}

TEST_F(Options, ResettingTheControlsLeavesThePictureAlone) {
  OptionsManager::Fov.Set(55);
  OptionsManager::MouseSens.Set(1);
  OptionsManager::EnableAutoshot.Set(false);
  // Drops the events of the three calls above, so that the count below sees only those of the
  // reset.
  TakeChanges();
  OptionsManager::ResetGameSettings();
  EXPECT_FALSE(OptionsManager::ManualShootingMode());
  EXPECT_EQ(std::ranges::count(changes, "MouseSens was 1"), 1);
  EXPECT_EQ(OptionsManager::MouseSens(), 0.31f);
  EXPECT_EQ(OptionsManager::Fov(), 55);
  OptionsManager::ResetMediaSettings();
  EXPECT_EQ(OptionsManager::Fov(), 50);
}

TEST_F(Options, ASoundFollowsTheVolumeOfItsKind) {
  OptionsManager::SoundVolumeEffect.Set(0.7f);
  SceneObject& object = SceneObject::Create("Radio");
  auto& source = object.AddComponent<AudioSource>();
  auto& listener = object.AddComponent<SoundOptionListener>();
  // The volume was set before the listener existed, so adding the component must apply it at once.
  // A new listener follows the effects until its Type is changed.
  EXPECT_EQ(source.volume, 0.7f) << "already in its first frame";
  listener.Type = SoundType::Music;
  listener.SetVolumePercent(0.5f);
  // The volume is the option times the percentage: 0.5 * 0.5 = 0.25, and 1 * 0.5 = 0.5 once the
  // music option is raised.
  EXPECT_EQ(source.volume, 0.25f);
  OptionsManager::SoundVolumeMusic.Set(1);
  EXPECT_EQ(source.volume, 0.5f);
  source.volume = 0.1f;  // other code has faded the source
  // The listener now follows music, so a change of the effects must not make it write the volume
  // and undo the fade.
  OptionsManager::SoundVolumeEffect.Set(0);
  EXPECT_EQ(source.volume, 0.1f);
}

TEST_F(Options, AGyroscopeIsUsedWhileThePlayerWantsIt) {
  Devices::SimulateGyroscope({0, 1, 0});
  FrameLoop::Step();
  EXPECT_TRUE(OptionsManager::DoesDeviceSupportGyro());
  OptionsManager::UseGyroForAimingAssistance.Set(true);
  EXPECT_EQ(Devices::TurnRate().y, 1);
  OptionsManager::UseGyroForAimingAssistance.Set(false);
  // The simulated device still turns at 1; the rate reads 0 because the option is off.
  EXPECT_EQ(Devices::TurnRate().y, 0);
}

TEST_F(Options, MutedSoundsEndInTheirTime) {
  Time::UseManualClock();
  auto& source = SceneObject::Create("Gun").AddComponent<AudioSource>();
  OptionsManager::SoundIsMute.Set(true);
  // 8000 samples at 8000 a second last one second, so 1.1 seconds on the manual clock run past the
  // end. The source gets a pointer, so the sound has to outlive its playing.
  Sound second(std::vector<int16_t>(8000), 8000);
  source.PlayOnce(&second);
  FrameLoop::Run(1.1f);
  EXPECT_FALSE(source.IsPlaying());
}
