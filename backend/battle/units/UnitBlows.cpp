// Blows: explosions, and the repeated damage of fires and clouds. The owner's client reports which targets are within
// reach. This file decides what happens to them.

#include "backend/battle/ServerConfig.h"
#include "backend/battle/fight/Fight.h"
#include "engine/physics/Sweep.h"
#include "game/net/battle/responses/UnitResponses.h"

using namespace engine;
using namespace battle;

namespace backend {

namespace {

// Returns the fraction of the damage at this distance from the centre. 1 within a third of the radius, then decreasing.
float ShareOfBlast(float distance, float radius) {
  constexpr float kFullDamageRadiusShare = 1.f / 3, kDamageShareAtEdge = 0.2f;
  return Lerp(1.f, kDamageShareAtEdge, InverseLerp(radius * kFullDamageRadiusShare, radius, distance));
}

float DistanceToPath(const Vec3& point, const std::vector<Vector3Time>& path) {
  float nearest = std::numeric_limits<float>::max();
  for (size_t i = 1; i < path.size(); ++i) {
    nearest = std::min(nearest, Distance(point, NearestOnSegment(point, path[i - 1].Position, path[i].Position)));
  }
  return nearest;
}

// Whether no wall is between the two points. Ignores the last `toleranceMetres`, because `to` can be on a wall. Also
// tries starting points beside `from`: the shooter aims from his eyes, so the muzzle may be behind a corner.
bool IsWayFree(const MapCollision& collision, const Vec3& from, const Vec3& to, float toleranceMetres) {
  constexpr float kSideMetres = 0.5f;
  const Vec3 way = to - from, ahead = way.Normalized();
  const Vec3 end = to - ahead * std::min(way.Length(), toleranceMetres), side = Cross(ahead, Vec3::Up()) * kSideMetres;
  return std::ranges::any_of(std::array{from, from + side, from - side, from + Vec3::Up() * kSideMetres},
                             [&](const Vec3& start) { return collision.IsLineFree(start, end); });
}

template <class Target>
bool HasDuplicates(const std::vector<Target>& claims) {
  constexpr size_t kMaxTargets = 64;
  return claims.size() > kMaxTargets || std::ranges::any_of(claims, [&](const Target& one) {
           return std::ranges::count_if(claims, [&](const Target& other) {
                    return other.TargetID == one.TargetID && other.TargetType == one.TargetType;
                  }) > 1;
         });
}

}  // namespace

Verdict Units::JudgeBlow(const Unit& unit, const Vec3& point) const {
  // The client's clock may be ahead by kClockToleranceMSec. The unit may explode up to kToleranceMetres from a position
  // where it was within the last kSeenLateMSec.
  constexpr int kClockToleranceMSec = 300, kSeenLateMSec = 1000;
  constexpr float kToleranceMetres = 3;
  if (!Referee::IsValidPosition(point)) return Verdict::NotFinite;
  if (unit.kind->blow == BlowEffect::None || unit.blowsLeft <= 0) return Verdict::NotInHand;
  if (_fight._now < unit.blowsFrom - kClockToleranceMSec || (unit.kind->blowsAsWreck && !unit.isBroken))
    return Verdict::TooEarly;
  const BattleUnitDataContract& record = unit.record;
  if (record.ThrowOriginData) {
    // A fire or a cloud does damage several times, always at the same place.
    if (unit.blownAt && Distance(*unit.blownAt, point) > kToleranceMetres) return Verdict::OutOfReach;
    const Vec3 way = point - record.ThrowOriginData->Origin;
    const bool isInReach = Vec2{way.x, way.z}.Length() <= kToleranceMetres + FurthestFlight(unit);
    return isInReach && IsOnThrowPath(unit, point) ? Verdict::Fair : Verdict::OutOfReach;
  }
  if (const auto& path = record.MoveVector3TimeTrajectory; !path.empty()) {
    // Bombs explode where they land. A rocket may also explode beside a fighter on its way.
    const bool isRocket = unit.kind->type == BattleUnitType::Rocket;
    const float distance = isRocket ? DistanceToPath(point, path) : Distance(point, path.back().Position);
    if (distance > kToleranceMetres) return Verdict::OutOfReach;
    // A rocket that has missed everything explodes outside of the map, where it hurts nobody.
    if (!isRocket || !IsNearMap(point)) return Verdict::Fair;
    const bool hasComeHere = Distance(path.front().Position, point) <= kToleranceMetres + FurthestFlight(unit) &&
                             IsWayFree(_fight._collision, path.front().Position, point, kToleranceMetres);
    return hasComeHere ? Verdict::Fair : Verdict::OutOfReach;
  }
  const bool wasThere = unit.moveHistory.Any(_fight._now - kSeenLateMSec, [&](const Vec3& place) {
    return Distance(place, point) <= kToleranceMetres + unit.kind->size;
  });
  return wasThere || unit.CanHaveFlownTo(point, _fight._now) ? Verdict::Fair : Verdict::OutOfReach;
}

std::vector<Vec3> Units::FindThrowPath(const Unit& unit) const {
  const BattleUnitDataContract& record = unit.record;
  const GrenadeType type = unit.kind->grenade;
  const auto id = static_cast<int16_t>(record.GrenadeID.value_or(0));
  const ThrowTrajectoryConfig* const config = record.Type != BattleUnitType::Grenade ? ThrowFlights().Get(record.Type)
                                              : record.IsGrenadeLauncherGrenade.value_or(false)
                                                  ? ThrowFlights().GetForGrenadeLauncher(type, id)
                                                  : ThrowFlights().Get(type, id);
  ThrowTrajectoryConfig flight = *config;
  if (record.Velocity) flight.Velocity = record.Velocity->Units();
  if (!unit.kind->isLaid) flight.SimulationDurationMSec = record.BlowDelayMSec.value_or(flight.SimulationDurationMSec);
  const auto cast = [this](const Vec3& from, const Vec3& step) {
    return _fight._collision.FindBounce(from, step, ThrowFlight::kBallRadius);
  };
  return ThrowFlight::Simulate(record.ThrowOriginData->Origin, record.ThrowOriginData->Direction, flight, cast).places;
}

// Whether the point is near the path of the throw, and no wall separates them. A mine jumps before it explodes, and a
// bounce may differ where the server's geometry is a little coarser than the client's.
bool Units::IsOnThrowPath(const Unit& unit, const Vec3& point) const {
  constexpr float kOnPathMetres = 0.1f, kToleranceMetres = 2;
  const Vec3 aboveGround = point + Vec3::Up() * kOnPathMetres;  // above the ground, which would count as a wall
  const std::vector<Vec3>& path = unit.throwPath;
  for (size_t i = 0; i < path.size(); ++i) {
    const Vec3 nearest = NearestOnSegment(point, path[i > 0 ? i - 1 : 0], path[i]);
    const float distance = Distance(point, nearest);
    if (distance <= kOnPathMetres) return true;
    if (distance <= kToleranceMetres && _fight._collision.IsLineFree(nearest, aboveGround)) return true;
  }
  return false;
}

// Returns how far the unit can have flown by now. Allows for some more time, because the message about the throw may
// have been delayed.
float Units::FurthestFlight(const Unit& unit) const {
  constexpr float kMaxDelaySeconds = 0.6f, kSpeedTolerance = 1.25f;
  const float seconds = std::min(_fight._now - unit.flewFrom, unit.fliesForMSec) * 0.001f;
  return unit.flightSpeed * kSpeedTolerance * (seconds + kMaxDelaySeconds);
}

// Handles the explosion of a unit. The owner gets the response and the others the event, never both, because each
// client subtracts the damage that it receives.
void Units::Blow(Fighter& owner, const BattleUnitBlowRequest& request) {
  BattleUnitBlowResponse response;
  response.UnitID = request.UnitID;
  response.BotActorNr = owner.BotNumber();
  response.BlowPos = request.BlowPoint;
  Unit* const unit = FindOwn(owner, request.UnitID);
  const Verdict verdict = !unit                                ? Verdict::Void
                          : HasDuplicates(request.BlowTargets) ? Verdict::TooManyTargets
                                                               : JudgeBlow(*unit, request.BlowPoint);
  if (!unit || !_fight.Accept(owner, verdict)) {
    _fight._clients.Answer(owner.clientActor,
                           ResponseOf(response, unit ? ReturnCode::InvalidOperation : ReturnCode::Overtaken));
    // End the unit here, because the owner's client considers it exploded and will not report its end.
    if (unit) End(request.UnitID, DestroyReason::Utilized);
    return;
  }

  const bool isCluster = unit->kind->grenade == GrenadeType::ClusterExplosive;
  const bool isFirst = !std::exchange(unit->blownAt, request.BlowPoint);
  --unit->blowsLeft;
  if (!isCluster || isFirst) response.ShotTargets = Blast(owner, *unit, request.BlowPoint, request.BlowTargets);
  unit->endsAt = _fight._now + BattleTime::kMaxBlowReportDelayMSec;
  if (unit->blowsIntervalMSec > 0 && unit->blowsLeft > 0) {
    // The client may report this blow a little too early. The next interval still starts when the blow was due.
    unit->blowsFrom = (isFirst ? _fight._now : std::max(unit->blowsFrom, _fight._now)) + unit->blowsIntervalMSec;
    unit->endsAt += unit->blowsIntervalMSec;
    response.NextTimeToBlow = _fight.OnServersClock(unit->blowsFrom);
  }
  _fight._clients.Confirm(owner.clientActor, response,
                          BattleUnitBlowEvent{.UnitID = unit->ID(),
                                              .HitPoint = request.BlowPoint,
                                              .ShotTargets = response.ShotTargets,
                                              .NextTimeToBlow = response.NextTimeToBlow});
  if (isCluster && request.ThrowOriginDataForChildBattleUnit) {
    LaunchChild(owner, *unit, request.BlowPoint, *request.ThrowOriginDataForChildBattleUnit);
  }
  const bool isOver = unit->kind->endsWithBlow;
  _fight.ApplyPendingDeaths();
  if (isOver) End(request.UnitID, DestroyReason::Utilized);
}

std::vector<BattleUnitShotTarget> Units::Blast(Fighter& owner, const Unit& unit, const Vec3& point,
                                               std::vector<BattleUnitShotTarget> claims) {
  // The owner takes damage even if his client does not name him.
  const bool hurtsOwner =
      !unit.kind->sparesOwner && (unit.kind->blow == BlowEffect::Blast || unit.kind->blow == BlowEffect::Burn);
  const auto isOwner = [&](const BattleUnitShotTarget& claim) {
    return claim.TargetType == ShotTargetType::PLAYER && claim.TargetID == owner.actor;
  };
  if (hurtsOwner && std::ranges::none_of(claims, isOwner)) claims.push_back({owner.actor, ShotTargetType::PLAYER});

  std::vector<BattleUnitShotTarget> hits;
  Verdict worst = Verdict::Fair;
  for (const BattleUnitShotTarget& claim : claims) {
    std::optional<BattleUnitShotTarget> hit;
    if (claim.TargetType == ShotTargetType::PLAYER) {
      Fighter* const victim = _fight.Find(static_cast<uint8_t>(claim.TargetID));
      const bool isMeant = victim && victim->life &&
                           (victim == &owner ? !unit.kind->sparesOwner : _fight._rules->AreEnemies(owner, *victim));
      if (isMeant) hit = BlastFighter(unit, point, *victim, claim.HitZone, worst);
    } else if (claim.TargetType == ShotTargetType::BATTLE_UNIT) {
      Unit* const victim = FindUnit(claim.TargetID);
      if (victim && victim != &unit) hit = BlastUnit(unit, point, *victim, worst);
    }
    if (hit) hits.push_back(*hit);
  }
  _fight.Accept(owner, worst);
  return hits;
}

std::optional<BattleUnitShotTarget> Units::BlastFighter(const Unit& unit, const Vec3& point, Fighter& victim,
                                                        PlayerHitZone claimed, Verdict& worst) {
  // A client commits a foul if it reports a fighter as a target who is further away than kMaxLookFactor times the
  // radius plus kToleranceMetres. It may see the fighter where he was up to kSeenLateMSec ago. The owner takes only the
  // fraction kOwnersShare of the damage.
  constexpr float kMaxLookFactor = 1.5f, kToleranceMetres = 1.5f, kOwnersShare = 0.5f;
  constexpr int kSeenLateMSec = 350;
  const float radius = unit.blast.radius;
  float distance = std::numeric_limits<float>::max();
  Vec3 feet;
  victim.life->moveHistory.Any(_fight._now - kSeenLateMSec, [&](const Vec3& place) {
    const float candidate = Referee::DistanceToBody(point, place);
    if (candidate < distance) distance = candidate, feet = place;
    return false;
  });
  if (distance > radius * kMaxLookFactor + kToleranceMetres && victim.actor != unit.Owner()) {
    worst = std::max(worst, Verdict::NobodyThere);
  }
  if (distance > radius || victim.IsShielded(_fight._now)) return std::nullopt;
  if (!Referee::Reaches(_fight._collision, point, feet)) return std::nullopt;

  Cause cause = CauseOf(unit);
  cause.direction = (feet + Vec3::Up() - point).Normalized();
  if (unit.kind->blow == BlowEffect::Blind) {
    constexpr uint8_t kBlindness = 8;
    const bool isWhole = claimed == PlayerHitZone::HEAD;
    if (!isWhole && claimed != PlayerHitZone::NUTS) return std::nullopt;
    const ImpactStats whole{kBlindness, 3000, 0, 100}, half{kBlindness, 1000, 0, 50};
    _fight.ApplyImpact(victim, isWhole ? whole : half, cause);
    return BattleUnitShotTarget{victim.actor, ShotTargetType::PLAYER, claimed};
  }
  const bool burns = unit.kind->blow == BlowEffect::Burn;
  const float share = burns ? unit.blowsIntervalMSec * 0.001f : ShareOfBlast(distance, radius);
  const Protection& protection = victim.gear.protection;
  const Vitals lost =
      _fight.Hurt(victim,
                  {.base = unit.blast.damage * share * (victim.actor == unit.Owner() ? kOwnersShare : 1),
                   .bonus = unit.blast.bonus,
                   .protection = protection.all + protection.blasts,
                   .penetration = 1},
                  cause);
  if (lost.Total() == 0) return std::nullopt;
  if (unit.blast.impact) _fight.ApplyImpact(victim, *unit.blast.impact, cause);
  return BattleUnitShotTarget{victim.actor, ShotTargetType::PLAYER, PlayerHitZone::BASE, lost.health, lost.armour};
}

std::optional<BattleUnitShotTarget> Units::BlastUnit(const Unit& unit, const Vec3& point, Unit& victim,
                                                     Verdict& worst) {
  constexpr float kMaxLookFactor = 1.5f, kToleranceMetres = 1.5f;
  const bool isFire = victim.kind->grenade == GrenadeType::Fire;
  const bool putsOut = isFire && (unit.kind->blow == BlowEffect::Smother || unit.kind->grenade == GrenadeType::Toxic);
  if (putsOut) {
    const Vec3 fire = victim.blownAt.value_or(victim.moveHistory.Place());
    if (Distance(fire, point) > unit.blast.radius + kToleranceMetres) {
      worst = std::max(worst, Verdict::NobodyThere);
      return std::nullopt;
    }
    victim.endsAt = _fight._now;
    victim.endsBy = DestroyReason::SuppressedByOtherUnit;
    return BattleUnitShotTarget{victim.ID(), ShotTargetType::BATTLE_UNIT};
  }
  if (!victim.kind->isTarget || victim.isBroken || unit.kind->blow == BlowEffect::Smother) return std::nullopt;
  const Fighter* const owner = _fight.Find(unit.Owner());
  if (!owner || (victim.Owner() != owner->actor && !AreEnemies(*owner, victim))) return std::nullopt;

  const float distance = std::max(Distance(MoveHistoryOf(victim).Place(), point) - victim.kind->size, 0.f);
  if (distance > unit.blast.radius * kMaxLookFactor + kToleranceMetres) worst = std::max(worst, Verdict::NobodyThere);
  if (distance > unit.blast.radius) return std::nullopt;
  const float share =
      unit.kind->blow == BlowEffect::Burn ? unit.blowsIntervalMSec * 0.001f : ShareOfBlast(distance, unit.blast.radius);
  const Vitals lost = Hurt(victim, unit.blast.damage * share * (1 + unit.blast.bonus));
  if (lost.Total() == 0) return std::nullopt;
  return BattleUnitShotTarget{victim.ID(), ShotTargetType::BATTLE_UNIT, PlayerHitZone::BASE, lost.health, lost.armour};
}

// Subtracts the damage from the unit's health, or from its armour if it is a shield, which has no health. Returns what
// the unit has lost.
Vitals Units::Hurt(Unit& victim, float damage) {
  BattleUnitDataContract& record = victim.record;
  const bool hasHealth = record.MaxHealth.value_or(0) > 0;
  int16_t& left =
      (hasHealth ? record.Health : record.Armor).emplace((hasHealth ? record.Health : record.Armor).value_or(0));
  if (left <= 0 || damage <= 0) return {};
  const int lost = std::min<int>(left, std::max(RoundToInt(damage), 1));
  left = static_cast<int16_t>(left - lost);
  victim.isDestructionPending = left == 0;
  return hasHealth ? Vitals{lost, 0} : Vitals{0, lost};
}

// Launches a bomblet of a cluster grenade. All clients calculate the same flight from its origin.
void Units::LaunchChild(const Fighter& owner, const Unit& parent, const Vec3& point,
                        const BattleUnitThrowOriginData& origin) {
  constexpr float kToleranceMetres = 3;
  const ThrowTrajectoryConfig& flight = Tuning::Get().bomblets;
  const bool isFromThere =
      Referee::IsValidPosition(origin.Origin) && Distance(origin.Origin, point) <= kToleranceMetres;
  if (!isFromThere || !Referee::IsValidPosition(origin.Direction)) return;
  Unit child{.kind = &UnitKind::Of(BattleUnitType::ClusterExplosiveGrenadeChild), .blast = parent.blast};
  const int explodesAt = _fight._now + flight.SimulationDurationMSec;
  child.record = {
      .Type = child.kind->type,
      .ThrowOriginData = BattleUnitThrowOriginData{_fight.OnServersClock(_fight._now), origin.Origin, origin.Direction},
      .GrenadeID = parent.record.GrenadeID,
      .TimeToBlow = _fight.OnServersClock(explodesAt),
      .BlowRadius = parent.blast.radius};
  child.blowsFrom = explodesAt;
  child.flightSpeed = MetresASecond(flight.Velocity, flight);
  child.flewFrom = _fight._now;
  child.endsAt = explodesAt + BattleTime::kMaxBlowReportDelayMSec;
  Launch(owner, std::move(child));
}

void Units::Explode(int16_t id, const Vec3& place, float damage, float radius) {
  const Unit* const bomb = FindUnit(id);
  if (!bomb) return;
  BattleUnitBlowEvent event{.UnitID = id, .HitPoint = place};
  for (Fighter& victim : _fight._fighters) {
    if (!victim.life) continue;
    const Vec3 feet = victim.life->moveHistory.Place();
    const float distance = Referee::DistanceToBody(place, feet);
    if (distance > radius) continue;
    Cause cause = CauseOf(*bomb);
    cause.direction = (feet + Vec3::Up() - place).Normalized();
    const Vitals lost = _fight.Hurt(victim, {.base = damage * ShareOfBlast(distance, radius), .penetration = 1}, cause);
    if (lost.Total() == 0) continue;
    event.ShotTargets.push_back({victim.actor, ShotTargetType::PLAYER, PlayerHitZone::BASE, lost.health, lost.armour});
  }
  _fight._clients.SendToAll(MessageOf(event));
  _fight.ApplyPendingDeaths();
}

}  // namespace backend
