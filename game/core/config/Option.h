#pragma once

#include <variant>

#include "engine/base/Enum.h"
#include "engine/base/Math.h"

ENGINE_ENUM(ZoomMode, int32_t, Press, Hold);

// Names an option in OptionsManager::OnOptionChanged.
ENGINE_ENUM(OptionFieldType, int32_t, None = 0, AutoShooting = 1, AutoAiming = 2, SoundVolumeMusic = 3,
            SoundVolumeEffect = 4, Vibration = 5, ReturnZoomAfterReloading = 6, AutoSwitchWeapon = 7,
            QualityChanged = 8, EnableEffectChanged = 9, ZoomMode = 10, FovValue = 12, ExtraShootButton = 13, Fog = 14,
            SoundVolumeAmbient = 15, Censor = 16, ControlLayout = 17, FPS = 18, NewAiming = 19, GamepadDeadzone = 20,
            InvertX = 21, InvertY = 22, TouchscreenSens = 23, MouseSens = 24, GamepadRStickSens = 25, AngleChanged = 26,
            CrosshairColorChanged = 28, AimShooting = 30, ColorBlindFilterChanged = 31, DoubleTapJump = 33, Rebind = 34,
            EnableCircleCrosshair = 35, HideJumpButton = 36, TouchscreenSniperSens = 37);

using OptionValue = std::variant<bool, int, float, ZoomMode>;

// When Set counts as a change.
enum class OptionChange {
  Always,
  ByValue,       // not for the value that the option has
  ByDifference,  // not for one that cannot be told from it: for volumes, which sliders set
};

// What all options share.
class OptionBase {
 public:
  // Puts the stored choices into effect. The first look at any option does so too.
  static void EnsureLoaded() {
    if (!_isLoaded) Load();
  }

 protected:
  static void Raise(OptionFieldType type, const OptionValue& oldValue);

 private:
  static void Load();
  static inline bool _isLoaded = false;
};

// One choice of the player. `fov()` reads it, `fov.Set(50)` changes it and tells whom it concerns.
template <class T>
class Option : public OptionBase {
 public:
  struct Rules {
    const char* key = nullptr;                      // in the stored preferences; null: the choice ends with the game
    OptionFieldType event = OptionFieldType::None;  // raised by each change
    OptionChange change = OptionChange::Always;
    const bool* allowed = nullptr;     // while this is false, a switch reads as off and keeps the choice
    void (*apply)(T value) = nullptr;  // puts a change into effect, before the event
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
  // What the player chose, whatever a room allows.
  T Chosen() const {
    EnsureLoaded();
    return _value;
  }
  void Reset() { Set(Default()); }
  T Default() const {
    EnsureLoaded();
    return _default;
  }
  // What it begins with, and what Reset goes back to, on this kind of device. Nobody is told.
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
