#include "backend/battle/fight/Referee.h"

#include <algorithm>

#include "engine/physics/Sweep.h"

using namespace engine;

namespace backend {

namespace {

using Referee::Finding;
using Referee::kChestHeight;
using Referee::kEyeHeight;

// Metres. A headshot must hit at least kMinHeadHeight above the feet, or kMinCrouchedHeadHeight if the head may have
// been lower than usual. kReachLeeway is added to a weapon's range. Raycasts to a hit point end kSkin before it,
// because the point lies on a surface.
constexpr float kBodyHeight = 1.9f, kBodyRadius = 0.9f, kCrouchedEyeHeight = 1, kAnkleHeight = 0.2f;
constexpr float kMinHeadHeight = 1.3f, kMinCrouchedHeadHeight = 0.8f, kReachLeeway = 1.5f, kSkin = 0.1f;

Vec3 Above(const Vec3& feet, float height) {
  return feet + Vec3::Up() * height;
}

// A shooter sees other players about 200 ms late. So a shot is compared with the target's positions up to kSeenLateMSec
// before the shot. Positions more than kMaxRewindMSec before its arrival are not used.
constexpr int kSeenLateMSec = 350, kMaxRewindMSec = 600;

int SeenSince(const Referee::Shot& shot) {
  return std::max(shot.time - kSeenLateMSec, shot.now - kMaxRewindMSec);
}

int FiredSince(const Referee::Shot& shot) {
  constexpr int kCameraLagMSec = 400;
  return shot.time - kCameraLagMSec;
}

// Returns whether test(eye) is true for any position from which the shot may have come.
bool FromAnyEye(const Referee::Shot& shot, const auto& test) {
  if (shot.origin) return test(*shot.origin);
  const bool wasThere = shot.shooter.Any(FiredSince(shot), [&](const Vec3& feet) {
    return test(Above(feet, kEyeHeight)) || test(Above(feet, kCrouchedEyeHeight));
  });
  if (wasThere) return true;
  // The move that brought the shooter round a corner may be late or lost, so also test positions a short step aside.
  constexpr float kStep = 0.75f;
  const Vec3 eye = Above(shot.shooter.Place(), kEyeHeight);
  return std::ranges::any_of(
      std::array<Vec3, 4>{{{kStep, 0, 0}, {-kStep, 0, 0}, {0, 0, kStep}, {0, 0, -kStep}}},
      [&](const Vec3& step) { return shot.collision.IsLineFree(eye, eye + step) && test(eye + step); });
}

// Whether the eyes can see the origin, directly or from a short step aside: the shooter may have gone round a corner
// since his last move.
bool SeesRoundCorner(const MapCollision& collision, const Vec3& eye, const Vec3& origin) {
  constexpr float kStep = 0.75f;
  if (collision.IsLineFree(eye, origin)) return true;
  return std::ranges::any_of(std::array<Vec3, 4>{{{kStep, 0, 0}, {-kStep, 0, 0}, {0, 0, kStep}, {0, 0, -kStep}}},
                             [&](const Vec3& step) {
                               return collision.IsLineFree(eye, eye + step) && collision.IsLineFree(eye + step, origin);
                             });
}

// Whether a fighter's chest, head or ankles can be seen. `isFree(from, to)` returns whether nothing blocks the line.
bool SeesAnyPart(const Vec3& eye, const Vec3& feet, const auto& isFree) {
  return std::ranges::any_of(std::array{kChestHeight, kEyeHeight, kAnkleHeight},
                             [&](float height) { return isFree(eye, Above(feet, height)); });
}

// Whether any limb of a fighter can be seen. Tests many points across the body, because only a limb may be visible
// round a corner, or a narrow part through a gap.
bool SeesAnyLimb(const Vec3& eye, const Vec3& feet, const auto& isFree) {
  constexpr float kSides[] = {0, 0.4f, -0.4f, 0.8f, -0.8f, 0.15f, -0.15f, 0.3f, -0.3f, 0.6f, -0.6f};
  constexpr float kHeights[] = {kChestHeight, kEyeHeight, kAnkleHeight, 0.7f, 1.75f, 0.05f};
  const Vec3 aside = Cross(Vec3::Up(), feet - eye).Normalized() * kBodyRadius;
  return std::ranges::any_of(kSides, [&](float share) {
    return std::ranges::any_of(kHeights,
                               [&](float height) { return isFree(eye, Above(feet + aside * share, height)); });
  });
}

Vec3 NearestOnBody(const Vec3& point, const Vec3& feet) {
  return NearestOnSegment(point, feet, Above(feet, kBodyHeight));
}

// Whether no wall blocks the shot. Client colliders and server triangles differ slightly, which matters for shots close
// to a corner. So a wall only counts if it also blocks four parallel rays 1 cm beside the shot.
bool PassesWalls(const MapCollision& collision, const Vec3& from, const Vec3& to) {
  constexpr float kShiftMetres = 0.01f;
  const Quat look = Quat::Look(to - from);
  return std::ranges::any_of(std::array<Vec3, 5>{{{}, {1, 0, 0}, {-1, 0, 0}, {0, 1, 0}, {0, -1, 0}}},
                             [&](const Vec3& side) {
                               const Vec3 shift = look * side * kShiftMetres;
                               return collision.IsLineFree(from + shift, to + shift);
                             });
}

Finding JudgeBullet(const Referee::Shot& shot, const MoveHistory& target, PlayerHitZone claimed) {
  bool wasThere = false;
  const float lowestHead = target.WasHeadLowSince(SeenSince(shot)) ? kMinCrouchedHeadHeight : kMinHeadHeight;
  const bool isAsClaimed = target.Any(SeenSince(shot), [&](const Vec3& feet) {
    if (Distance(shot.point, NearestOnBody(shot.point, feet)) > kBodyRadius) return false;
    wasThere = true;
    return claimed != PlayerHitZone::HEAD || shot.point.y - feet.y >= lowestHead;
  });
  if (!wasThere) return {Verdict::NobodyThere};

  Finding finding{.zone = isAsClaimed ? claimed : PlayerHitZone::BASE};
  const bool isFree = FromAnyEye(shot, [&](const Vec3& eye) {
    finding.distance = Distance(eye, shot.point);
    return PassesWalls(shot.collision, eye, MoveTowards(shot.point, eye, kSkin));
  });
  return isFree ? finding : Finding{Verdict::BehindWall};
}

// The angle between the middle and the edge of the area that pellets, a blade or a spray can hit, in degrees.
float HalfAngleOf(const WeaponStats& weapon) {
  constexpr float kInAirDegrees = 5;
  if (weapon.kind.aim == Aim::Blade) return 90;
  if (weapon.kind.aim == Aim::Spray) return weapon.kind.cone * kRadToDeg;
  // The client only reports the path of the first pellet, which is taken as the cone's axis. This pellet may deviate to
  // one side, and another one to the opposite side. So the angle is twice the spread.
  return 2 * std::max(weapon.sent.MaxStand, kInAirDegrees);
}

bool IsInCone(const Vec3& eye, const Vec3& direction, float halfAngle, const Vec3& feet) {
  const Vec3 aimedAt = eye + direction.Normalized() * Distance(eye, Above(feet, kChestHeight));
  const Vec3 toBody = NearestOnBody(aimedAt, feet) - eye;
  const float widening = std::asin(std::min(kBodyRadius / std::max(toBody.Length(), kSkin), 1.f)) * kRadToDeg;
  return Angle(direction, toBody) <= halfAngle + widening;
}

// The verdict for a target beyond the weapon's range. For guns and sprays this is no foul, because clients also report
// hits beyond their range.
Verdict VerdictBeyondRange(const WeaponStats& weapon) {
  return weapon.kind.aim == Aim::Blade ? Verdict::OutOfReach : Verdict::Void;
}

// Judges blades, pellets and sprays. Their client reports one point for the whole shot, not one for each target.
Finding JudgeSweep(const Referee::Shot& shot, const MoveHistory& target, PlayerHitZone claimed) {
  const WeaponStats& weapon = shot.weapon;
  const bool isPellet = weapon.kind.aim == Aim::Pellets;
  const float range = weapon.sent.LongRange, halfAngle = HalfAngleOf(weapon);
  Finding finding{VerdictBeyondRange(weapon)};
  // Limits the raycasts. Testing each eye position against each limb at each recorded position could delay all rooms.
  int rayCastsLeft = 1000;
  const auto isFree = [&](const Vec3& from, const Vec3& to) {
    return --rayCastsLeft > 0 && shot.collision.IsLineFree(from, to);
  };
  const auto judge = [&](const auto& sees) {
    FromAnyEye(shot, [&](const Vec3& eye) {
      const Vec3 direction = weapon.kind.aim == Aim::Blade ? shot.facing : shot.point - eye;
      return target.Any(SeenSince(shot), [&](const Vec3& feet) {
        const float distance = Distance(eye, NearestOnBody(eye, feet));
        if (distance > range + kReachLeeway) return false;
        if (!IsInCone(eye, direction, halfAngle, feet)) {
          if (finding.verdict != Verdict::BehindWall) finding.verdict = Verdict::NobodyThere;
          return false;
        }
        finding = {sees(eye, feet) ? Verdict::Fair : Verdict::BehindWall,
                   isPellet ? distance : std::min(distance, range), isPellet ? claimed : PlayerHitZone::BASE};
        return finding.verdict == Verdict::Fair || rayCastsLeft <= 0;
      });
    });
  };
  judge([&](const Vec3& eye, const Vec3& feet) { return SeesAnyPart(eye, feet, isFree); });
  if (finding.verdict == Verdict::BehindWall) {
    judge([&](const Vec3& eye, const Vec3& feet) { return SeesAnyLimb(eye, feet, isFree); });
  }
  if (finding.verdict == Verdict::BehindWall && rayCastsLeft <= 0) finding.verdict = Verdict::Void;
  // A spray never commits a foul, because the client calculates its hits differently: its cone starts at the chest, and
  // passes obstacles in front of the target.
  return weapon.kind.aim == Aim::Spray && IsFoul(finding.verdict) ? Finding{Verdict::Void} : finding;
}

// Returns where the shooter saw the target. For most weapons, this is the hit point. A shotgun reports only where its
// first pellet landed, perhaps far behind the target. So for pellets, this returns the point nearest to the body on the
// first pellet's path.
Vec3 PlaceInSight(const Referee::Shot& shot, const Vec3& feet) {
  if (shot.weapon.kind.aim != Aim::Pellets) return shot.point;
  const Vec3 eye = shot.origin.value_or(Above(shot.shooter.Place(), kEyeHeight));
  return NearestOnSegment(Above(feet, kChestHeight), eye, shot.point);
}

}  // namespace

Verdict Referee::Excused(Verdict verdict, int time, int now) {
  return IsFoul(verdict) && now - time > kMaxRewindMSec - kSeenLateMSec ? Verdict::Void : verdict;
}

Verdict Referee::JudgeOrigin(const Shot& shot) {
  if (!shot.origin) return Verdict::Fair;
  // Metres. Limits the distance between the shot's origin and the shooter's eyes, as the server knows them. The
  // horizontal limit is kLevelLeeway. It rises up to kMaxLevelLeeway if the shooter may have moved since then.
  constexpr float kLevelLeeway = 0.5f, kMaxLevelLeeway = 1.1f, kMaxHeightDifference = 1.5f;
  const float levelLeeway =
      std::min(kLevelLeeway + shot.shooter.Uncertainty(FiredSince(shot), shot.now), kMaxLevelLeeway);
  bool isNear = false;
  const bool wasThere = shot.shooter.Any(FiredSince(shot), [&](const Vec3& feet) {
    const Vec3 eye = Above(feet, kEyeHeight);
    const Vec3 aside = *shot.origin - eye;
    if (Vec2{aside.x, aside.z}.Length() > levelLeeway || std::abs(aside.y) > kMaxHeightDifference) return false;
    isNear = true;
    return SeesRoundCorner(shot.collision, eye, *shot.origin);
  });
  return wasThere ? Verdict::Fair : isNear ? Verdict::BehindWall : Verdict::WrongOrigin;
}

Finding Referee::JudgeHit(const Shot& shot, const MoveHistory& target, PlayerHitZone claimed, bool areOfOneClient) {
  const auto judge = shot.weapon.kind.aim == Aim::Bullet ? &JudgeBullet : &JudgeSweep;
  Finding finding = judge(shot, target, claimed);
  const bool isMisplaced = finding.verdict == Verdict::NobodyThere || finding.verdict == Verdict::BehindWall;
  if (isMisplaced && areOfOneClient) {
    MoveHistory ahead = target;
    const Vec3 seen = PlaceInSight(shot, target.Place());
    ahead.StepTo({seen.x, ahead.Place().y, seen.z}, shot.now);
    finding = judge(shot, ahead, claimed);
  }
  // The target has just spawned. The shot may have been aimed at him before his death, and the history no longer
  // contains those positions.
  const bool hasJustSpawned = target.BeganAt() > SeenSince(shot);
  return IsFoul(finding.verdict) && hasJustSpawned ? Finding{Verdict::Void} : finding;
}

Finding Referee::JudgeHit(const Shot& shot, const MoveHistory& target, float size) {
  const bool isBullet = shot.weapon.kind.aim == Aim::Bullet;
  const int since = SeenSince(shot);
  // Only a bullet must hit close to the unit's position. For a blade, spray or pellet, the reported point only tells
  // the direction of the shot.
  if (isBullet && !target.Any(since, [&](const Vec3& place) { return Distance(shot.point, place) <= size; })) {
    return {Verdict::NobodyThere};
  }
  Finding finding{VerdictBeyondRange(shot.weapon)};
  const auto sees = [&](const Vec3& eye) {
    if (isBullet) return PassesWalls(shot.collision, eye, MoveTowards(shot.point, eye, kSkin));
    return std::ranges::any_of(
        std::array<Vec3, 6>{{{0, kSkin, 0}, {0, 1, 0}, {1, 1, 0}, {-1, 1, 0}, {0, 1, 1}, {0, 1, -1}}},
        [&](const Vec3& part) { return shot.collision.IsLineFree(eye, target.Place() + part * size / 2); });
  };
  FromAnyEye(shot, [&](const Vec3& eye) {
    finding.distance = isBullet ? Distance(eye, shot.point) : std::max(Distance(eye, target.Place()) - size, 0.f);
    if (!isBullet && finding.distance > shot.weapon.sent.LongRange + kReachLeeway) return false;
    finding.verdict = sees(eye) ? Verdict::Fair : Verdict::BehindWall;
    return finding.verdict == Verdict::Fair;
  });
  return finding;
}

bool Referee::Reaches(const MapCollision& collision, const Vec3& blast, const Vec3& feet) {
  const Vec3 middle = Above(blast, kAnkleHeight);  // above the ground, which would block the rays
  return collision.IsLineFree(middle, Above(feet, kEyeHeight)) ||
         collision.IsLineFree(middle, Above(feet, kChestHeight));
}

float Referee::DistanceToBody(const Vec3& point, const Vec3& feet) {
  return Distance(point, NearestOnBody(point, feet));
}

float Referee::DistanceToTossed(const Vec3& hand, const Vec3& feet) {
  const Vec3 way = feet - hand;
  return Vec3{way.x, std::max(way.y, 0.f), way.z}.Length();
}

bool Referee::IsValidPosition(const Vec3& point) {
  constexpr float kMaxCoordinate = 100'000;
  return point.Length() < kMaxCoordinate;
}

bool Referee::Sees(const MapCollision& collision, const Vec3& viewer, const Vec3& seen) {
  return SeesAnyPart(Above(viewer, kEyeHeight), seen,
                     [&](const Vec3& from, const Vec3& to) { return collision.IsLineFree(from, to); });
}

bool Conduct::CountFoul(Verdict foul, int now) {
  constexpr int kSpanMSec = 10'000, kQuietMSec = 1000;
  const int maxFouls = static_cast<int>(_times.size());
  _times[_count++ % maxFouls] = now;
  _lastFoul = foul;
  _isCheating |= _count >= maxFouls && now - _times[_count % maxFouls] <= kSpanMSec;
  if (now < _quietUntil) return false;
  _quietUntil = now + kQuietMSec;
  return true;
}

}  // namespace backend
