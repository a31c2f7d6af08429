#include "backend/battle/fight/Referee.h"

#include <algorithm>

#include "engine/physics/Sweep.h"

using namespace engine;

namespace backend {

namespace {

using Referee::Finding;
using Referee::kChestHeight;
using Referee::kEyeHeight;

// Metres.
constexpr float kBodyHeight = 1.9f, kBodyRadius = 0.9f, kCrouchedEyeHeight = 1, kAnkleHeight = 0.2f;
constexpr float kLowestHead = 0.8f, kOriginLeeway = 1.5f, kReachLeeway = 1.5f, kSkin = 0.1f;

Vec3 Above(const Vec3& feet, float height) {
  return feet + Vec3::Up() * height;
}

// A shooter sees the others about 200 ms late. Nobody is hit where he was longer ago than the second figure.
constexpr int kSeenLate = 350, kLongestRewind = 600;

int SeenSince(const Referee::Shot& shot) {
  return std::max(shot.time - kSeenLate, shot.now - kLongestRewind);
}

int FiredSince(const Referee::Shot& shot) {
  constexpr int kCameraLag = 400;
  return shot.time - kCameraLag;
}

// Whether test(eye) holds for a place from which the shot may have come.
bool FromAnyEye(const Referee::Shot& shot, const auto& test) {
  if (shot.origin) return test(*shot.origin);
  const bool isOnTrail = shot.shooter.Any(FiredSince(shot), [&](const Vec3& feet) {
    return test(Above(feet, kEyeHeight)) || test(Above(feet, kCrouchedEyeHeight));
  });
  if (isOnTrail) return true;
  // The move that took him round a corner may be late, or lost.
  constexpr float kStep = 0.75f;
  const Vec3 eye = Above(shot.shooter.Place(), kEyeHeight);
  return std::ranges::any_of(std::array<Vec3, 4>{{{kStep, 0, 0}, {-kStep, 0, 0}, {0, 0, kStep}, {0, 0, -kStep}}},
                             [&](const Vec3& step) { return shot.walls.IsFree(eye, eye + step) && test(eye + step); });
}

bool SeesAnyPart(const MapWalls& walls, const Vec3& eye, const Vec3& feet) {
  return std::ranges::any_of(std::array{kChestHeight, kEyeHeight, kAnkleHeight},
                             [&](float height) { return walls.IsFree(eye, Above(feet, height)); });
}

Vec3 NearestOnBody(const Vec3& point, const Vec3& feet) {
  return NearestOnSegment(point, feet, Above(feet, kBodyHeight));
}

Finding JudgeBullet(const Referee::Shot& shot, const Trail& target, PlayerHitZone claimed) {
  bool wasThere = false;
  const bool isAsClaimed = target.Any(SeenSince(shot), [&](const Vec3& feet) {
    if (Distance(shot.point, NearestOnBody(shot.point, feet)) > kBodyRadius) return false;
    wasThere = true;
    return claimed != PlayerHitZone::HEAD || shot.point.y - feet.y >= kLowestHead;
  });
  if (!wasThere) return {Verdict::NobodyThere};

  Finding finding{.zone = isAsClaimed ? claimed : PlayerHitZone::BASE};
  const bool isFree = FromAnyEye(shot, [&](const Vec3& eye) {
    finding.distance = Distance(eye, shot.point);
    return shot.walls.IsFree(eye, MoveTowards(shot.point, eye, kSkin));
  });
  return isFree ? finding : Finding{Verdict::BehindWall};
}

// Half the width of what pellets, a blade or a spray cover, in degrees.
float HalfAngleOf(const WeaponFigures& weapon) {
  constexpr float kInTheAir = 5;
  if (weapon.kind.aim == Aim::Blade) return 90;
  if (weapon.kind.aim == Aim::Spray) return weapon.kind.cone * kRadToDeg;
  // The first pellet, by which the cone is laid, may have strayed one way and this one the other.
  return 2 * std::max(weapon.sent.MaxStand, kInTheAir);
}

bool IsInCone(const Vec3& eye, const Vec3& direction, float halfAngle, const Vec3& feet) {
  const Vec3 aimedAt = eye + direction.Normalized() * Distance(eye, Above(feet, kChestHeight));
  const Vec3 toBody = NearestOnBody(aimedAt, feet) - eye;
  const float widening = std::asin(std::min(kBodyRadius / std::max(toBody.Length(), kSkin), 1.f)) * kRadToDeg;
  return Angle(direction, toBody) <= halfAngle + widening;
}

// These name no point for each target.
Finding JudgeSweep(const Referee::Shot& shot, const Trail& target, PlayerHitZone claimed) {
  const WeaponFigures& weapon = shot.weapon;
  const bool isPellet = weapon.kind.aim == Aim::Pellets;
  const float range = weapon.sent.LongRange, halfAngle = HalfAngleOf(weapon);
  // The rays of guns and sprays go further than they hurt.
  Finding finding{weapon.kind.aim == Aim::Blade ? Verdict::OutOfReach : Verdict::Void};
  FromAnyEye(shot, [&](const Vec3& eye) {
    const Vec3 direction = weapon.kind.aim == Aim::Blade ? shot.facing : shot.point - eye;
    return target.Any(SeenSince(shot), [&](const Vec3& feet) {
      const float distance = Distance(eye, NearestOnBody(eye, feet));
      if (distance > range + kReachLeeway) return false;
      if (!IsInCone(eye, direction, halfAngle, feet)) {
        if (finding.verdict != Verdict::BehindWall) finding.verdict = Verdict::NobodyThere;
        return false;
      }
      finding = {SeesAnyPart(shot.walls, eye, feet) ? Verdict::Fair : Verdict::BehindWall,
                 isPellet ? distance : std::min(distance, range), isPellet ? claimed : PlayerHitZone::BASE};
      return finding.verdict == Verdict::Fair;
    });
  });
  return finding;
}

}  // namespace

Verdict Referee::Excused(Verdict verdict, int time, int now) {
  return IsFoul(verdict) && now - time > kLongestRewind - kSeenLate ? Verdict::Void : verdict;
}

Verdict Referee::JudgeOrigin(const Shot& shot) {
  if (!shot.origin) return Verdict::Fair;
  const bool wasThere = shot.shooter.Any(FiredSince(shot), [&](const Vec3& feet) {
    return Distance(*shot.origin, Above(feet, kEyeHeight)) <= kOriginLeeway;
  });
  return wasThere ? Verdict::Fair : Verdict::WrongOrigin;
}

Finding Referee::JudgeHit(const Shot& shot, const Trail& target, PlayerHitZone claimed) {
  const auto judge = shot.weapon.kind.aim == Aim::Bullet ? &JudgeBullet : &JudgeSweep;
  const Finding finding = judge(shot, target, claimed);
  // It may have been meant for his last life, of which the trail knows nothing.
  const bool hasJustSpawned = target.BeganAt() > SeenSince(shot);
  return IsFoul(finding.verdict) && hasJustSpawned ? Finding{Verdict::Void} : finding;
}

bool Referee::Sees(const MapWalls& walls, const Vec3& viewer, const Vec3& seen) {
  return SeesAnyPart(walls, Above(viewer, kEyeHeight), seen);
}

bool Conduct::CountFoul(Verdict foul, int now) {
  constexpr int kSpanMSec = 10'000, kQuietMSec = 1000;
  const int most = static_cast<int>(_times.size());
  _times[_count++ % most] = now;
  _last = foul;
  _isCheating |= _count >= most && now - _times[_count % most] <= kSpanMSec;
  if (now < _quietUntil) return false;
  _quietUntil = now + kQuietMSec;
  return true;
}

}  // namespace backend
