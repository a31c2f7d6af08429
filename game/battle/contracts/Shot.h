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

// One shot or strike: where it ended and what it hit. The shooter leaves the damages 0; the server's event fills them.
struct Shot {
  // What the server needs to check a shot's line and spread.
  struct SpreadCheck {
    engine::Ray Aim;         // before the spread
    int16_t ShotNumber = 0;  // within its burst, from 0
    uint8_t PlayerMotionStateMask = 0;
  };

  engine::Vec3 HitPoint;  // of a miss: where its reach ends
  engine::Vec3 Rotation;  // the normal of what it hit; of a miss: its direction
  uint8_t WpnSlotIndex = 0;
  std::vector<ShotTarget> Targets;  // walls too, for the effects
  bool Crit = false;
  std::optional<SpreadCheck> Check;

  bool HasTargets() const { return !Targets.empty(); }
  bool HasPlayerTargets() const;
  const ShotTarget* GetFirstTarget() const { return Targets.empty() ? nullptr : &Targets.front(); }

  battle::ShotRequest ToRequest(int serverTimeMSec) const;
  static Shot FromShotEvent(const battle::ShotEvent& event);
  std::string ToString() const;
};
