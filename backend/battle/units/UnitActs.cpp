// Operations of clients about the units that they run.

#include "backend/battle/fight/Fight.h"
#include "engine/physics/Sweep.h"
#include "game/net/battle/responses/UnitResponses.h"

using namespace engine;
using namespace battle;

namespace backend {

namespace {

Bounds Expanded(const Bounds& box, float metres) {
  return {box.center, box.extents + Vec3::One() * metres};
}

// Whether the path has a valid length and valid positions.
bool IsValidPath(const std::vector<Vector3Time>& points) {
  constexpr size_t kMaxPoints = 256;
  return points.size() > 1 && points.size() <= kMaxPoints &&
         std::ranges::all_of(points, [](const Vector3Time& point) { return Referee::IsValidPosition(point.Position); });
}

// FlightMSecOf returns the duration of a path, and LengthOf its length in metres.
int FlightMSecOf(const std::vector<Vector3Time>& path) {
  return BattleTime::Of(path.back().Timestamp).SignedMSecSince(BattleTime::Of(path.front().Timestamp));
}
float LengthOf(const std::vector<Vector3Time>& path) {
  float length = 0;
  for (size_t i = 1; i < path.size(); ++i) length += Distance(path[i - 1].Position, path[i].Position);
  return length;
}

// Whether the place is near the path of a plane. The path is a quadratic curve with MiddlePoint as its control point.
// The plane continues beyond its end until it is removed.
bool IsOnLine(const Vec3& place, const auto& line) {
  constexpr float kToleranceMetres = 15, kMaxProgress = 1.1f;
  constexpr int kSteps = 24;
  Vec3 last = line.StartPoint;
  for (int step = 1; step <= kSteps; ++step) {
    const float progress = kMaxProgress * static_cast<float>(step) / kSteps, rest = 1 - progress;
    const Vec3 next = line.StartPoint * (rest * rest) + line.MiddlePoint * (2 * progress * rest) +
                      line.TargetPoint * (progress * progress);
    if (Distance(place, NearestOnSegment(place, last, next)) <= kToleranceMetres) return true;
    last = next;
  }
  return false;
}

bool IsWhereItFlies(BattleUnitType type, const Vec3& place, const MapPlaces& map) {
  const auto isOnAny = [&](const auto& lines) {
    return lines.empty() || std::ranges::any_of(lines, [&](const auto& line) { return IsOnLine(place, line); });
  };
  if (type == BattleUnitType::MGPlane) return isOnAny(map.MGPlanes);
  if (type == BattleUnitType::PlaneBombingLine) return isOnAny(map.BombingLines);
  return true;
}

// Whether a shot from `from` can land at `to`. A bomb must land below its plane, and an artillery rocket near the line
// from its battery to the battery's target.
bool IsWhereItFires(BattleUnitType type, const Vec3& from, const Vec3& to, const MapPlaces& map) {
  // A shot may land up to kToleranceMetres beside its target area. A bomb may land further away, by kDriftPerMetre for
  // each metre that it falls, because a tilted plane throws its bombs sideways.
  constexpr float kToleranceMetres = 5, kDriftPerMetre = 0.5f;
  const auto level = [](const Vec3& place) { return Vec3{place.x, 0, place.z}; };
  if (type == BattleUnitType::PlaneBombingLine) {
    return Distance(level(from), level(to)) <= kToleranceMetres + (from.y - to.y) * kDriftPerMetre;
  }
  const auto battery = std::ranges::min_element(
      map.RocketArtillery, {}, [&](const RocketArtilleryWaypoints& other) { return Distance(other.StartPoint, from); });
  if (battery == map.RocketArtillery.end()) return true;
  const Vec3 nearest = NearestOnSegment(level(to), level(battery->StartPoint), level(battery->TargetPoint));
  return Distance(level(to), nearest) <= kToleranceMetres + battery->Radius;
}

}  // namespace

// Moves a unit to the position that its owner's client reports in every frame. The other clients only get the last move
// of each tick.
void Units::Move(Fighter& owner, const BattleUnitMoveRequest& request) {
  Unit* const unit = FindOwn(owner, request.UnitID);
  if (!unit || !_fight.Accept(owner, unit->kind->moves ? Verdict::Fair : Verdict::NotHis)) return;
  BattleUnitDataContract& record = unit->record;
  if (request.Position) {
    const bool stands = unit->kind->topSpeed <= 0 && !record.MoveSpeed;
    const MapPlaces* const map = _fight.Places();
    const bool isAstray = map && !IsWhereItFlies(record.Type, *request.Position, *map);
    const Verdict step = !Referee::IsValidPosition(*request.Position) ? Verdict::NotFinite
                         : stands                                     ? Verdict::TooFast
                         : isAstray                                   ? Verdict::OutOfReach
                                    : unit->moveHistory.StepTo(*request.Position, _fight._now);
    if (!_fight.Accept(owner, step)) return;
    record.Position = request.Position;
  }
  if (request.Rotation) record.Rotation = request.Rotation;
  BattleUnitMoveEvent& move = unit->unsentMove ? *unit->unsentMove : unit->unsentMove.emplace();
  move.UnitID = unit->ID();
  move.ActorNr = owner.actor;
  move.Timestamp = request.Timestamp;
  if (request.Position) move.Position = request.Position;
  if (request.Rotation) move.Rotation = request.Rotation;
}

// Handles a unit's shot. The event goes to all clients, including the owner's, because they subtract the unit's round
// when they receive it.
void Units::Shoot(Fighter& owner, const BattleUnitShotRequest& request) {
  Unit* const unit = FindOwn(owner, request.UnitID);
  if (!unit || !_fight.Accept(owner, unit->gun && unit->kind->shoots ? Verdict::Fair : Verdict::NotInHand)) return;
  if (!_fight.Accept(owner, Referee::IsValidPosition(request.ShotOrigin) && Referee::IsValidPosition(request.HitPoint)
                                ? Verdict::Fair
                                : Verdict::NotFinite)) {
    return;
  }
  const int time = _fight.TimeOfAction(owner, request.Timestamp);
  if (unit->isBroken || unit->rounds <= 0) return;
  const bool isEarly = time < unit->nextShot - BattleTime::kEarlyToleranceMSec;
  if (!_fight.Accept(owner, Referee::Excused(isEarly ? Verdict::TooEarly : Verdict::Fair, time, _fight._now))) return;
  unit->nextShot = std::max(unit->nextShot, time) + unit->gun->sent.ShotInterval;
  --unit->rounds;

  BattleUnitShotEvent echo{.UnitID = unit->ID(),
                           .ShotOrigin = request.ShotOrigin,
                           .HitPoint = request.HitPoint,
                           .WeaponType = request.WeaponType,
                           .ActorNr = owner.actor};
  if (request.HitNormal && Referee::IsValidPosition(*request.HitNormal)) echo.HitNormal = request.HitNormal;
  if (const auto hit = LandShot(owner, *unit, request, time)) echo.ShotTarget = hit;
  _fight._clients.SendToAll(MessageOf(echo));
  if (unit->rounds == 0 && unit->kind->endsWithRounds) {
    unit->endsAt = _fight._now;
    unit->endsBy = DestroyReason::HasNoAmmo;
  }
  _fight.ApplyPendingDeaths();
}

// Returns the damage that the shot has done, or nothing if the hit is doubtful.
std::optional<BattleUnitShotTarget> Units::LandShot(Fighter& owner, const Unit& unit,
                                                    const BattleUnitShotRequest& request, int time) {
  constexpr float kMuzzleToleranceMetres = 3;
  const BattleUnitShotTarget& claim = request.ShotTarget;
  if (claim.TargetType != ShotTargetType::PLAYER && claim.TargetType != ShotTargetType::BATTLE_UNIT) return claim;
  const bool isFromHere = MoveHistoryOf(unit).Any(time - 1000, [&](const Vec3& place) {
    return Distance(place, request.ShotOrigin) <= unit.kind->size + kMuzzleToleranceMetres;
  });
  if (!_fight.Accept(owner, Referee::Excused(isFromHere ? Verdict::Fair : Verdict::WrongOrigin, time, _fight._now))) {
    return std::nullopt;
  }
  const Referee::Shot shot{*unit.gun,   unit.moveHistory,   _fight._collision, time,
                           _fight._now, request.ShotOrigin, request.HitPoint,  request.HitPoint - request.ShotOrigin};
  if (claim.TargetType == ShotTargetType::BATTLE_UNIT) {
    const auto hit = TakeShot(owner, shot, {claim.TargetID, claim.TargetType, claim.HitZone});
    return hit ? std::optional(BattleUnitShotTarget{hit->TargetID, hit->TargetType, hit->HitZone, hit->HealthDamage,
                                                    hit->EnergyDamage})
               : std::nullopt;
  }
  Fighter* const victim = _fight.Find(static_cast<uint8_t>(claim.TargetID));
  if (!victim || !victim->life || !_fight._rules->AreEnemies(owner, *victim)) return std::nullopt;
  const PlayerHitZone zone = EnumName(claim.HitZone).empty() ? PlayerHitZone::BASE : claim.HitZone;
  const Referee::Finding finding =
      Referee::JudgeHit(shot, victim->life->moveHistory, zone, victim->clientActor == owner.clientActor);
  if (!_fight.Accept(owner, Referee::Excused(finding.verdict, time, _fight._now))) return std::nullopt;
  Cause cause = CauseOf(unit);
  cause.zone = finding.zone;
  cause.direction = (victim->life->moveHistory.Place() - request.ShotOrigin).Normalized();
  const Vitals lost =
      _fight.Hurt(*victim, DamageFactorsOf(*unit.gun, finding.distance, finding.zone, victim->gear.protection), cause);
  if (lost.Total() == 0) return std::nullopt;
  if (unit.gun->impact) _fight.ApplyImpact(*victim, *unit.gun->impact, cause);
  return BattleUnitShotTarget{victim->actor, ShotTargetType::PLAYER, finding.zone, lost.health, lost.armour};
}

std::optional<ShotTarget> Units::TakeShot(Fighter& shooter, const Referee::Shot& shot, const ShotTarget& claim) {
  Unit* const unit = FindUnit(claim.TargetID);
  if (!unit || !unit->kind->isTarget || unit->isBroken || !AreEnemies(shooter, *unit)) return std::nullopt;
  const Referee::Finding finding = Referee::JudgeHit(shot, MoveHistoryOf(*unit), unit->kind->size);
  if (!_fight.Accept(shooter, Referee::Excused(finding.verdict, shot.time, _fight._now))) return std::nullopt;
  const DamageFactors force = DamageFactorsOf(shot.weapon, finding.distance, PlayerHitZone::BASE, {});
  const Vitals lost = Hurt(*unit, force.base * (1 + force.bonus));
  if (lost.Total() == 0) return std::nullopt;
  return ShotTarget{unit->ID(), ShotTargetType::BATTLE_UNIT, claim.HitZone, lost.health, lost.armour};
}

Verdict Units::JudgeSpecialShot(const Unit& unit, const std::vector<Vector3Time>& path) const {
  constexpr int kMaxFlightMSec = 20'000;
  constexpr float kMuzzleToleranceMetres = 5;
  constexpr float kMinShare = 0.8f;  // shortest flight that is accepted, as a fraction of the calculated duration
  const Vec3 &start = path.front().Position, &end = path.back().Position;
  const MapPlaces* const map = _fight.Places();
  const bool isNear = Distance(start, unit.moveHistory.Place()) <= unit.kind->size + kMuzzleToleranceMetres;
  const bool isAhead =
      (!map || IsWhereItFlies(unit.record.Type, start, *map)) && unit.CanHaveFlownTo(start, _fight._now);
  if (!isNear && !isAhead) return Verdict::WrongOrigin;
  const float speed = unit.record.CustomProjectileSpeed.value_or(0) * unit.kind->shotSpeedFactor;
  const int flight = FlightMSecOf(path);
  if (flight < 0 || flight > kMaxFlightMSec || flight * 0.001f * speed < LengthOf(path) * kMinShare) {
    return Verdict::TooEarly;
  }
  const bool isInReach = !map || (IsNearMap(end) && IsWhereItFires(unit.record.Type, start, end, *map));
  return isInReach ? Verdict::Fair : Verdict::OutOfReach;
}

bool Units::IsNearMap(const Vec3& place) const {
  constexpr float kMarginMetres = 10;
  const MapPlaces* const map = _fight.Places();
  return !map || Expanded({(map->Min + map->Max) * 0.5f, (map->Max - map->Min) * 0.5f}, kMarginMetres).Contains(place);
}

// Launches the bomb of a plane, or the rocket of an artillery. The projectile becomes a unit of its own, on the path
// that the client has calculated.
void Units::LaunchSpecialShot(Fighter& owner, const BattleUnitSpecialShotRequest& request) {
  constexpr int kMinIntervalMSec = 100;
  Unit* const unit = FindOwn(owner, request.UnitID);
  if (!unit ||
      !_fight.Accept(owner, unit->kind->launches != BattleUnitType::None ? Verdict::Fair : Verdict::NotInHand)) {
    return;
  }
  std::vector<Vector3Time> path = request.MoveTrajectory.value_or(std::vector<Vector3Time>());
  if (!_fight.Accept(owner, IsValidPath(path) ? Verdict::Fair : Verdict::NotFinite)) return;
  // After an interruption of the connection, several shots arrive together, and those that are older than a second all
  // get the same time. They then start one after another.
  const int time = std::max(_fight.TimeOfAction(owner, request.Timestamp), unit->nextShot);
  if (unit->shotsLeft <= 0) return;
  const bool isEarly = time > _fight._now + BattleTime::kEarlyToleranceMSec;
  if (!_fight.Accept(owner, isEarly ? Verdict::TooEarly : JudgeSpecialShot(*unit, path))) return;
  unit->nextShot = time + kMinIntervalMSec;
  --unit->shotsLeft;
  // The flight also starts at this time. Otherwise the client would report the explosion of a delayed projectile before
  // the server accepts it.
  const BattleTime fired = BattleTime::Of(path.front().Timestamp);
  for (Vector3Time& point : path) {
    point.Timestamp = _fight.OnServersClock(time + BattleTime::Of(point.Timestamp).SignedMSecSince(fired));
  }

  Unit projectile{.kind = &UnitKind::Of(unit->kind->launches), .blast = unit->blast};
  projectile.record = {.Type = unit->kind->launches,
                       .Position = path.front().Position,
                       .Rotation = request.Rotation,
                       .MoveVector3TimeTrajectory = path,
                       .MoveSpeed = unit->record.CustomProjectileSpeed,
                       .BlowRadius = unit->blast.radius,
                       .KillstreakID = unit->record.KillstreakID};
  projectile.blowsFrom = time + FlightMSecOf(path);
  projectile.endsAt = _fight._now + FlightMSecOf(path) + BattleTime::kMaxBlowReportDelayMSec;
  _fight._clients.SendToAll(MessageOf(BattleUnitSpecialShotEvent{unit->ID(), owner.actor}));
  Launch(owner, std::move(projectile));
}

// Makes a mine jump, because an enemy is near or its time is over. It explodes at the highest point.
void Units::Activate(Fighter& owner, const BattleUnitActivateRequest& request) {
  constexpr int kMaxJumpMSec = 2500;
  BattleUnitActivateResponse response;
  response.UnitID = request.UnitID;
  response.BotActorNr = owner.BotNumber();
  Unit* const unit = FindOwn(owner, request.UnitID);
  const bool isMine = unit && unit->kind->grenade == GrenadeType::Mine;
  if (!isMine || std::exchange(unit->isTriggered, true)) {
    // A bot's request is never refused, because a client does not read the bot's number in a refusal. It would conclude
    // that a request of its own player was refused.
    const ReturnCode answer = isMine || owner.IsBot() ? ReturnCode::Ok : ReturnCode::InvalidOperation;
    return _fight._clients.Answer(owner.clientActor, ResponseOf(response, answer));
  }
  unit->blowsFrom = _fight._now;
  unit->endsAt = _fight._now + kMaxJumpMSec + BattleTime::kMaxBlowReportDelayMSec;
  _fight._clients.Confirm(owner.clientActor, response, BattleUnitActivateEvent{unit->ID()});
}

void Units::Utilize(Fighter& owner, const BattleUnitUtilizeRequest& request) {
  if (FindOwn(owner, request.UnitID)) End(request.UnitID, DestroyReason::Utilized);
}

void Units::EnterDeathArea(Fighter& fighter, const EnterDeathAreaRequest& request) {
  constexpr float kToleranceMetres = 1.5f;
  const Unit* const area = FindUnit(request.UnitID);
  if (fighter.life && area && Endangers(*area, fighter, kToleranceMetres))
    _fight.Kill(fighter, {.type = KillerType::FallingDown});
}

bool Units::Endangers(const Unit& area, const Fighter& fighter, float toleranceMetres) {
  const BattleTeam victims = area.record.Team.value_or(BattleTeam::None);
  return area.record.Bounds && (victims == BattleTeam::None || victims == fighter.team) &&
         Expanded(*area.record.Bounds, toleranceMetres).Contains(fighter.life->moveHistory.Place());
}

// Kills fighters who stay in a death area for too long. A fighter's own client normally reports this first, but some
// clients do not.
void Units::KillWhoeverStaysInDeathAreas() {
  constexpr int kMaxReportDelayMSec = 1000;
  for (Fighter& fighter : _fight._fighters) {
    if (!fighter.life) continue;
    const auto area = std::ranges::find_if(_units, [&](const Unit& unit) { return Endangers(unit, fighter, 0); });
    int& since = fighter.life->inDangerSince;
    if (area == _units.end()) {
      since = _fight._now;
    } else if (_fight._now - std::max(since, fighter.life->moveHistory.BeganAt()) >
               area->record.DelaySec.value_or(0) * 1000 + kMaxReportDelayMSec) {
      _fight.Kill(fighter, {.type = KillerType::FallingDown});
    }
  }
}

}  // namespace backend
