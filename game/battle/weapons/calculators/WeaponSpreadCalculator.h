#pragma once

#include <span>

#include "engine/base/Math.h"
#include "game/battle/weapons/ShotTypes.h"

namespace engine {
class SceneObject;
}
class WeaponSpread;
struct PlayerMotionState;

// From a weapon's spread to the ray of one shot. How far a player's shot strays is read from a list that the whole
// battle shares, so that the server knows it too; only which way is left to chance.
namespace WeaponSpreadCalculator {

// The most that the shot may stray, in degrees, after so many shots of its burst.
float CalculateSpreadAngle(int shotCount, const WeaponSpread& spread, const PlayerMotionState& motionState,
                           const WeaponSpreadModification& modification = {});
// How much of that the shot with this number does stray, from 0 to 1.
float ShareOfShot(int shotNumber, std::span<const float> wpnSpreadRandomArray);
// The aim, turned by so many degrees towards any side of the object from which it starts.
engine::Ray Tilt(const engine::Ray& aim, const engine::SceneObject& origin, float degrees);

}  // namespace WeaponSpreadCalculator
