// Spawning, moving and healing.

#include "backend/battle/fight/Fight.h"
#include "engine/base/Log.h"
#include "engine/physics/Sweep.h"
#include "game/net/battle/events/PlayerEvents.h"
#include "game/net/battle/responses/WeaponResponses.h"

using namespace engine;
using namespace battle;

namespace backend {

namespace {

float TopSpeedFactorOf(const Gear& gear) {
  return std::ranges::max(gear.weapons, {}, &WeaponStats::speedFactor).speedFactor;
}

// Returns the factor by which the weapon in hand changes the fighter's speed. After he selects a slower weapon, the old
// factor remains valid for a second. The reason is that moves and weapon changes use different channels, so they may
// arrive in the wrong order.
float SpeedFactorOf(Life& life, int now) {
  constexpr int kGraceMSec = 1000;
  const float held = life.arsenal.InHand().stats.speedFactor;
  if (held >= life.speedFactor || now - life.speedFactorAt > kGraceMSec) life.speedFactor = held;
  if (held >= life.speedFactor) life.speedFactorAt = now;
  return life.speedFactor;
}

// Whether a later move has already arrived. Sequence numbers have one byte, so they are compared only between moves
// that are close in time.
bool IsOvertaken(const Life& life, uint8_t sequence, int now) {
  constexpr int kMaxBehind = 32, kMaxDetourMSec = 500;
  if (!life.lastSequence || now - life.lastMoveAt > kMaxDetourMSec) return false;
  const auto behind = static_cast<uint8_t>(*life.lastSequence - sequence);
  return behind > 0 && behind < kMaxBehind;
}

constexpr float kMinFallMetres = 5;  // a fighter in the air who loses less height in two seconds is hovering

}  // namespace

// Spawns the fighter as soon as the mode allows it. The request is never refused, because the player's screen is black
// by now and his client would not ask again.
void Fight::AskToSpawn(Fighter& fighter, const SpawnRequest& request) {
  if (fighter.life) return;
  fighter.spawnWish = {request.KitId, request.WeaponSlotIndex};
  SpawnIfAllowed(fighter);
}

void Fight::SpawnIfAllowed(Fighter& fighter) {
  if (!fighter.spawnWish || _phase != Phase::Fighting || _now < fighter.spawnsFrom) return;
  if (!_rules->MaySpawn(fighter)) return;
  const Fighter::SpawnWish wish = *std::exchange(fighter.spawnWish, std::nullopt);
  if (fighter.dossier.ownedGear.kits.contains(wish.kit)) fighter.kitNumber = wish.kit;
  fighter.gear = _rules->GearFor(fighter, fighter.kitNumber);
  fighter.lastReceivedAt = _now;

  constexpr float kLevelPitch = 128;  // pitch in a move, 0 to 255; this one looks straight ahead
  const MapPlace place = ChooseSpawn(fighter);
  Life& life = fighter.life.emplace(
      Life{.vitals = fighter.FullVitals(),
           .arsenal = {fighter.gear, wish.slot},
           .move = MoveData::FromPose(place.Position, {kLevelPitch, Repeat(place.Heading, 360), 0}, 0, kPlaceScale),
           .shieldUntil = _now + _rules->ShieldMSec(_shieldMSec)});
  life.moveHistory.Begin(place.Position, fighter.gear.kit.SprintSpeed, _now);
  life.speedFactor = TopSpeedFactorOf(fighter.gear);
  life.speedFactorAt = _now;

  SpawnDC spawn = SpawnOf(fighter);
  spawn.Transform->RotationY = place.Heading;
  Dictionary kit = WriteRecord(fighter.gear.kit);
  if (fighter.sentKit.Empty() || fighter.gear.isKitSent.value_or(kit != fighter.sentKit)) {
    spawn.UserKits = fighter.gear.kit;
    fighter.sentKit = std::move(kit);
  }
  SendToAll(SpawnEvent{fighter.actor, std::move(spawn)});
  _rules->OnSpawn(fighter);
}

MapPlace Fight::ChooseSpawn(const Fighter& fighter) const {
  const auto wanted = _settings.spawnPlace ? _settings.spawnPlace(fighter.UserID()) : std::nullopt;
  return wanted ? MapPlace{wanted->Position(), wanted->RotationY} : _rules->ChooseSpawn(fighter);
}

// The fighter's current position and kit.
SpawnDC Fight::SpawnOf(const Fighter& fighter) const {
  constexpr float kDegreesAStep = 360.f / 256;
  const Life& life = *fighter.life;
  const Vec3 place = life.moveHistory.Place();
  return {.Team = fighter.team,
          .Health = life.vitals.health,
          .Energy = life.vitals.armour,
          .Transform = SpawnTransform{place.x, place.y, place.z, 0, life.move.RotY * kDegreesAStep},
          .CurrentWeaponSlotIndex = life.arsenal.InHand().Slot(),
          .SpawnTime = OnServersClock(life.moveHistory.BeganAt()),
          .IsInvulnerable = fighter.IsShielded(_now),
          .CS_ArmorType = fighter.gear.armourType};
}

// Ends the spawn protection. Called when the fighter attacks.
void Fight::EndShield(Fighter& fighter) {
  if (!fighter.IsShielded(_now)) return;
  fighter.life->shieldUntil = _now;
  _clients.SendToAll(MessageOf(FinishPlayerInvulnerabilityEvent{fighter.actor}));
}

void Fight::Move(Fighter& fighter, const MoveNewRequest& request) {
  if (!fighter.life || IsOvertaken(*fighter.life, request.Sequence, _now)) return;
  Life& life = *fighter.life;
  const MoveData& move = request.Move;
  const Vec3 place = Vec3{1.f * move.PosX, 1.f * move.PosY, 1.f * move.PosZ} / kPlaceScale;
  const int fouls = fighter.conduct.Fouls();
  life.moveHistory.SetSpeedFactor(SpeedFactorOf(life, _now));
  if (!Accept(fighter, JudgeStep(life, place))) {
    if (fouls == 0 && fighter.conduct.Fouls() == 1) {
      Log::Warning("[Room {0}] It was a step from {1} to {2}, {3} ms after the last", _properties.RoomID,
                   life.moveHistory.Place(), place, _now - life.moveHistory.LastStepAt());
    }
    return;
  }
  constexpr uint8_t kCrouched = 1, kInAir = 4;  // bits of MotionStateType
  if ((move.AnimState & (kCrouched | kInAir)) != 0) life.moveHistory.NoteLowHead(_now);
  NoteGround(life);
  life.move = move;
  life.lastSequence = request.Sequence;
  life.lastMoveAt = _now;
  if (_places && place.y < _places->Min.y) Kill(fighter, {.type = KillerType::FallingDown});
}

Verdict Fight::JudgeStep(Life& life, const Vec3& place) const {
  constexpr int kMaxStepAgeMSec = 300, kLookAgainMSec = 500;
  // If the last known position is older, moves in between may have been lost. The fighter may then have walked round a
  // wall, although the straight line crosses it.
  const bool isPositionRecent = _now - life.moveHistory.LastStepAt() < kMaxStepAgeMSec;
  // The maximum length of a path round a wall. 0 for a while after no path was found, because such a search is slow.
  const float reach = _now < life.nextPathSearchAt ? 0 : life.moveHistory.Reach(_now);
  const Vec3 step = place - life.moveHistory.Place();
  const bool isTooFar = Vec2{step.x, step.z}.Length() > life.moveHistory.Reach(_now);
  const Vec3 lineFrom = life.lineFrom, lineTo = life.lineTo;
  if (isTooFar || IsWayFree(life, place, reach)) {
    const Verdict verdict = life.moveHistory.StepTo(place, _now);
    if (verdict == Verdict::Fair) {
      life.hasImpossiblePosition = false;
    } else {
      life.lineFrom = lineFrom, life.lineTo = lineTo;
    }
    return verdict;
  }
  if (reach > 0) life.nextPathSearchAt = _now + kLookAgainMSec;
  life.hasImpossiblePosition = true;
  return isPositionRecent ? Verdict::ThroughWall : Verdict::Void;
}

// Whether the fighter can move to `place` without crossing a wall. Also remembers how far he could continue in this
// direction, so that most of his next moves need no new test.
bool Fight::IsWayFree(Life& life, const Vec3& place, float reach) const {
  // Metres. A move needs no test if it stays close to the line that was tested last, from `lineFrom` to `lineTo`.
  constexpr float kMaxSideDistance = 0.03f,  // sideways from the line; less than the thinnest wall
      kMaxHeightDifference = 0.3f,           // above or below the line, because the ground is uneven
      kMinTestDistance = 2.5f,               // how far ahead a new line is tested, at least
      kWallMargin = 0.1f;                    // between the end of a new line and the wall behind it
  const auto isBeside = [](const Vec3& one, const Vec3& other) {
    return Vec2{one.x - other.x, one.z - other.z}.Length() <= kMaxSideDistance &&
           std::abs(one.y - other.y) <= kMaxHeightDifference;
  };
  // The line from `lineFrom` to `lineTo` was tested and crosses no wall. It should start at the fighter's position. If
  // it does not, for instance after a new spawn, begin a new line there.
  if (!isBeside(life.moveHistory.Place(), life.lineFrom)) life.lineFrom = life.lineTo = life.moveHistory.Place();
  const Vec3 onLine = NearestOnSegment(place, life.lineFrom, life.lineTo);
  if (isBeside(place, onLine)) {
    life.lineFrom = onLine;
    return true;
  }
  const Vec3 way = place - life.lineFrom, ahead = way.Normalized();
  const float length = way.Length();
  const float open = _collision.ClearDistance(life.lineFrom, ahead, std::max(length, kMinTestDistance));
  if (open < length && !_collision.IsReachable(life.lineFrom, place, reach)) return false;
  life.lineTo = open < length ? place : life.lineFrom + ahead * std::max(length, open - kWallMargin);
  life.lineFrom = place;
  return true;
}

void Fight::NoteGround(Life& life) const {
  constexpr int kLookAgainMSec = 400;
  if (life.inAirSince == 0 && _now < life.nextGroundSearchAt) return;
  life.nextGroundSearchAt = _now + kLookAgainMSec;
  const Vec3& feet = life.moveHistory.Place();
  const bool isFalling = life.inAirSince != 0 && feet.y < life.inAirFrom - kMinFallMetres;
  if (_collision.CanStandAt(feet)) {
    life.inAirSince = 0;
  } else if (life.inAirSince == 0 || isFalling) {
    life.inAirSince = _now;
    life.inAirFrom = feet.y;
  }
}

bool Fight::IsHovering(const Fighter& fighter) const {
  constexpr int kMaxInAirMSec = 2000;  // longer than any jump; `inAirSince` is set again while the fighter falls
  return fighter.life && fighter.life->inAirSince != 0 &&
         fighter.life->moveHistory.LastStepAt() - fighter.life->inAirSince > kMaxInAirMSec;
}

void Fight::UseBooster(Fighter& fighter, const ActivateBoosterRequest& request) {
  constexpr int kTakesEffectMSec = 900;
  ActivateBoosterResponse response;
  response.BoosterId = request.ID;
  response.BotActorID = fighter.BotNumber();
  const auto refuse = [&](ReturnCode why) { _clients.Answer(fighter.clientActor, ResponseOf(response, why)); };
  if (!fighter.life) return refuse(ReturnCode::PlayerIsDead);
  if (!_rules->AllowsBoosters()) return refuse(ReturnCode::CantUseBoosterInGameMode);

  Life& life = *fighter.life;
  const Vitals full = fighter.FullVitals();
  const Vitals missing{full.health - life.vitals.health, full.armour - life.vitals.armour};
  if (const ReturnCode why = life.arsenal.UseBooster(request.ID, missing, _now); why != ReturnCode::Ok) {
    return refuse(why);
  }
  const BoosterStats& booster = *life.arsenal.FindBooster(request.ID);
  life.healings.push_back({{booster.health, booster.armour}, _now + kTakesEffectMSec});
  response.BoosterUsedCount = static_cast<int16_t>(++fighter.ledger.used.boosters[request.ID]);
  _clients.Confirm(fighter.clientActor, response, ActivateBoosterEvent{fighter.actor});
}

void Fight::Heal(Fighter& fighter) {
  Life& life = *fighter.life;
  const Vitals full = fighter.FullVitals();
  std::erase_if(life.healings, [&](const Life::Healing& healing) {
    if (_now < healing.at) return false;
    life.vitals = {std::min(life.vitals.health + healing.gain.health, full.health),
                   std::min(life.vitals.armour + healing.gain.armour, full.armour)};
    life.hasHealthChanged = true;
    return true;
  });
}

}  // namespace backend
