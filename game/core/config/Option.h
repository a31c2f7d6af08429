#pragma once

#include <variant>

#include "engine/base/Enum.h"
#include "engine/base/Math.h"

ENGINE_ENUM(ZoomMode, int32_t, Press, Hold);

// Identifies an option in OptionsManager::OnOptionChanged.
ENGINE_ENUM(OptionFieldType, int32_t, None = 0, AutoShooting = 1, AutoAiming = 2, SoundVolumeMusic = 3,
            SoundVolumeEffect = 4, Vibration = 5, ReturnZoomAfterReloading = 6, AutoSwitchWeapon = 7,
            QualityChanged = 8, EnableEffectChanged = 9, ZoomMode = 10, FovValue = 12, ExtraShootButton = 13, Fog = 14,
            SoundVolumeAmbient = 15, Censor = 16, ControlLayout = 17, FPS = 18, NewAiming = 19, GamepadDeadzone = 20,
            InvertX = 21, InvertY = 22, TouchscreenSens = 23, MouseSens = 24, GamepadRStickSens = 25, AngleChanged = 26,
            CrosshairColorChanged = 28, AimShooting = 30, ColorBlindFilterChanged = 31, DoubleTapJump = 33, Rebind = 34,
            EnableCircleCrosshair = 35, HideJumpButton = 36, TouchscreenSniperSens = 37);

using OptionValue = std::variant<bool, int, float, ZoomMode>;

// Which calls of Set count as a change.
enum class OptionChange {
  Always,
  ByValue,       // only if the new value differs from the current one
  ByDifference,  // only if they differ by more than rounding errors; for volumes, which are set by sliders
};

// The part of Option that does not depend on the type of its value.
class OptionBase {
 public:
  // Loads and applies the stored options. Reading any option calls this, too.
  static void EnsureLoaded() {
    if (!_isLoaded) Load();
  }

 protected:
  static void Raise(OptionFieldType type, const OptionValue& oldValue);

 private:
  static void Load();
  static inline bool _isLoaded = false;
};

// One option of the player. `fov()` reads it; `fov.Set(50)` changes it and raises its event.
template <class T>
class Option : public OptionBase {
 public:
  struct Rules {
    const char* key = nullptr;                      // key in the stored preferences; null: not stored
    OptionFieldType event = OptionFieldType::None;  // raised by each change
    OptionChange change = OptionChange::Always;
    const bool* allowed = nullptr;     // while `*allowed` is false, the option reads as off, but keeps its value
    void (*apply)(T value) = nullptr;  // applies a change, before the event is raised
  };

  constexpr Option(T value, Rules rules) : _value(value), _default(value), _rules(rules) {}
  Option(const Option&) = delete;

  T operator()() const {
    EnsureLoaded();
    return _rules.allowed && !*_rules.allowed ? T() : _value;
  }
  void Set(T value) {
    EnsureLoaded();
    if (!IsChange(value)) return;
    const T oldValue = _value;
    _value = value;
    if (_rules.apply) _rules.apply(_value);
    if (_rules.event != OptionFieldType::None) Raise(_rules.event, oldValue);
  }
  // The player's choice, even if the current room does not allow it.
  T Chosen() const {
    EnsureLoaded();
    return _value;
  }
  void Reset() { Set(Default()); }
  T Default() const {
    EnsureLoaded();
    return _default;
  }
  // Sets the initial value for this kind of device, which Reset restores. Raises no event.
  void SetDefault(T value) { _value = _default = value; }
  const char* Key() const { return _rules.key; }
  OptionFieldType ChangeEvent() const { return _rules.event; }

 private:
  bool IsChange(T value) const {
    if (_rules.change == OptionChange::Always) return true;
    if constexpr (std::is_same_v<T, float>) {
      if (_rules.change == OptionChange::ByDifference) return !engine::Approximately(value, _value);
    }
    return value != _value;
  }

  T _value;
  T _default;
  Rules _rules;
};
