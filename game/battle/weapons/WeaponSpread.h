#pragma once

#include <array>
#include <string>

namespace battle {
struct WeaponDC;
}

// How far a weapon's shots may deviate in one stance, in degrees.
struct WeaponSpreadPreset {
  float Min = 0;        // first shot while standing still
  float MinMoving = 0;  // first shot while moving
  float Max = 0;
  float Increase = 0;  // added for each shot of a burst

  std::string ToString() const;
};

// A weapon's spread while standing or crouching, from the hip or through the sight.
class WeaponSpread {
 public:
  explicit WeaponSpread(const battle::WeaponDC& record);

  const WeaponSpreadPreset& GetSpreadPreset(bool isCrouch, bool isOptics) const {
    return _presets[(isCrouch ? 2 : 0) + (isOptics ? 1 : 0)];
  }
  float GetMaxSpread() const;

  void ApplyMultiplier(float multiplier);
  // Multiplies one field of each preset.
  void ApplyMultiplier(float WeaponSpreadPreset::*field, float multiplier);

  std::string ToString() const;

 private:
  std::array<WeaponSpreadPreset, 4> _presets;
};
