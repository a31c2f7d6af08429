#pragma once

#include <array>
#include <optional>

#include "backend/battle/fight/MapCollision.h"
#include "backend/battle/fight/MoveHistory.h"
#include "backend/battle/kits/Gear.h"
#include "game/core/types/HitZones.h"

namespace backend {

// The client's ray decides a hit; the referee asks only whether it was possible. The protocol can neither correct a
// place nor take a shot back, so a doubt costs the effect and never the player.
namespace Referee {

constexpr float kEyeHeight = 1.6f, kChestHeight = 1.2f;  // metres above the feet

// A shot as its client tells it.
struct Shot {
  const WeaponStats& weapon;
  const MoveHistory& shooter;
  const MapCollision& collision;
  int time = 0, now = 0;               // when it was fired, and when it has come
  std::optional<engine::Vec3> origin;  // bots, blades and sprays name none
  engine::Vec3 point;                  // that its first ray has hit
  engine::Vec3 facing;                 // of a blade
};

struct Finding {
  Verdict verdict = Verdict::Fair;
  float distance = 0;  // metres
  PlayerHitZone zone = PlayerHitZone::BASE;
};

// Whatever was held up on its way is judged by places and times that no longer fit it. It is not held against him.
Verdict Excused(Verdict verdict, int time, int now);
// Whether the shooter was where he says he has fired from.
Verdict JudgeOrigin(const Shot& shot);
// Whether it can have hit him there, as the shooter saw him. Where one client runs both, it sees him where a move that
// is late or lost has already taken him.
Finding JudgeHit(const Shot& shot, const MoveHistory& target, PlayerHitZone claimed, bool areOfOneClient);
// The same for something else than a body, whose furthest part is so far from its place.
Finding JudgeHit(const Shot& shot, const MoveHistory& target, float size);
// Whether a blast there reaches one who stands here: it does unless a wall hides both his head and his chest.
bool Reaches(const MapCollision& collision, const engine::Vec3& blast, const engine::Vec3& feet);
// From a point to the axis of one who stands here.
float DistanceToBody(const engine::Vec3& point, const engine::Vec3& feet);
// From one who stands here to what was tossed there. It may have fallen off a roof: however far below, he is near it.
float DistanceToTossed(const engine::Vec3& hand, const engine::Vec3& feet);
// A number that does not overflow when it is squared, and no other nonsense.
bool IsValidPosition(const engine::Vec3& point);
// Whether one who stands there sees one who stands here.
bool Sees(const MapCollision& collision, const engine::Vec3& viewer, const engine::Vec3& seen);

}  // namespace Referee

// One fighter's fouls.
class Conduct {
 public:
  // True for the first of each second: that one is worth a line in the log.
  bool CountFoul(Verdict foul, int now);
  int Fouls() const { return _count; }
  Verdict LastFoul() const { return _last; }
  // There have been more in a short time than any bad connection explains.
  bool IsCheating() const { return _isCheating; }

 private:
  std::array<int, 30> _times{};
  int _count = 0, _quietUntil = 0;
  Verdict _last = Verdict::Fair;
  bool _isCheating = false;
};

}  // namespace backend
