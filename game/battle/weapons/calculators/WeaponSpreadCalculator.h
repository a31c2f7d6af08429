#pragma once

#include <span>

#include "engine/base/Math.h"
#include "game/battle/weapons/ShotTypes.h"

namespace engine {
class SceneObject;
}
class WeaponSpread;
struct PlayerMotionState;

// Computes the ray of one shot from the weapon's spread. A player's deviation angle comes from a list of random numbers
// that server and clients share, so the server knows it too. Only the direction of the deviation is random on the
// client.
namespace WeaponSpreadCalculator {

// The maximum deviation of a shot in degrees. `shotCount`: shots already fired in this burst.
float CalculateSpreadAngle(int shotCount, const WeaponSpread& spread, const PlayerMotionState& motionState,
                           const WeaponSpreadModification& modification = {});
// The fraction (0 to 1) of the maximum deviation that the shot with this number has.
float SpreadFraction(int shotNumber, std::span<const float> wpnSpreadRandomArray);
// Turns the aim by `degrees` in a random direction, perpendicular to the view direction of `origin`.
engine::Ray Tilt(const engine::Ray& aim, const engine::SceneObject& origin, float degrees);

}  // namespace WeaponSpreadCalculator
