#pragma once

#include "engine/base/Event.h"
#include "game/core/config/Configuration.h"
#include "game/core/config/Option.h"

// Side effects of changing some of the options.
struct OptionEffects {
  static void Mute(bool isMute);
  static void MasterVolume(float volume);
  static void QualityLevel(int level);
  static void Autoshot(bool isOn);
  static void Gyroscope(bool isOn);
};

// The player's options for sound, graphics, controls and aiming aids.
//
//   if (OptionsManager::EnableVibration()) ...
//   OptionsManager::Fov.Set(55);
//
// Changes are stored only by Save, except where noted.
class OptionsManager {
  using Field = OptionFieldType;
  using enum OptionChange;

 public:
  static void Save();
  // False while the tutorial has replaced some options by its own values. Save does nothing then.
  static inline bool CanSave = true;
  static void ResetGameSettings();
  static void ResetMediaSettings();
  // Sets AutoSwitchWeapon, unless the player has ever changed that option.
  static void SetDefaultWpnSwitch(bool defaultAutoSwitch);
  // Sets the maximum number of frames per second. Takes effect immediately.
  static void SetFrameRate(int frameRate);

  // Raised after a change. The second argument is the old value.
  static inline engine::Event<OptionFieldType, const OptionValue&> OnOptionChanged;

  // --- Sound: volumes are 0..1.
  static inline Option<bool> SoundIsMute{false, {.apply = &OptionEffects::Mute}};  // stored as text
  static inline Option<float> SoundVolumeMaster{1.0f, {.apply = &OptionEffects::MasterVolume}};
  static inline Option<float> SoundVolumeMusic{0.5f, {"smu", Field::SoundVolumeMusic, ByDifference}};
  static inline Option<float> SoundVolumeEffect{1.0f, {"sme", Field::SoundVolumeEffect, ByDifference}};
  static inline Option<float> SoundVolumeAmbient{1.0f, {"svae", Field::SoundVolumeAmbient, ByDifference}};

  // --- Graphics
  static constexpr const char* QUALITY_LEVEL_INDEX_PREFS_KEY = "qli";
  // Key of the quality level that was set at the first start.
  static constexpr const char* FIRST_QUALITY_LEVEL_PREFS_KEY = "dqli";
  static constexpr int DEFAULT_QUALITY_LVL_INDEX = 3;
  // Key of the frame limit that was recommended for the device at the first start.
  static constexpr const char* FPS_LIMIT_PERFORMANCE_KEY = "fpslimitPerformance";
  static constexpr float FOV_MIN = 45, FOV_MAX = 60;
  // From 0 (low) to 3 (ultra). Each change is stored immediately.
  static inline Option<int> QualityLevelIndex{DEFAULT_QUALITY_LVL_INDEX,
                                              {.key = QUALITY_LEVEL_INDEX_PREFS_KEY,
                                               .event = Field::QualityChanged,
                                               .change = ByValue,
                                               .apply = &OptionEffects::QualityLevel}};
  static inline Option<int> FpsLimit{60, {"fpslimit", Field::FPS}};           // frames per second in battles
  static inline Option<float> Fov{50, {"camfov", Field::FovValue, ByValue}};  // degrees
  static inline Option<bool> EnableFog{false, {"fog", Field::Fog}};
  static inline Option<bool> EnableMapEffects{true, {nullptr, Field::EnableEffectChanged, ByValue}};
  static inline Option<bool> UseColorBlindFilter{false, {"useColorblind", Field::ColorBlindFilterChanged}};
  static inline Option<int> ColorBlindFilterIndex{0, {"colorblindIndex", Field::ColorBlindFilterChanged}};
  static inline Option<bool> LoadWpnTex{true, {"LOAD_WPN_TEX"}};     // full-size textures of weapons
  static inline Option<bool> LoadWpnPTex{true, {"LOAD_WPN_TEX_P"}};  // full-size textures of weapon parts
  static inline Option<bool> FirstLookWeaponEffect{true, {}};
  static inline Option<bool> FirstLookSoundWeaponEffect{true, {}};
  static inline Option<bool> ThirdLookWeaponEffect{true, {}};
  static inline Option<bool> ThirdLookSoundWeaponEffect{true, {}};
  static inline Option<bool> FirstLookShotEffect{true, {}};
  static inline Option<bool> ThirdLookShotEffect{true, {}};
  static inline Option<bool> ShowGameplayDamageText{false, {}};
  static inline Option<bool> EnableKillCamera{false, {"killCamera"}};

  // --- Controls
  static constexpr float TOUCHSCREEN_SENS_MIN = 0.3f, TOUCHSCREEN_SENS_MAX = 2.6f;
  static constexpr float MOUSE_SENS_MIN = 0.01f, MOUSE_SENS_MAX = 1.0f;
  static constexpr float GAMEPAD_R_STICK_SENS_MIN = 0.3f, GAMEPAD_R_STICK_SENS_MAX = 1.3f;
  static constexpr float GAMEPAD_BASE_SENS_MULTIPLIER = 5.0f;
  static inline Option<float> TouchscreenSens{1.0f, {"cmsensity2", Field::TouchscreenSens, ByValue}};
  static inline Option<float> TouchscreenSniperSens{1.45f, {"cmsrsensity2", Field::TouchscreenSniperSens, ByValue}};
  static inline Option<float> MouseSens{0.31f, {"mouseSensity11", Field::MouseSens, ByValue}};
  static inline Option<float> GamepadRStickSens{1.0f, {"gamepadSensity2", Field::GamepadRStickSens, ByValue}};
  static inline Option<float> GamepadLStickDeadzone{0.15f, {"GamepadLeftDz", Field::GamepadDeadzone, ByValue}};
  static inline Option<float> GamepadRStickDeadzone{0.15f, {"GamepadRightDz", Field::GamepadDeadzone, ByValue}};
  static inline Option<bool> InvertX{false, {"InvX", Field::InvertX}};
  static inline Option<bool> InvertY{false, {"InvY", Field::InvertY}};
  static inline Option<int> ControlLayoutIndex{0, {"ControlLayoutIndex", Field::ControlLayout}};
  static inline Option<bool> UseFloatingJoy{false, {"useFloatingJoy"}};
  static inline Option<bool> EnableDoubleTapJump{false, {"doubleTapJump", Field::DoubleTapJump, ByValue}};
  static inline Option<bool> EnableVibration{true, {"vibrEffect", Field::Vibration}};
  static inline Option<bool> UseGyroForAimingAssistance{
      false, {.key = "useGyroForAimingAssistance", .apply = &OptionEffects::Gyroscope}};
  static bool DoesDeviceSupportGyro();  // false on a desktop, unless a gamepad has a gyroscope
  // The sensitivity of the on-screen stick that turns the view.
  static float FinalTouchscreenSens() { return TouchscreenSens() * 0.6746235f; }
  static float FinalTouchscreenSniperSens() { return TouchscreenSniperSens() * 0.6746235f; }

  // --- Shooting. A battle room can forbid the aids that have an `allowed` flag.
  static inline Option<bool> EnableAutoshot{true,
                                            {.key = "uautosh",
                                             .event = Field::AutoShooting,
                                             .allowed = &Configuration::CanUserChangeAutoShot,
                                             .apply = &OptionEffects::Autoshot}};
  static inline Option<bool> ManualShootingMode{false, {nullptr, Field::AimShooting}};  // opposite of EnableAutoshot
  static inline Option<bool> EnableExtraShootButton{true,
                                                    {.key = "uExtraShBut",
                                                     .event = Field::ExtraShootButton,
                                                     .allowed = &Configuration::CanUserChangeExtraShootButton}};
  static inline Option<bool> AutoSwitchWeapon{true,
                                              {.key = "autoSwitchWpn",
                                               .event = Field::AutoSwitchWeapon,
                                               .allowed = &Configuration::CanUserChangeWeaponAutoSwitch}};
  static inline Option<bool> EnableAutoSwitchBooster{false, {"autoSwitchBooster"}};
  static inline Option<bool> EnableAutoaim{true, {"uautoaim", Field::AutoAiming}};
  static inline Option<bool> EnableNewAutoaim{false, {nullptr, Field::NewAiming}};
  static inline Option<bool> AimShooting{true, {"AimShooting", Field::AimShooting}};
  static inline Option<::ZoomMode> ZoomMode{::ZoomMode::Press, {"zoomMode", Field::ZoomMode}};
  static constexpr bool ReturnZoomAfterReloading = false;
  static inline Option<float> ForceAimCooldown{1.0f, {}};                                // seconds
  static inline Option<float> NewAimAngle{15, {nullptr, Field::AngleChanged, ByValue}};  // degrees
  static inline Option<bool> IsBoltSniperRifle{false, {}};  // whether the weapon in hand is a bolt-action sniper rifle
  static inline Option<float> ShotAssistPower{0.014f, {}};
  static inline Option<float> ShotAssistRadius{0.075f, {}};
  static inline Option<bool> EnableShotAssistFPSDepedned{true, {}};
  static inline Option<bool> EnableShotAssistSensityDepended{true, {}};
  static constexpr bool ENABLE_TOP_DOWN_LOGIC = false;

  // --- Chat
  static inline Option<bool> EnableBadWorldFilter{true, {}};
  static inline Option<bool> Censorship{true, {"cpk", Field::Censor}};
};
