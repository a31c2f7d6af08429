#include "backend/battle/units/Projectiles.h"

#include "backend/battle/fight/Fight.h"
#include "backend/battle/kits/GearBuilder.h"
#include "game/net/battle/events/WeaponEvents.h"
#include "game/net/battle/responses/UnitResponses.h"

using namespace engine;
using namespace battle;

namespace backend {

namespace {

// Returns the horizontal fraction of a throw's speed. It is at least kMinHorizontalShare, because a grenade that is
// thrown steeply may bounce off a slope and continue sideways.
float HorizontalShareOf(const Vec3& direction) {
  constexpr float kMinHorizontalShare = 0.5f;
  const Vec3 way = direction.Normalized();
  return std::max(Vec2{way.x, way.z}.Length(), kMinHorizontalShare);
}

}  // namespace

bool Projectiles::WasRecentlyNear(const Fighter& fighter, const Vec3& point) const {
  constexpr int kLatelyMSec = 600;
  constexpr float kArmMetres = 2.5f, kShoulderHeight = 1.4f;
  const auto isNear = [&](const Vec3& feet) {
    return Distance(feet + Vec3::Up() * kShoulderHeight, point) <= kArmMetres;
  };
  return fighter.life ? fighter.life->moveHistory.Any(_fight._now - kLatelyMSec, isNear)
                      : isNear(fighter.lastDeath.place);
}

// --- grenades

bool Projectiles::GiveGrenade(Fighter& fighter, int id) {
  const std::optional<GrenadeStats> grenade = GearBuilder::GrenadeOf(id);
  if (!grenade || !fighter.life) return false;
  const Arsenal::Grenade& held = fighter.life->arsenal.Take(*grenade);
  // All clients must know the grenade to show the throw and play the fighter's shout.
  _fight._clients.SendToAll(MessageOf(PickGrenadeEvent{fighter.actor, grenade->slot, RecordOf(held)}));
  return true;
}

Dictionary Projectiles::RecordOf(const Arsenal::Grenade& picked) {
  GrenadeDC told = picked.stats.sent;
  told.TotalGrenadesCount = static_cast<int16_t>(picked.left);
  Dictionary data;
  AddEntries(data, WriteRecord(told));
  return data;
}

void Projectiles::DrawGrenade(Fighter& fighter, const LaunchGrenadeBattleUnitRequest& request) {
  LaunchGrenadeBattleUnitResponse response;
  response.GrenadeSlotIndex = request.GrenadeSlotIndex;
  response.BotActorNr = fighter.BotNumber();
  const auto refuse = [&](ReturnCode why) { _fight._clients.Answer(fighter.clientActor, ResponseOf(response, why)); };
  if (!fighter.life) return refuse(ReturnCode::PlayerIsDead);
  const Arsenal::Grenade* const grenade = fighter.life->arsenal.GrenadeInSlot(request.GrenadeSlotIndex);
  if (!_fight.Accept(fighter, grenade ? Verdict::Fair : Verdict::NotInHand)) {
    return refuse(ReturnCode::InvalidOperation);
  }
  if (grenade->left <= 0 || _fight._now < grenade->readyAt - BattleTime::kEarlyToleranceMSec)
    return refuse(ReturnCode::InvalidOperation);
  fighter.drawnGrenade = grenade->stats;
  fighter.isDrawnGrenadeFound = grenade->given > 0;
  _fight.EndShield(fighter);
  _fight._clients.Confirm(fighter.clientActor, response,
                          LaunchGrenadeBattleUnitEvent{fighter.actor, request.GrenadeSlotIndex});
}

// Throws the drawn grenade. The client subtracts it only when it receives the response.
void Projectiles::ThrowGrenade(Fighter& fighter, const ThrowGrenadeBattleUnitThrowTrajectoryRequest& request) {
  constexpr int kAfterDeathMSec = 1000;
  ThrowGrenadeBattleUnitThrowTrajectoryResponse response;
  response.GrenadeSlotIndex = request.GrenadeSlotIndex;
  response.BotActorNr = fighter.BotNumber();
  const BattleUnitThrowOriginData& origin = request.ThrowingOriginData;
  const std::optional<GrenadeStats> drawn = std::exchange(fighter.drawnGrenade, std::nullopt);
  const bool isInTime = fighter.life || _fight._now - fighter.lastDeath.at <= kAfterDeathMSec;
  Verdict verdict = Verdict::Fair;
  if (!drawn || !isInTime) {
    verdict = fighter.life ? Verdict::NotInHand : Verdict::Void;
  } else if (drawn->slot != request.GrenadeSlotIndex || drawn->sent.GrenadeID != request.GrenadeID) {
    verdict = Verdict::NotInHand;
  } else if (!Referee::IsValidPosition(origin.Origin) || !Referee::IsValidPosition(origin.Direction)) {
    verdict = Verdict::NotFinite;
  } else if (!WasRecentlyNear(fighter, origin.Origin)) {
    verdict = Verdict::WrongOrigin;
  }
  if (!_fight.Accept(fighter, verdict)) {
    const ReturnCode why = verdict == Verdict::Void ? ReturnCode::Overtaken : ReturnCode::InvalidOperation;
    return _fight._clients.Answer(fighter.clientActor, ResponseOf(response, why));
  }

  const int time = _fight.TimeOfAction(fighter, origin.StartTimestamp);
  if (Arsenal::Grenade* const held = fighter.life ? fighter.life->arsenal.GrenadeInSlot(drawn->slot) : nullptr) {
    --held->left;
    held->readyAt = time + drawn->sent.CooldownMSec;
    if (fighter.isDrawnGrenadeFound) --held->given;
  }
  auto& used = fighter.ledger.used.grenades;
  if (!fighter.isDrawnGrenadeFound) ++used[request.GrenadeID];
  response.GrenadeUsedCount = static_cast<int16_t>(used.contains(request.GrenadeID) ? used[request.GrenadeID] : 0);
  _fight.CountAction(fighter, {.Type = QuestType::Use, .ItemType = CCItemType::GRENADE, .ItemID = request.GrenadeID});
  _fight._clients.Answer(fighter.clientActor, ResponseOf(response));
  Unit unit = MakeGrenade(*drawn, origin, time);
  if (unit.kind->isLaid) RemoveOldest(fighter, *drawn);
  _fight._units.Launch(fighter, std::move(unit));
}

Unit Projectiles::MakeGrenade(const GrenadeStats& grenade, BattleUnitThrowOriginData origin, int time) const {
  const GrenadeDC& sent = grenade.sent;
  Unit unit{.kind = &UnitKind::Of(BattleUnitType::Grenade, sent.GType), .blast = grenade.blast};
  const bool lingers = sent.BlowsIntervalMSec.value_or(0) > 0;
  const ThrowTrajectoryConfig& usual = Tuning::Get().flight;
  const int flight = usual.SimulationDurationMSec;
  unit.flightSpeed = MetresASecond(sent.FlightVelocity * 0.01f, usual) * HorizontalShareOf(origin.Direction);
  unit.flewFrom = time;
  unit.fliesForMSec = flight;
  origin.StartTimestamp = _fight.OnServersClock(time);
  unit.record = {.Type = BattleUnitType::Grenade,
                 .ThrowOriginData = origin,
                 .GrenadeID = sent.GrenadeID,
                 .BlowRadius = grenade.blast.radius,
                 .Velocity = Hundredths(sent.FlightVelocity * 0.01f)};
  if (!lingers) unit.record.BlowDelayMSec = grenade.delayMSec;
  if (sent.BlowCounts && !lingers) unit.record.BlowCounts = static_cast<uint8_t>(*sent.BlowCounts);
  unit.blowsLeft = sent.BlowCounts.value_or(1);
  unit.blowsIntervalMSec = sent.BlowsIntervalMSec.value_or(0);
  // The earliest time of the explosion. Explosive grenades have a fixed delay, and mines wait until they are triggered.
  // All others explode where they come to rest, which may be soon.
  unit.blowsFrom = sent.GType == GrenadeType::Explosive ? time + grenade.delayMSec
                   : sent.GType == GrenadeType::Mine    ? Unit::kNever
                                                        : time;
  unit.endsAt = time + std::max(grenade.delayMSec, flight) + BattleTime::kMaxBlowReportDelayMSec;
  return unit;
}

// Removes the fighter's oldest grenade of this type if as many lie on the ground as he carries in one life.
void Projectiles::RemoveOldest(const Fighter& fighter, const GrenadeStats& thrown) {
  std::vector<int16_t> laid;
  for (const Unit& unit : _fight._units.All()) {
    if (unit.Owner() == fighter.actor && unit.kind->grenade == thrown.sent.GType) laid.push_back(unit.ID());
  }
  if (std::ssize(laid) >= thrown.sent.MaxCountForSpawn) _fight._units.End(laid.front(), DestroyReason::Timeout);
}

// Confirms that the fighter detonates his remote charges. The client reports the explosion of each charge separately,
// after the animation.
void Projectiles::SetOffCharges(Fighter& fighter, const LaunchRemoteExplosiveGrenadeBlowRequest& request) {
  LaunchRemoteExplosiveBattleUnitBlowResponse response;
  response.GrenadeSlotIndex = request.GrenadeSlotIndex;
  response.BotActorNr = fighter.BotNumber();
  const bool hasCharge = std::ranges::any_of(_fight._units.All(), [&](const Unit& unit) {
    return unit.Owner() == fighter.actor && unit.kind->grenade == GrenadeType::RemoteExplosive;
  });
  // The charge may have exploded, or the fighter died, while the request was in transit.
  if (!fighter.life || !hasCharge) {
    return _fight._clients.Answer(fighter.clientActor, ResponseOf(response, ReturnCode::Overtaken));
  }
  _fight._clients.Confirm(fighter.clientActor, response,
                          LaunchRemoteExplosiveBattleUnitBlowEvent{fighter.actor, request.GrenadeSlotIndex});
}

// --- launchers

// Handles the shot of a launcher. The event also goes to the shooter, because his client subtracts the round from its
// launcher only when it receives the event.
void Projectiles::FireLauncher(Fighter& shooter, const SpecialShotRequest& request) {
  if (!shooter.life) return;
  Arsenal& arsenal = shooter.life->arsenal;
  const Arsenal::Weapon* const held = arsenal.InSlot(request.WpnSlotIndex);
  if (arsenal.IsReceivedTooSoon(request.WpnSlotIndex, _fight._now)) {
    return _fight.DelayAction(shooter, [=, this, &shooter] { FireLauncher(shooter, request); });
  }
  const int time = _fight.TimeOfAction(shooter, request.WhenShotMadeTimestamp);
  std::optional<Unit> projectile;
  if (held) projectile = MakeProjectile(shooter, held->stats, request, time);
  const Verdict path = held && !projectile ? Verdict::WrongOrigin : Verdict::Fair;
  if (!_fight.AcceptShot(shooter, path, _fight.ReceivedAt())) return;
  if (!_fight.AcceptShot(shooter, arsenal.Fire(request.WpnSlotIndex, time), time)) return;
  arsenal.NoteShot(_fight._now, time);
  _fight.EndShield(shooter);
  ++shooter.ledger.weapons[held->stats.sent.WeaponID].shots;
  _fight._clients.SendToAll(MessageOf(SpecialShotEvent{shooter.actor, request.WpnSlotIndex}));
  _fight._units.Launch(shooter, std::move(*projectile));
  _fight._killstreaks.OnShot(shooter);
}

std::optional<Unit> Projectiles::MakeProjectile(const Fighter& shooter, const WeaponStats& launcher,
                                                const SpecialShotRequest& request, int time) const {
  constexpr int kMaxHomingMSec = 8000;
  constexpr float kMinShare = 0.8f;  // shortest flight that is accepted, as a fraction of the calculated duration
  // The killstreak that has given the fighter this launcher, if there is one. Its stats include those of the rockets.
  const auto killstreak = std::ranges::find_if(shooter.killstreaks, [&](const Killstreak& active) {
    return active.isActive && active.stats.sent.ID == request.KillstreakID;
  });
  const bool isFromKillstreak = killstreak != shooter.killstreaks.end();
  const WeaponDC& weapon = launcher.sent;

  if (weapon.Type == WeaponType::GRENADE_LAUNCHER) {
    auto grenade = weapon.GrenadeForGLData ? GearBuilder::GrenadeOf(weapon.GrenadeForGLData->GrenadeID) : std::nullopt;
    const auto& origin = request.ThrowOriginData;
    if (!grenade || !origin || !Referee::IsValidPosition(origin->Origin) ||
        !Referee::IsValidPosition(origin->Direction) || !WasRecentlyNear(shooter, origin->Origin)) {
      return std::nullopt;
    }
    grenade->blast.damage = launcher.damage;
    grenade->blast.bonus = launcher.bonus;
    if (isFromKillstreak) grenade->blast.radius = killstreak->stats.blast.radius;
    if (weapon.Velocity > 0) grenade->sent.FlightVelocity = weapon.Velocity;
    Unit unit = MakeGrenade(*grenade, *origin, time);
    unit.record.IsGrenadeLauncherGrenade = true;
    unit.launcher = weapon.WeaponID;
    unit.blowsFrom = time;  // it may explode at once, because a launched grenade explodes as soon as it hits a fighter
    return unit;
  }

  if (!isFromKillstreak) return std::nullopt;
  const BlastStats& blast = killstreak->stats.blast;
  Unit unit{.blast = blast};
  unit.record = {.Rotation = request.Rotation.value_or(PackedAngles()),
                 .BlowRadius = blast.radius,
                 .KillstreakID = request.KillstreakID};
  if (weapon.Type == WeaponType::ROCKET_HOMING_LAUNCHER) {
    if (!request.ShotOrigin || !Referee::IsValidPosition(*request.ShotOrigin) ||
        !WasRecentlyNear(shooter, *request.ShotOrigin)) {
      return std::nullopt;
    }
    unit.record.Type = BattleUnitType::RocketHoming;
    unit.record.Position = request.ShotOrigin;
    unit.record.MoveSpeed = killstreak->stats.kind.moveSpeed;
    unit.record.MaxAimDeltaInRad = killstreak->stats.kind.maxTurn;
    unit.endsAt = time + kMaxHomingMSec;
  } else if (weapon.Type == WeaponType::ROCKET_LAUNCHER) {
    if (!request.Trajectory || request.Trajectory->size() != 2) return std::nullopt;
    const Vector3Time &start = request.Trajectory->front(), &end = request.Trajectory->back();
    if (!Referee::IsValidPosition(start.Position) || !Referee::IsValidPosition(end.Position) ||
        !WasRecentlyNear(shooter, start.Position)) {
      return std::nullopt;
    }
    // The velocity is in hundredths of a metre per 100 ms.
    const float flight = Distance(start.Position, end.Position) * 10'000 / std::max<int>(weapon.Velocity, 1);
    const int takes = BattleTime::Of(end.Timestamp).SignedMSecSince(BattleTime::Of(start.Timestamp));
    if (takes < flight * kMinShare || takes > flight + BattleTime::kMaxBlowReportDelayMSec) return std::nullopt;
    unit.record.Type = BattleUnitType::Rocket;
    unit.record.Position = start.Position;
    unit.record.MoveVector3TimeTrajectory = *request.Trajectory;
    // Clients align the explosion to this normal.
    unit.record.BlowNormal =
        request.Normal && Referee::IsValidPosition(*request.Normal) ? request.Normal->Normalized() : Vec3::Forward();
    unit.endsAt = time + takes + BattleTime::kMaxBlowReportDelayMSec;
    unit.flightSpeed = weapon.Velocity * 0.1f;
    unit.flewFrom = time;
  } else {
    return std::nullopt;
  }
  unit.kind = &UnitKind::Of(unit.record.Type);
  return unit;
}

}  // namespace backend
