/*
 * Holds the state machine, ray casting and reload timing shared by the weapon calculators. Calls
 * such as Fire, StartReloading and SwitchToThis store an end time and set a state; UpdateWeapon,
 * which has to be called regularly, leaves that state once the time has passed. A shot goes from
 * AimOf through the spread to Cast, and AddTarget turns the hit into a target. Scan uses the same
 * filters for players and units, so the crosshair and the shot agree on who can be hit. All times
 * are milliseconds of the battle clock.
 */
#include "game/battle/weapons/calculators/WeaponCalculator.h"

#include "engine/base/Log.h"
#include "engine/base/Time.h"
#include "game/battle/config/Settings.h"
#include "game/battle/config/WeaponShotAssetData.h"
#include "game/battle/contracts/BattleServerTimeManager.h"
#include "game/battle/contracts/IBattle.h"
#include "game/battle/contracts/IBattlePlayer.h"
#include "game/battle/contracts/IGameMode.h"
#include "game/battle/weapons/BattleUnitHitCollider.h"
#include "game/battle/weapons/BattleWeapon.h"
#include "game/battle/weapons/PlayerBodyPart.h"
#include "game/battle/weapons/ShootingUtils.h"
#include "game/battle/weapons/calculators/WeaponSpreadCalculator.h"

using namespace engine;
using enum WeaponState;

// The layer mask and the ray range are computed once, so a later change of the weapon's MaxRange
// does not affect them.
WeaponCalculator::WeaponCalculator(BattleWeapon& weapon, IBattlePlayer& owner, IBattle& battle)
    : _weapon(weapon),
      _owner(&owner),
      _battle(&battle),
      _raycastLayerMask(battle.GetLayerMaskForShooting(owner)),
      _maxWpnRaycastRange(weapon.MaxRange * MAX_DIST_MULTIPLIER) {
  if (const WeaponShotAssetData* const settings = ShotSettings()) {
    _aimClampedSpeed = settings->aimClampedSpeed;
  } else {
    Log::Warning("[WeaponCalculator] There is no WeaponShotAssetData neither for name = {0}, nor for type = {1}",
                 weapon.SystemName, weapon.Type);
  }
}

const WeaponShotAssetData* WeaponCalculator::ShotSettings() const {
  const auto& table = Settings::Instance().WeaponShot;
  auto found = table.find(_weapon.SystemNameHash);
  // One table holds both kinds of key. Settings for the particular weapon win over those for its
  // type.
  if (found == table.end()) found = table.find(static_cast<int>(_weapon.Type));
  return found != table.end() ? found->second.Get() : nullptr;
}

// --- State

bool WeaponCalculator::IsPast(int time) {
  // The comparison is strict: a time equal to the current one is not past yet.
  return time < BattleTimeMSec();
}

void WeaponCalculator::SetState(WeaponState state) {
  // Setting the same state again must not overwrite _prevState, or the state before it would be
  // lost.
  if (state != _currentState) _prevState = std::exchange(_currentState, state);
}

void WeaponCalculator::UpdateWeapon() {
  switch (_currentState) {
    case SwitchingToThis:
      if (IsPast(_whenSwitchingToThisWillBeDone)) SetState(ReadyToShooting);
      break;
    case Shooting:
      UpdateShooting(false);
      break;
    case ReloadingStarting:
      SetState(Reloading);
      break;
    case Reloading:
      if (!IsPast(_timeWhenReloadingWillBeFinished)) break;
      // The flag is cleared as it is read, so one reload leads to at most one bolt action.
      std::exchange(_isBoltNeededAfterReloading, false) ? StartBolt(_weapon.BoltReloadDurMSec)
                                                        : SetState(ReadyToShooting);
      break;
    case Bolt:
      if (IsPast(_whenBoltWillBeFinished)) SetState(ReadyToShooting);
      break;
    default:
      break;
  }
}

void WeaponCalculator::UpdateShooting(bool withBolt) {
  if (!withBolt) {
    if (IsPast(_whenShotWillBeDone)) SetState(ReadyToShooting);
  } else if (IsPast(_whenShotWillBeDone - _weapon.BoltDurMSec)) {
    StartBolt(_weapon.BoltDurMSec);
  }
}

void WeaponCalculator::StartBolt(int durationMSec) {
  _whenBoltWillBeFinished = BattleTimeMSec() + durationMSec;
  SetState(Bolt);
}

void WeaponCalculator::SwitchToThis(int finishTime) {
  // An absolute time on the battle clock, not a duration.
  _whenSwitchingToThisWillBeDone = finishTime;
  _shotCount = 0;
  _zoom = _isBoltNeededAfterReloading = false;
  SetState(SwitchingToThis);
}

void WeaponCalculator::ResetWeapon() {
  // Unlike SwitchToThis, this keeps the shot count, so the spread continues from there.
  _zoom = _isBoltNeededAfterReloading = false;
  SetState(ReadyToShooting);
}

// --- Shooting

std::optional<Shot> WeaponCalculator::Fire(const PlayerMotionState& motionState, const SceneObject& shotOrigin,
                                           const SceneObject* customOrigin, Ray& originalRay) {
  using namespace WeaponSpreadCalculator;
  originalRay = AimOf(shotOrigin, customOrigin);
  // Both factors use the count before it is raised, so the first shot after a reset has index 0.
  // The fraction comes from the battle's shared array, whereas BotFire draws a random number.
  const float degrees = CalculateSpreadAngle(_shotCount, _weapon.WeaponSpread, motionState) *
                        SpreadFraction(_shotCount, _battle->WpnSpreadRandomArray());
  ++_shotCount;
  StartShotTime();
  return CalculateShot(Tilt(originalRay, customOrigin ? *customOrigin : shotOrigin, degrees));
}

Shot WeaponCalculator::BotFire(const PlayerMotionState& motionState, const SceneObject& shotOrigin,
                               const WeaponSpreadModification& spreadModification) {
  using namespace WeaponSpreadCalculator;
  const float maxDegrees = CalculateSpreadAngle(_shotCount, _weapon.WeaponSpread, motionState, spreadModification);
  ++_shotCount;
  StartShotTime();
  return CalculateShot(Tilt(AimOf(shotOrigin, nullptr), shotOrigin, maxDegrees * Random::Value()));
}

// Starts the interval until the next shot. If the previous interval ended during the last frame, the new one starts at
// that end instead of now. This keeps the rate of fire independent of the frame rate. The server tolerates the
// difference.
void WeaponCalculator::StartShotTime() {
  constexpr int kMaxFrameMSec = 50;
  const int now = BattleTimeMSec(), late = now - _whenShotWillBeDone;
  const int frameMSec = std::min(CeilToInt(Time::UnscaledDelta() * 1000) + 1, kMaxFrameMSec);
  // With an interval of 100 that ended at 1000 and a frame of 16.6 ms, the limit is 18. A shot at
  // 1012 is 12 late, so the next interval ends at 1100, not 1112. A shot at 1300 counts from now
  // and ends at 1400.
  _whenShotWillBeDone = (late > 0 && late <= frameMSec ? _whenShotWillBeDone : now) + _weapon.ShotDurMSec;
  SetState(Shooting);
}

bool WeaponCalculator::HasJustFired() const {
  constexpr int kMaxConfirmationMSec = 500;
  // Subtracting the duration gives back the start of the interval. For a shot at 1000, the result
  // is true up to and including 1500.
  return !IsPast(_whenShotWillBeDone - _weapon.ShotDurMSec + kMaxConfirmationMSec);
}

Ray WeaponCalculator::AimOf(const SceneObject& shotOrigin, const SceneObject* customOrigin) const {
  const Ray look{shotOrigin.Position(), shotOrigin.Forward().Normalized()};
  if (!customOrigin) return look;
  const Vec3 start = customOrigin->Position();
  // With a separate origin, such a shot must still land where the shooter looks. So the point in
  // view is found first, and the ray from the other origin is turned towards it. If nothing is in
  // view, both rays run parallel.
  const RaycastHit seen = Cast(look);
  return {start, seen ? (seen.point - start).Normalized() : look.direction};
}

// Returns the first hit that is not on the shooter's own body: a bot shoots from its head, so its arms may be in the
// way. After a hit on the own body, the ray continues only just behind the surface, because a bot may lean on a wall,
// and a longer step could pass through the wall.
RaycastHit WeaponCalculator::Cast(const Ray& ray) const {
  constexpr float kStepMetres = 1e-4f;
  for (float passed = 0;; passed += kStepMetres) {
    RaycastHit hit = Physics::Raycast({ray.At(passed), ray.direction}, _maxWpnRaycastRange, _raycastLayerMask);
    // The distance is summed over all steps, so it counts from the start of the original ray. Each
    // step casts the full range again.
    hit.distance = passed += hit.distance;
    if (!hit || !hit.Object()->IsChildOf(_owner->Body())) return hit;
  }
}

Shot WeaponCalculator::CalculateShot(const Ray& ray) const {
  const RaycastHit hit = Cast(ray);
  Shot shot = ShotAlong(ray, hit);
  AddTarget(shot, hit);
  return shot;
}

Shot WeaponCalculator::ShotAlong(const Ray& ray, const RaycastHit& hit) const {
  // A miss still needs an end point, so the shot ends at the full range and takes the ray's
  // direction instead of a surface normal.
  return {.HitPoint = hit ? hit.point : ray.At(_maxWpnRaycastRange),
          .Rotation = hit ? hit.normal : ray.direction,
          .WpnSlotIndex = _weapon.SlotIndex};
}

// Adds at most one target. A player or unit that may not be shot adds nothing and is not treated
// as a wall either.
void WeaponCalculator::AddTarget(Shot& shot, const RaycastHit& hit) const {
  if (!hit) return;
  const SceneObject& object = *hit.Object();
  ShotTarget target{.HitPoint = hit.point};
  if (object.Tag() == PLAYER_COLLIDER_TAG) {
    const IBattlePlayer* const player = ShootablePlayerOf(object, target.HitZone);
    if (!player) return;
    // Cast has already skipped colliders under the owner's body, so only a collider of the owner
    // outside it can get here.
    if (player == _owner.Get()) {
      Log::Warning("[WeaponCalculator.CalculateShot] {0} has hit himself to {1}! WpnType={2}, WpnID={3}, HitZone={4}",
                   player->ToIDsAndNameString(), object.Name(), _weapon.Type, _weapon.WeaponID, target.HitZone);
      return;
    }
    target.TargetType = ShotTargetType::PLAYER;
    target.TargetID = player->ActorID();
  } else if (object.Tag() == BattleUnitHitCollider::TAG) {
    BattleUnitHitCollider* const part = ShootableUnitPartOf(object);
    if (!part) return;
    target.TargetType = ShotTargetType::BATTLE_UNIT;
    target.TargetID = part->View()->BattleUnitID;
    target.HitZone = part->HitZone();
    target.WallHitZone = ShootingUtils::GetWallHitZoneForBattleUnit(part->View()->UnitType);
  } else if (object.Tag() == BROKEN_ITEM_TAG) {
    // TargetID keeps its default value, because such an item is recognised by its tag alone.
    target.TargetType = ShotTargetType::BATTLE_UNIT;
  } else {
    target.TargetType = ShotTargetType::WALLS;
    target.WallHitZone = ShootingUtils::GetWallHitZoneByTag(object);
  }
  shot.Targets.push_back(target);
  // Pushed together with the target, so both lists grow in step here.
  shot.Normals.push_back(hit.normal);
}

IBattlePlayer* WeaponCalculator::ShootablePlayerOf(const SceneObject& collider, PlayerHitZone& hitZone) const {
  // `hitZone` is written only on success; after a null result, callers must not read it.
  BasePlayerBodyPart* const part = collider.GetComponent<BasePlayerBodyPart>();
  if (!part || !ShootingUtils::CanPlayerBeShot(part->Player(), *_owner, _battle->GameMode())) return nullptr;
  hitZone = part->HitZone();
  return part->Player();
}

BattleUnitHitCollider* WeaponCalculator::ShootableUnitPartOf(const SceneObject& collider) const {
  BattleUnitHitCollider* const part = collider.GetComponent<BattleUnitHitCollider>();
  return part && ShootingUtils::CanBattleUnitBeShot(part->View(), *_owner, _battle->GameMode()) ? part : nullptr;
}

bool WeaponCalculator::IsLivingEnemy(const IBattlePlayer* player) const {
  // Null is tested first, so callers can pass the raw pointer of an empty reference.
  return player && player != _owner.Get() && !player->IsDead() &&
         _battle->GameMode().ArePlayersEnemies(*_owner, *player);
}

// --- Aiming

bool WeaponCalculator::CheckIfCanHitTarget(const SceneObject& shotOrigin, ScanResult& scanResult) {
  scanResult = Scan(shotOrigin);
  // The scan result is the raw one, but the return value is held. For a moment after losing an
  // enemy, the function returns true with an empty result.
  return HoldTarget(scanResult.HasTarget);
}

ScanResult WeaponCalculator::Scan(const SceneObject& shotOrigin) const {
  const Ray line = AimOf(shotOrigin, nullptr);
  // Sniper rifles and shotguns need the exact line. For other weapons, a swept sphere also finds
  // enemies slightly beside the crosshair.
  const bool castsRay = _weapon.Type == WeaponType::SNIPER_RIFLE || _weapon.Type == WeaponType::SHOT_GUN;
  const RaycastHit hit =
      castsRay ? Cast(line) : Physics::SphereCast(line, SCAN_CYLINDER, _maxWpnRaycastRange, _raycastLayerMask);
  if (!hit) return {};
  if (hit.Object()->Tag() == BattleUnitHitCollider::TAG) {
    BattleUnitHitCollider* const part = ShootableUnitPartOf(*hit.Object());
    if (!part) return {};
    // The distance runs from the owner's position, not from the start of the ray, so it can differ
    // from the hit distance.
    return {true, Distance(part->Root().Position(), _owner->WorldPosition()), ShotTargetType::BATTLE_UNIT,
            part->View()->BattleUnitID};
  }
  if (hit.Object()->Tag() != PLAYER_COLLIDER_TAG) return {};
  PlayerHitZone hitZone;
  const IBattlePlayer* const player = ShootablePlayerOf(*hit.Object(), hitZone);
  if (!player) return {};
  return {true, Distance(_owner->WorldPosition(), player->WorldPosition()), ShotTargetType::PLAYER, player->ActorID()};
}

bool WeaponCalculator::HoldTarget(bool hasTarget) {
  const int now = BattleTimeMSec();
  // Each sighting moves the deadline forward. Without one, the target still counts until the
  // deadline passes, which stops the result from flickering.
  if (hasTarget) _canHitTargetResetDelayTimeMSec = now + CAN_HIT_TARGET_RESET_DELAY;
  return _canHitTarget = now < _canHitTargetResetDelayTimeMSec;
}

// --- Reloading

bool WeaponCalculator::IsReloading() const {
  return _currentState == ReloadingStarting || _currentState == Reloading;
}

void WeaponCalculator::StartReloading() {
  _timeWhenReloadingWillBeFinished = BattleTimeMSec() + _weapon.ReloadDurMSec;  // an estimate until the server replies
  SetState(ReloadingStarting);
}

void WeaponCalculator::ProcessReloadingData(int finishTime) {
  // Has to come first, because the next line reads the flag it sets.
  UpdateIsBoltNeededAfterReloading();
  // The bolt action is part of the total time. With a finish at 5000 and 700 for the bolt,
  // reloading ends at 4300 and the bolt at about 5000.
  _timeWhenReloadingWillBeFinished = finishTime - (_isBoltNeededAfterReloading ? _weapon.BoltReloadDurMSec : 0);
  _shotCount = 0;
  SetState(Reloading);
}

void WeaponCalculator::UpdateIsBoltNeededAfterReloading() {
  const WeaponType type = _weapon.Type;
  const bool hasNoBolt = type == WeaponType::HAND_GUN || type == WeaponType::HAND_GUN_SHIELD ||
                         type == WeaponType::ROCKET_LAUNCHER || type == WeaponType::GRENADE_LAUNCHER ||
                         _weapon.SystemName.starts_with("SR_Crossbow");
  _isBoltNeededAfterReloading =
      !hasNoBolt && _weapon.LoadedAmmo < 1 && _weapon.ReloadingType == BaseWeapon::ReloadingTypes::Full;
}

bool WeaponCalculator::InterruptReloading() {
  // The state Bolt also follows an ordinary shot, so that bolt action can be cut short here too.
  if (IsReloading() || _currentState == Bolt) {
    StopReloading();
    return true;
  }
  Log::Error("[WeaponCalculator.InterruptReloading] Can't interrupt reloading. Wrong state '{0}'! {1}", _currentState,
             *this);
  return false;
}

void WeaponCalculator::StopReloading() {
  // Clearing the shot count makes the next shot start with the spread of a first shot.
  _shotCount = _timeWhenReloadingWillBeFinished = 0;
  _isBoltNeededAfterReloading = false;
  SetState(ReadyToShooting);
}

float WeaponCalculator::GetReloadProgress() const {
  if (_currentState == ReloadingStarting) return 0;
  // Any state other than the two reloading ones counts as complete. The duration is tested as
  // well, to avoid a division by zero.
  if (_currentState != Reloading || _weapon.ReloadDurMSec <= 0) return 1;
  const int left = _timeWhenReloadingWillBeFinished - BattleTimeMSec();
  // With 500 of 2000 ms left, the progress is 0.75. Clamping covers an overdue end and a finish
  // time further away than the full duration.
  return Clamp01(1 - static_cast<float>(left) / static_cast<float>(_weapon.ReloadDurMSec));
}

std::string WeaponCalculator::ToString() const {
  // The times are printed relative to now, so a negative number means that the end has passed.
  const int now = BattleTimeMSec();
  return Format(
      "[WeaponCalculator] ShotCount={0}, _isBoltNeededAfterReloading={1}, _zoom={2}, _canHitTarget={3}; "
      "ends in: reloading {4}, switching {5}, shot {6}, bolt {7}",
      _shotCount, _isBoltNeededAfterReloading, _zoom, _canHitTarget, _timeWhenReloadingWillBeFinished - now,
      _whenSwitchingToThisWillBeDone - now, _whenShotWillBeDone - now, _whenBoltWillBeFinished - now);
}
