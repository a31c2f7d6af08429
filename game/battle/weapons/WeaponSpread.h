#pragma once

#include <array>
#include <string>

namespace battle {
struct WeaponDC;
}

// How far a weapon's shots stray in one stance, in degrees.
struct WeaponSpreadPreset {
  float Min = 0;        // the first shot of one who stands still
  float MinMoving = 0;  // and of one who moves
  float Max = 0;
  float Increase = 0;  // with each shot of a burst

  std::string ToString() const;
};

// A weapon's spread when standing and crouching, from the hip and through the sight.
class WeaponSpread {
 public:
  explicit WeaponSpread(const battle::WeaponDC& record);

  const WeaponSpreadPreset& GetSpreadPreset(bool isCrouch, bool isOptics) const {
    return _presets[(isCrouch ? 2 : 0) + (isOptics ? 1 : 0)];
  }
  float GetMaxSpread() const;

  void ApplyMultiplier(float multiplier);
  // To one figure of each preset.
  void ApplyMultiplier(float WeaponSpreadPreset::*figure, float multiplier);

  std::string ToString() const;

 private:
  std::array<WeaponSpreadPreset, 4> _presets;
};
