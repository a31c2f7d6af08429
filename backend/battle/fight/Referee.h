#pragma once

#include <array>
#include <optional>

#include "backend/battle/fight/MapCollision.h"
#include "backend/battle/fight/MoveHistory.h"
#include "backend/battle/kits/Gear.h"
#include "game/core/types/HitZones.h"

namespace backend {

// Checks whether the hits that clients report are possible. The client's own raycasts decide what is hit. If a shot is
// doubtful, it has no effect, but does not count against the player. The reason is that the protocol can neither
// correct a position nor cancel a shot.
namespace Referee {

constexpr float kEyeHeight = 1.6f, kChestHeight = 1.2f;  // metres above the feet

// A shot as reported by its client.
struct Shot {
  const WeaponStats& weapon;
  const MoveHistory& shooter;
  const MapCollision& collision;
  int time = 0, now = 0;               // when it was fired, and when the report arrived
  std::optional<engine::Vec3> origin;  // not sent for bots, blades and sprays
  engine::Vec3 point;                  // the first ray's hit point
  engine::Vec3 facing;                 // direction in which the fighter looks, for strokes
};

struct Finding {
  Verdict verdict = Verdict::Fair;
  float distance = 0;  // metres
  PlayerHitZone zone = PlayerHitZone::BASE;
};

// Returns `verdict`. If the action arrived late, returns Void instead of a foul, because the known positions and times
// are too inaccurate to judge it.
Verdict Excused(Verdict verdict, int time, int now);
// Whether the shooter's eyes can have been at the shot's origin.
Verdict JudgeOrigin(const Shot& shot);
// Whether the shot can have hit the fighter where the shooter saw him. `areOfOneClient`: the same client controls both
// fighters, so it may know a newer position of the target than the server.
Finding JudgeHit(const Shot& shot, const MoveHistory& target, PlayerHitZone claimed, bool areOfOneClient);
// Whether the shot can have hit a unit where the shooter saw it. `size` is the distance from the unit's position to its
// furthest part.
Finding JudgeHit(const Shot& shot, const MoveHistory& target, float size);
// Whether a blast reaches a fighter: it does unless walls hide both his head and his chest.
bool Reaches(const MapCollision& collision, const engine::Vec3& blast, const engine::Vec3& feet);
// Distance from a point to the vertical axis of a fighter's body.
float DistanceToBody(const engine::Vec3& point, const engine::Vec3& feet);
// Distance from a fighter's feet to an object that was thrown from `hand`. If the feet are lower than `hand`, only the
// horizontal distance counts, because the object may have fallen from a roof.
float DistanceToTossed(const engine::Vec3& hand, const engine::Vec3& feet);
// False for NaN, infinity, and coordinates whose square would overflow.
bool IsValidPosition(const engine::Vec3& point);
// Whether a fighter at `viewer` sees any part of a fighter at `seen`.
bool Sees(const MapCollision& collision, const engine::Vec3& viewer, const engine::Vec3& seen);

}  // namespace Referee

// Counts the fouls of one fighter, and decides whether he is a cheat.
class Conduct {
 public:
  // Counts a foul. Returns whether to log it. This is true at most once a second.
  bool CountFoul(Verdict foul, int now);
  int Fouls() const { return _count; }
  Verdict LastFoul() const { return _lastFoul; }
  // Whether there were more fouls in a short time than a bad connection explains.
  bool IsCheating() const { return _isCheating; }

 private:
  std::array<int, 30> _times{};
  int _count = 0, _quietUntil = 0;
  Verdict _lastFoul = Verdict::Fair;
  bool _isCheating = false;
};

}  // namespace backend
