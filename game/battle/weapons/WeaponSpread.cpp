/*
 * Fills the four spread presets from a weapon record, and scales, queries and prints them.
 * Multipliers change the presets in place, so every later read, GetMaxSpread included, sees the
 * scaled values.
 */
#include "game/battle/weapons/WeaponSpread.h"

#include <algorithm>

#include "engine/base/Format.h"
#include "game/net/battle/state/KitRecords.h"

std::string WeaponSpreadPreset::ToString() const {
  return engine::Format("[WeaponSpreadPreset] Min={0}, MinMoving={1}, Max={2}, Increase={3}", Min, MinMoving, Max,
                        Increase);
}

// The order of the rows must match the index in GetSpreadPreset: standing 0, standing with optics
// 1, crouching 2, crouching with optics 2 + 1 = 3.
WeaponSpread::WeaponSpread(const battle::WeaponDC& r)
    : _presets{{{r.MinStand, r.MinMovingStand, r.MaxStand, r.IncreaseStand},
                {r.MinStandOptics, r.MinMovingStandOptics, r.MaxStandOptics, r.IncreaseStandOptics},
                {r.MinCrouch, r.MinMovingCrouch, r.MaxCrouch, r.IncreaseCrouch},
                {r.MinCrouchOptics, r.MinMovingCrouchOptics, r.MaxCrouchOptics, r.IncreaseCrouchOptics}}} {}

float WeaponSpread::GetMaxSpread() const {
  return std::ranges::max(_presets, {}, &WeaponSpreadPreset::Max).Max;
}

void WeaponSpread::ApplyMultiplier(float multiplier) {
  using Preset = WeaponSpreadPreset;
  // Lists all fields of the preset. A field missing here would stay unscaled.
  for (const auto field : {&Preset::Min, &Preset::MinMoving, &Preset::Max, &Preset::Increase}) {
    ApplyMultiplier(field, multiplier);
  }
}

void WeaponSpread::ApplyMultiplier(float WeaponSpreadPreset::*field, float multiplier) {
  // Multipliers accumulate, because the original values aren't kept: applying 0.5 twice leaves a
  // quarter.
  for (WeaponSpreadPreset& preset : _presets) preset.*field *= multiplier;
}

std::string WeaponSpread::ToString() const {
  // The name goes into all four labels through the repeated {0}.
  const auto textOf = [this](const char* name, bool isCrouch, bool isOptics) {
    const WeaponSpreadPreset& p = GetSpreadPreset(isCrouch, isOptics);
    return engine::Format("Min{0}={1}, MinMoving{0}={2}, Max{0}={3}, Increase{0}={4}", name, p.Min, p.MinMoving, p.Max,
                          p.Increase);
  };
  return engine::Format("[WeaponSpread] {0}, {1}, {2}, {3}", textOf("CrouchOptics", true, true),
                        textOf("Crouch", true, false), textOf("StandOptics", false, true),
                        textOf("Stand", false, false));
}
