#include "game/core/config/OptionsManager.h"

#include <type_traits>

#include "engine/audio/Audio.h"
#include "engine/base/Format.h"
#include "engine/base/Log.h"
#include "engine/base/Time.h"
#include "engine/device/Device.h"
#include "engine/input/Devices.h"
#include "engine/render/Renderer.h"
#include "engine/scene/Scenes.h"
#include "engine/storage/Preferences.h"
#include "engine/storage/Resources.h"
#include "engine/text/Unicode.h"
#include "game/core/config/DeviceUtils.h"

using namespace engine;

namespace {

using O = OptionsManager;

constexpr const char* kMuteKey = "smute";

using StoredOption = std::variant<Option<bool>*, Option<int>*, Option<float>*, Option<ZoomMode>*>;
const StoredOption kStored[] = {&O::SoundVolumeMusic,
                                &O::SoundVolumeEffect,
                                &O::SoundVolumeAmbient,
                                &O::QualityLevelIndex,
                                &O::FpsLimit,
                                &O::EnableAutoshot,
                                &O::EnableExtraShootButton,
                                &O::EnableAutoaim,
                                &O::ZoomMode,
                                &O::AutoSwitchWeapon,
                                &O::EnableVibration,
                                &O::TouchscreenSens,
                                &O::TouchscreenSniperSens,
                                &O::MouseSens,
                                &O::GamepadRStickSens,
                                &O::Fov,
                                &O::EnableFog,
                                &O::Censorship,
                                &O::LoadWpnTex,
                                &O::LoadWpnPTex,
                                &O::ControlLayoutIndex,
                                &O::EnableKillCamera,
                                &O::EnableAutoSwitchBooster,
                                &O::InvertX,
                                &O::InvertY,
                                &O::GamepadLStickDeadzone,
                                &O::GamepadRStickDeadzone,
                                &O::UseGyroForAimingAssistance,
                                &O::UseFloatingJoy,
                                &O::UseColorBlindFilter,
                                &O::ColorBlindFilterIndex,
                                &O::EnableDoubleTapJump,
                                &O::AimShooting};

// Returns the preferences key of the option. A phone has keys of its own, because a simulated one shares the file with
// the desktop, which would otherwise keep the phone's options, such as auto-shot. The graphics quality depends on the
// machine, so both use the same.
std::string KeyOf(const auto& option) {
  const std::string key = option.Key();
  return Device().type == "Handheld" && key != O::QUALITY_LEVEL_INDEX_PREFS_KEY ? Format("phone.{0}", key) : key;
}

template <class T>
void LoadOption(Option<T>& option) {
  const std::string key = KeyOf(option);
  if (!Preferences::Has(key)) return;
  if constexpr (std::is_same_v<T, float>) {
    option.Set(Preferences::GetFloat(key));
  } else if constexpr (std::is_same_v<T, bool>) {
    option.Set(Preferences::GetInt(key) == 1);
  } else {
    option.Set(static_cast<T>(Preferences::GetInt(key)));
  }
}

template <class T>
void SaveOption(const Option<T>& option) {
  if constexpr (std::is_same_v<T, float>) {
    Preferences::SetFloat(KeyOf(option), option.Chosen());
  } else {
    Preferences::SetInt(KeyOf(option), static_cast<int>(option.Chosen()));
  }
}

void Reset(auto&... options) {
  (options.Reset(), ...);
}

// The default options for players with a mouse. The defaults in OptionsManager.h are for touch screens.
struct DesktopOptions : Asset {
  bool EnableAutoshot = true, EnableAutoaim = true, AimShooting = true, AutoSwitchWeapon = true;
  bool EnableKillCamera = false;
  ::ZoomMode ZoomMode = ::ZoomMode::Press;
  float Fov = 0, MouseSens = 0, GamepadRStickSens = 1;
  static void Describe(ClassBuilder<DesktopOptions>& is);
};

ENGINE_DESCRIBE(DesktopOptions) {
  using D = DesktopOptions;
  is.Fields<&D::EnableAutoshot, &D::EnableAutoaim, &D::AimShooting, &D::AutoSwitchWeapon, &D::ZoomMode, &D::Fov,
            &D::MouseSens, &D::GamepadRStickSens, &D::EnableKillCamera>();
}

void ApplyDesktopDefaults() {
  const DesktopOptions* const desktop = Resources::Load<DesktopOptions>("Config/DesktopOptions");
  if (!desktop) return;
  O::EnableAutoshot.SetDefault(desktop->EnableAutoshot);
  O::ManualShootingMode.SetDefault(!desktop->EnableAutoshot);
  O::EnableAutoaim.SetDefault(desktop->EnableAutoaim);
  O::AimShooting.SetDefault(desktop->AimShooting);
  O::AutoSwitchWeapon.SetDefault(desktop->AutoSwitchWeapon);
  Configuration::DefaultAutoswitchWpn = desktop->AutoSwitchWeapon;
  O::EnableKillCamera.SetDefault(desktop->EnableKillCamera);
  O::ZoomMode.SetDefault(desktop->ZoomMode);
  O::Fov.SetDefault(desktop->Fov);
  O::MouseSens.SetDefault(desktop->MouseSens);
  O::GamepadRStickSens.SetDefault(desktop->GamepadRStickSens);
}

}  // namespace

// Loads the options through their setters, so that stored values take effect as if the player had just chosen them.
void OptionBase::Load() {
  _isLoaded = true;
  // The first scene loads the options. At that time, only a phone counts as a touch screen.
  if (!Devices::HasTouchScreen()) ApplyDesktopDefaults();
  O::SoundIsMute.Set(ToLower(Preferences::GetString(kMuteKey)) == "true");
  for (const StoredOption& stored : kStored) std::visit([](auto* option) { LoadOption(*option); }, stored);
}

void OptionBase::Raise(OptionFieldType type, const OptionValue& oldValue) {
  O::OnOptionChanged(type, oldValue);
}

void OptionsManager::Save() {
  if (!CanSave) return;
  Preferences::SetString(kMuteKey, ToText(SoundIsMute()));
  for (const StoredOption& stored : kStored) std::visit([](const auto* option) { SaveOption(*option); }, stored);
  Preferences::Save();
}

void OptionsManager::ResetGameSettings() {
  Reset(TouchscreenSens, TouchscreenSniperSens, MouseSens, GamepadRStickSens, GamepadLStickDeadzone,
        GamepadRStickDeadzone, InvertX, InvertY, ControlLayoutIndex, EnableVibration, EnableAutoaim, EnableAutoshot,
        EnableExtraShootButton, AimShooting, ZoomMode, EnableAutoSwitchBooster, EnableFog, EnableKillCamera,
        UseColorBlindFilter, ColorBlindFilterIndex, Censorship);
  AutoSwitchWeapon.Set(Configuration::DefaultAutoswitchWpn);
  UseFloatingJoy.Set(Configuration::DefaultUseFloataingJoy);
  EnableDoubleTapJump.Set(false);
}

void OptionsManager::ResetMediaSettings() {
  Reset(SoundVolumeMaster, SoundVolumeMusic, SoundVolumeEffect, SoundVolumeAmbient, SoundIsMute, Fov);
  const Utils::DevicePerfomance device = Utils::TryCheckPerfomance();
  QualityLevelIndex.Set(device.qualityLevelIndex);
  FpsLimit.Set(device.fps);
  EnableFog.Set(device.enableFog);
}

void OptionsManager::SetDefaultWpnSwitch(bool defaultAutoSwitch) {
  if (!Preferences::Has(KeyOf(AutoSwitchWeapon))) AutoSwitchWeapon.Set(defaultAutoSwitch);
}

void OptionsManager::SetFrameRate(int frameRate) {
  Time::SetTargetFrameRate(frameRate);
  Log::Info("[OptionsManager.SetFrameRate] FrameRate={0}, CurrentScene={1}", frameRate, Scenes::Active().name);
}

bool OptionsManager::DoesDeviceSupportGyro() {
  return Devices::HasGyroscope();
}

void OptionEffects::Gyroscope(bool isOn) {
  Devices::UseGyroscope(isOn);
  Log::Info("[OptionsManager] Gyroscope: {0}, there is one: {1}", isOn, O::DoesDeviceSupportGyro());
}

void OptionEffects::Mute(bool isMute) {
  Audio::SetMuted(isMute);
}

void OptionEffects::MasterVolume(float volume) {
  Audio::SetVolume(volume);
}

void OptionEffects::QualityLevel(int level) {
  Log::Info("[OptionManager] SetQualityLevel: {0}", level);
  Renderer::SetQuality(level);
  Preferences::SetInt(O::QUALITY_LEVEL_INDEX_PREFS_KEY, level);
  if (!Preferences::Has(O::FIRST_QUALITY_LEVEL_PREFS_KEY)) Preferences::SetInt(O::FIRST_QUALITY_LEVEL_PREFS_KEY, level);
}

void OptionEffects::Autoshot(bool isOn) {
  O::ManualShootingMode.Set(!isOn);
}
