#pragma once

#include <optional>
#include <string>
#include <vector>

#include "game/net/battle/CustomTypes.h"

namespace battle {
struct ShotEvent;
struct ShotRequest;
}  // namespace battle

using battle::ShotTarget;

// One shot or melee attack: where it ended and what it hit. The shooter's client leaves the damage 0; the server's
// event has it.
struct Shot {
  // What the server needs to check the direction and spread of a shot.
  struct SpreadCheck {
    engine::Ray Aim;         // before the spread is applied
    int16_t ShotNumber = 0;  // index within the burst, from 0
    uint8_t PlayerMotionStateMask = 0;
  };

  engine::Vec3 HitPoint;  // if nothing was hit, the end of the weapon's range
  engine::Vec3 Rotation;  // normal of the surface that was hit; if nothing was hit, the shot's direction
  uint8_t WpnSlotIndex = 0;
  std::vector<ShotTarget> Targets;    // includes walls, for the effects
  std::vector<engine::Vec3> Normals;  // normal of the surface at each target; only the shooter's client has them
  bool Crit = false;
  std::optional<SpreadCheck> Check;

  bool HasTargets() const { return !Targets.empty(); }
  bool HasPlayerTargets() const;
  const ShotTarget* GetFirstTarget() const { return Targets.empty() ? nullptr : &Targets.front(); }

  battle::ShotRequest ToRequest(int serverTimeMSec) const;
  static Shot FromShotEvent(const battle::ShotEvent& event);
  std::string ToString() const;
};
