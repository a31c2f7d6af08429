/*
 * Bends a shot's ray away from the exact aim. The three functions are steps without shared state:
 * CalculateSpreadAngle gives the largest angle in degrees, SpreadFraction picks the share of it
 * for a shot number, and Tilt turns the ray by the angle it is given.
 */
#include "game/battle/weapons/calculators/WeaponSpreadCalculator.h"

#include <algorithm>

#include "engine/scene/SceneObject.h"
#include "game/battle/contracts/PlayerMotionState.h"
#include "game/battle/weapons/WeaponSpread.h"
#include "game/core/config/Configuration.h"

using namespace engine;

float WeaponSpreadCalculator::CalculateSpreadAngle(int shotCount, const WeaponSpread& spread,
                                                   const PlayerMotionState& motionState,
                                                   const WeaponSpreadModification& modification) {
  if ((motionState.InAir || motionState.InAirLocal) && Configuration::JumpSpread > 0) return Configuration::JumpSpread;
  const WeaponSpreadPreset& preset = spread.GetSpreadPreset(motionState.Crouch, motionState.Aim);
  const float first = motionState.InAirLocal || motionState.Move ? preset.MinMoving : preset.Min;
  const float growth = modification.SpreadIncreseMultiplier * preset.Increase * static_cast<float>(shotCount);
  // The cap applies after the growth. With Min 1, Increase 0.5, Max 3 and multipliers of 1, the
  // third shot (shotCount 2) gets 2 degrees, and from shotCount 4 on it stays at 3.
  return std::min(preset.Max * modification.MaxAngleMultiplier, first * modification.MinAngleMultiplier + growth);
}

float WeaponSpreadCalculator::SpreadFraction(int shotNumber, std::span<const float> wpnSpreadRandomArray) {
  const int last = static_cast<int>(wpnSpreadRandomArray.size()) - 1;
  if (last < 0) return 0;
  // A single entry must return here, because the modulo below would divide by zero.
  if (last == 0) return wpnSpreadRandomArray.front();
  // The server wraps the index in the same way.
  return wpnSpreadRandomArray[shotNumber <= last ? shotNumber : shotNumber % last];
}

Ray WeaponSpreadCalculator::Tilt(const Ray& aim, const SceneObject& origin, float degrees) {
  if (degrees == 0) return aim;
  const float angle = Random::Range(-kPi, kPi);
  const Vec3 side = origin.Right() * std::cos(angle) + origin.Up() * std::sin(angle);
  // The limit keeps the ray from turning past `side` when the spread is large.
  const float turn = std::min(degrees, Angle(aim.direction, side)) * kDegToRad;
  const Vec3 across = ProjectOnPlane(side, aim.direction).Normalized();
  return {aim.origin, (aim.direction * std::cos(turn) + across * std::sin(turn)).Normalized()};
}
