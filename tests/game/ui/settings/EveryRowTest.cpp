#include <cmath>

#include "engine/audio/Audio.h"
#include "engine/audio/AudioSource.h"
#include "engine/base/Time.h"
#include "engine/device/SystemActions.h"
#include "engine/render/Environment.h"
#include "engine/render/Renderer.h"
#include "engine/storage/Preferences.h"
#include "game/assets/audio/SoundManager.h"
#include "game/battle/contracts/IShotController.h"
#include "game/battle/world/BattleEffectsManager.h"
#include "game/core/config/OptionsManager.h"
#include "game/core/diagnostics/FPSDisplay.h"
#include "game/core/services/BadWordFilter.h"
#include "game/platform/VibrationController.h"
#include "game/ui/battle/widgets/layout/HUDLayoutDataManager.h"
#include "game/ui/battle/widgets/overlays/HUDKillCamOverlay.h"
#include "game/uikit/MainSceneGui.h"
#include "tests/game/battle/ClientBattleTest.h"
#include "tests/game/ui/battle/Display.h"
#include "tests/game/ui/settings/SettingsHand.h"

using namespace engine;

namespace {

// Each function measures the effect of an option in a battle. A yes is returned as 1, a no as 0.
class Senses : public ClientBattleTest {
 public:
  // --- Shooting
  float SightStaysUp() {
    Devices::SimulateMouseButton(MouseButton::Right, true);
    Run(0.1f);
    Devices::SimulateMouseButton(MouseButton::Right, false);
    Run(0.6f);
    return Me().ShotController()->Zoom();
  }
  float TriggerRaisesTheSight() {
    HoldTrigger(true);
    Run(0.4f);
    const bool isUp = Me().ShotController()->Zoom();
    HoldTrigger(false);
    return isUp;
  }
  float HarmOfALook() {
    LookAt(ChestOf(BodyOf(Enemy())));
    Run(1);
    return BodyOf(Enemy()).MaxHealth() - BodyOf(Enemy()).Health();
  }
  float DegreesThatAShotIsHelped() {
    LookAt(ChestOf(BodyOf(Enemy())) + Vec3::Forward() * 0.5f);
    return DegreesTurnedBy([] { FireOnce(); });
  }
  float EmptyGunIsPutAway() {
    Press("1");
    Run(5);
    const BattleWeapon& gun = MyWeapon();
    HoldTrigger(true);
    Await([&] { return gun.LoadedAmmo == 0; });
    HoldTrigger(false);
    Run(1.5f);
    return &MyWeapon() != &gun;
  }
  float DamageIsWritten() {
    int numbers = 0;
    const Object listener;
    BattleEffectsManager::OnShowDamageText.Add(&listener, [&](auto&&...) { ++numbers; });
    LookAt(ChestOf(BodyOf(Enemy())));
    FireOnce();
    return static_cast<float>(numbers);
  }
  float CameraFliesToTheKiller() {
    LetKill(Enemy(), Me());
    const bool flies = Await([] { return Screen().GetComponentInChildren<HUDKillCamOverlay>()->IsFlying(); }, 2);
    SpawnMe();
    return flies;
  }
  float CensorsSwearWords() { return BadWordFilter::Check("bitch", true) != "bitch"; }

  // --- Controls
  float MouseTurn() {
    return DegreesTurnedBy([] { Devices::SimulateMouse(Devices::MousePosition() + Vec2{100, 0}); });
  }
  float MouseLift() {
    const float before = Me().Camera()->Owner().Forward().y;
    Devices::SimulateMouse(Devices::MousePosition() + Vec2{0, 200});
    Run(0.5f);
    return Me().Camera()->Owner().Forward().y - before;
  }
  float StickTurn() {
    return DegreesTurnedBy([] { Lean("rightx", 0.4f); });
  }
  float StickWalk() {
    const Vec3 before = Me().WorldPosition();
    Lean("leftx", 0.4f);
    Run(0.5f);
    return Distance(Me().WorldPosition(), before);
  }
  float Rumbles() {
    struct Motors : Vibration {
      void Vibrate(int64_t, int) override { hasRun = true; }
      bool hasRun = false;
    };
    const Motors& motors = Vibration::Install(std::make_unique<Motors>());
    VibrationController::Instance().Vibrate(100, 100);
    return motors.hasRun;
  }
  float SwipeTurn() {
    return DegreesTurnedBy([] {
      Finger(TouchPhase::Began, {0.7f, 0.7f});
      Finger(TouchPhase::Moved, {0.75f, 0.7f});
      Finger(TouchPhase::Ended, {0.75f, 0.7f});
    });
  }
  float StickComesToTheThumb() {
    const Vec2 thumb = Finger(TouchPhase::Began, {0.35f, 0.5f});
    const bool isThere = Distance(SettingsHand::AreaOf(OnDisplay("Knob")).Center(), thumb) < 1;
    Finger(TouchPhase::Ended, {0.35f, 0.5f});
    return isThere;
  }
  float HasSecondFireButton() { return OnDisplay("ExtraFireBtn").IsActive(); }
  float HasJumpButton() { return OnDisplay("JumpBtn").IsActive(); }
  float HeightOfTheGunOnTheDisplay() {
    HUDLayoutDataManager::Instance().Store(
        R"([{"name": "WeaponItem", "position": {"x": "-400", "y": "300"}, "scale": {}}])", 1);
    return SettingsHand::AreaOf(OnDisplay("WeaponItem")).Center().y;
  }

  // --- Picture, sound and words
  float Quality() { return static_cast<float>(Renderer::Quality()); }
  float FrameRate() { return static_cast<float>(Time::TargetFrameRate()); }
  float FieldOfView() { return Me().Camera()->fieldOfView; }
  float HasFog() { return Scenes::FindComponent<Environment>()->hasFog; }
  float ShowsFrameRate() { return FPSDisplay::HasInstance() && FPSDisplay::Instance().Owner().IsActive(); }
  float MusicVolume() { return SoundManager::Instance().UIMusicSource()->volume; }
  float LoudnessOfAShot() {
    OptionsManager::SoundVolumeAmbient.Set(0);
    return LoudnessOf([] { FireOnce(); });
  }
  float LoudnessOfTheHarbor() {
    return LoudnessOf([] { Run(1); });
  }
  float SpeaksEnglish() {
    OnDisplay("KnifePrompt").SetActive(true);
    return display::Words(OnDisplay("KnifePrompt/Label")) == "Strike";
  }

 protected:
  // `place` is a fraction of the screen size. Returns the same position in pixels.
  static Vec2 Finger(TouchPhase phase, Vec2 place) {
    const Vec2 point{place.x * Renderer::Width(), place.y * Renderer::Height()};
    Devices::SimulateTouch(1, phase, point);
    Run(0.05f);
    return point;
  }

 private:
  static SceneObject& Screen() { return MainSceneGui::Instance()->HUDContainer(); }
  static SceneObject& OnDisplay(std::string_view path) { return display::Part(Screen(), path); }
  static void Lean(std::string_view axis, float way) {
    Devices::SimulateGamepadAxis(axis, way);
    Run(0.5f);
    Devices::SimulateGamepadAxis(axis, 0);
  }
  static float DegreesTurnedBy(void (*deed)()) {
    const float before = Me().Camera()->Owner().EulerAngles().y;
    deed();
    Run(0.5f);
    return DeltaAngle(before, Me().Camera()->Owner().EulerAngles().y);
  }
  // Returns the maximum amplitude of the sound while `deed` runs.
  static float LoudnessOf(void (*deed)()) {
    Run(2);
    Audio::TakeRecording();
    deed();
    int loudest = 0;
    for (const int sample : Audio::TakeRecording()) loudest = std::max(loudest, std::abs(sample));
    return static_cast<float>(loudest);
  }
};

struct OptionRow {
  enum Act { Click, PullLeft, PullRight };
  enum Way { Falls = -1, Rises = 1 };
  enum Needs { Nothing, Gamepad, TouchScreen, Ears, Admin };

  const char *tab, *name;
  const char* part;  // part of the row that receives the input; null: the whole row
  Act act;
  float (Senses::*sense)();
  Way way;
  const char* key;  // key in the preferences; null: the option is not stored
  Needs needs = Nothing;

  friend void PrintTo(const OptionRow& row, std::ostream* out) { *out << row.name; }
};

const std::vector<OptionRow>& OptionRows() {
  using enum OptionRow::Act;
  using enum OptionRow::Way;
  using enum OptionRow::Needs;
  using S = Senses;
  static const std::vector<OptionRow> rows = {
      {"MainTab", "ZoomMode", nullptr, Click, &S::SightStaysUp, Rises, "zoomMode"},
      {"MainTab", "AimShooting", nullptr, Click, &S::TriggerRaisesTheSight, Rises, "AimShooting"},
      {"MainTab", "AutoShot", nullptr, Click, &S::HarmOfALook, Rises, "uautosh"},
      {"MainTab", "AutoAim", nullptr, Click, &S::DegreesThatAShotIsHelped, Rises, "uautoaim"},
      {"MainTab", "WeaponSwitch", nullptr, Click, &S::EmptyGunIsPutAway, Rises, "autoSwitchWpn"},
      {"MainTab", "KillCamera", nullptr, Click, &S::CameraFliesToTheKiller, Falls, "killCamera"},
      {"MainTab", "Censorship", nullptr, Click, &S::CensorsSwearWords, Falls, "cpk"},
      {"ControlTab", "Mouse", "Slider", PullRight, &S::MouseTurn, Rises, "mouseSensity11"},
      {"ControlTab", "InvertX", nullptr, Click, &S::MouseTurn, Falls, "InvX"},
      {"ControlTab", "InvertY", nullptr, Click, &S::MouseLift, Falls, "InvY"},
      {"ControlTab", "Gamepad", "Slider", PullLeft, &S::StickTurn, Falls, "gamepadSensity2", Gamepad},
      {"ControlTab", "LeftDeadZone", "Slider", PullRight, &S::StickWalk, Falls, "GamepadLeftDz", Gamepad},
      {"ControlTab", "RightDeadZone", "Slider", PullRight, &S::StickTurn, Falls, "GamepadRightDz", Gamepad},
      {"ControlTab", "Vibration", nullptr, Click, &S::Rumbles, Falls, "vibrEffect", Gamepad},
      {"ControlTab", "Touch", "Slider", PullRight, &S::SwipeTurn, Rises, "cmsensity2", TouchScreen},
      {"ControlTab", "SecondFire", nullptr, Click, &S::HasSecondFireButton, Falls, "uExtraShBut", TouchScreen},
      {"ControlTab", "Floating", nullptr, Click, &S::StickComesToTheThumb, Rises, "useFloatingJoy", TouchScreen},
      {"ControlTab", "DoubleTap", nullptr, Click, &S::HasJumpButton, Falls, "doubleTapJump", TouchScreen},
      {"ControlTab", "Layout", "Layout1", Click, &S::HeightOfTheGunOnTheDisplay, Rises, "ControlLayoutIndex"},
      {"GraphicTab", "Quality", "Low", Click, &S::Quality, Falls, "qli"},
      {"GraphicTab", "Fps", "Fps30", Click, &S::FrameRate, Falls, "fpslimit"},
      {"GraphicTab", "Fov", "Slider", PullLeft, &S::FieldOfView, Falls, "camfov"},
      {"GraphicTab", "Fog", nullptr, Click, &S::HasFog, Falls, "fog"},
      {"GraphicTab", "FpsDisplay", nullptr, Click, &S::ShowsFrameRate, Rises, nullptr, Admin},
      {"GraphicTab", "DamageText", nullptr, Click, &S::DamageIsWritten, Rises, nullptr, Admin},
      {"AudioTab", "Music", "Slider", PullLeft, &S::MusicVolume, Falls, "smu"},
      {"AudioTab", "Effects", "Slider", PullLeft, &S::LoudnessOfAShot, Falls, "sme", Ears},
      {"AudioTab", "Ambient", "Slider", PullLeft, &S::LoudnessOfTheHarbor, Falls, "svae", Ears},
      {"AccountTab", "Language", "Content", Click, &S::SpeaksEnglish, Falls, nullptr},
  };
  return rows;
}

class EveryRow : public Senses, public testing::WithParamInterface<OptionRow> {
 protected:
  void BeginWith(OptionRow::Needs needs) {
    if (needs == OptionRow::Ears) ASSERT_TRUE(Audio::OpenRecorder());
    account = &SignIn();
    account->rights.a = needs == OptionRow::Admin;
    StartGame();
    EnterMenu();
    OptionsManager::QualityLevelIndex.Set(3);
    OptionsManager::EnableFog.Set(true);
    Begin();
    SpawnMe();
    Spawn(Enemy(), kAhead + Vec3::Forward() * 2);
    Devices::SimulateGamepad(needs == OptionRow::Gamepad);
    Devices::UseMouseAsFinger(needs == OptionRow::TouchScreen);
    Run(0.1f);
  }
  static void Change(const OptionRow& row) {
    PopupManagerV2::Instance().ShowPopup(PopupType::SettingsPopup);
    SettingsHand::Click(row.tab);
    const std::string part = row.part ? Format("{0}/{1}", row.name, row.part) : row.name;
    if (row.act == OptionRow::Click) {
      SettingsHand::Click(part);
    } else {
      SettingsHand::PullSlider(part, row.act == OptionRow::PullLeft ? -1 : 1);
    }
    Press("escape");
    Run(0.5f);
  }
  // The preference as an int and as a float.
  static std::pair<int, float> Stored(const char* key) {
    return key ? std::pair(Preferences::GetInt(key), Preferences::GetFloat(key)) : std::pair(0, 0.0f);
  }
};

}  // namespace

TEST_P(EveryRow, IsFeltInTheRunningFightAndStored) {
  const OptionRow& row = GetParam();
  BeginWith(row.needs);
  const float before = (this->*row.sense)();
  OptionsManager::Save();
  const auto stored = Stored(row.key);

  Change(row);
  ASSERT_EQ(SettingsHand::Top(), nullptr);
  const float after = (this->*row.sense)();
  EXPECT_GT((after - before) * static_cast<float>(row.way), std::max(0.2f * std::abs(before), 0.2f))
      << before << " became " << after;
  if (row.key) EXPECT_NE(Stored(row.key), stored);
  EXPECT_THAT(Errors(), testing::IsEmpty());
  if (row.needs == OptionRow::Ears) Audio::Close();
}

INSTANTIATE_TEST_SUITE_P(Settings, EveryRow, testing::ValuesIn(OptionRows()), testing::PrintToStringParamName());

TEST_F(Senses, ReachEveryRowOfTheSettings) {
  EnterMenu();
  PopupManagerV2::Instance().ShowPopup(PopupType::SettingsPopup);
  std::vector<std::string> untried;
  for (const Selectable* control : SettingsHand::Part("Pages").GetComponentsInChildren<Selectable>(true)) {
    const std::string& name = control->Owner().Name();
    const bool isRow = control->Owner().Parent()->Parent()->GetComponent<Mask>() != nullptr;
    if (isRow && std::ranges::count(OptionRows(), name, &OptionRow::name) == 0) untried.push_back(name);
  }
  // These options have no effect in a battle: BoosterSwitch changes the kit between battles, and the models have no
  // textures to load.
  EXPECT_THAT(untried, testing::ElementsAre("BoosterSwitch", "WeaponTextures", "PartTextures"));
}
