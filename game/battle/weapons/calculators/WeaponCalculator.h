#pragma once

#include <optional>

#include "engine/base/Event.h"
#include "engine/physics/Physics.h"
#include "game/battle/contracts/Shot.h"
#include "game/battle/weapons/ShotTypes.h"
#include "game/core/types/WeaponState.h"

// This folder has the states and shots of each kind of weapon. All calculators derive from WeaponCalculator, and
// implement only their differences.

class BattleUnitHitCollider;
class BattleWeapon;
class IBattle;
class IBattlePlayer;
class WeaponShotAssetData;
struct PlayerMotionState;

// The state machine of one weapon, which also casts its shots. All times are server time. A timed state ends with the
// first update after its end time.
//
// A reload begins with ReloadingStarting, followed by Reloading, in which the owner sends the request. The server's
// reply restarts Reloading with the correct end time.
class WeaponCalculator {
 public:
  static constexpr float MAX_DIST_MULTIPLIER = 10;  // length of rays, relative to the weapon's range
  static constexpr std::string_view PLAYER_COLLIDER_TAG = "PlayerCollider", BROKEN_ITEM_TAG = "BrokenItem";
  static constexpr float SCAN_CYLINDER = 0.05f;           // metres; radius of the sphere cast along the crosshair's ray
  static constexpr int CAN_HIT_TARGET_RESET_DELAY = 150;  // milliseconds for which a lost target still counts

  WeaponCalculator(BattleWeapon& weapon, IBattlePlayer& owner, IBattle& battle);
  virtual ~WeaponCalculator() = default;

  // --- state
  WeaponState CurrentState() const { return _currentState; }
  WeaponState PrevState() const { return _prevState; }
  virtual void UpdateWeapon();
  void SwitchToThis(int finishTime);
  void ResetWeapon();
  virtual void SetZoom(bool isOn) { _zoom = isOn; }

  // --- Shooting. Fire does not check the state, so call CanFire first.
  virtual bool CanFire() { return _currentState == WeaponState::ReadyToShooting; }
  virtual bool CanFireBot() { return CanFire(); }
  // With `customOrigin`, the shot starts there, and is aimed at the point that `shotOrigin` looks at.
  virtual std::optional<Shot> Fire(const PlayerMotionState& motionState, const engine::SceneObject& shotOrigin,
                                   const engine::SceneObject* customOrigin, engine::Ray& originalRay);
  virtual Shot BotFire(const PlayerMotionState& motionState, const engine::SceneObject& shotOrigin,
                       const WeaponSpreadModification& spreadModification);
  // Whether the interval between shots is over. The state alone does not tell: a weapon switch or an interrupted reload
  // ends it early, but the server would still reject a shot.
  bool IsShotTimeOver() const { return IsPast(_whenShotWillBeDone); }
  bool HasJustFired() const;  // true for a moment after a shot, while the server may still have to subtract its round
  void StopFire() { _shotCount = 0; }
  int ShotCount() const { return _shotCount; }

  // --- aiming
  virtual bool CheckIfCanHitTarget(const engine::SceneObject& shotOrigin, ScanResult& scanResult);
  virtual bool CheckIfCanHitTargetForBot(BotSight) { return true; }
  virtual bool HasInvalidTarget() const { return false; }
  virtual float GetTargetTime() const { return 0; }
  float AimClampedSpeed() const { return _aimClampedSpeed; }
  engine::Event<float> OnTargetDelayUpdate;

  // --- reloading
  virtual bool IsReloading() const;
  virtual void StartReloading();
  void ProcessReloadingData(int finishTime);  // call it before the weapon gets the new ammunition counts
  virtual bool InterruptReloading();
  float GetReloadProgress() const;
  int TimeWhenReloadingWillBeFinished() const { return _timeWhenReloadingWillBeFinished; }

  std::string ToString() const;

 protected:
  static bool IsPast(int time);
  void SetState(WeaponState state);
  void StartShotTime();
  // Ends the state Shooting. With `withBolt`, the state Bolt takes the last part of the shot's interval.
  void UpdateShooting(bool withBolt);
  void StopReloading();
  const WeaponShotAssetData* ShotSettings() const;

  engine::Ray AimOf(const engine::SceneObject& shotOrigin, const engine::SceneObject* customOrigin) const;
  engine::RaycastHit Cast(const engine::Ray& ray) const;
  Shot ShotAlong(const engine::Ray& ray, const engine::RaycastHit& hit) const;  // the shot has no targets yet
  void AddTarget(Shot& shot, const engine::RaycastHit& hit) const;
  ScanResult Scan(const engine::SceneObject& shotOrigin) const;
  bool HoldTarget(bool hasTarget);  // keeps the last target for a moment after it was lost
  bool IsLivingEnemy(const IBattlePlayer* player) const;

  BattleWeapon& _weapon;  // owns this calculator
  const engine::Ref<IBattlePlayer> _owner;
  const engine::Ref<IBattle> _battle;
  const int _raycastLayerMask;
  int _whenShotWillBeDone = 0;
  bool _zoom = false, _canHitTarget = false;

 private:
  Shot CalculateShot(const engine::Ray& ray) const;
  void StartBolt(int durationMSec);
  void UpdateIsBoltNeededAfterReloading();
  // Null if the player may not be hit.
  IBattlePlayer* ShootablePlayerOf(const engine::SceneObject& collider, PlayerHitZone& hitZone) const;
  BattleUnitHitCollider* ShootableUnitPartOf(const engine::SceneObject& collider) const;

  const float _maxWpnRaycastRange;
  float _aimClampedSpeed = 1.8f;
  WeaponState _currentState = WeaponState::ReadyToShooting, _prevState = WeaponState::None;
  int _shotCount = 0;
  int _whenSwitchingToThisWillBeDone = 0, _whenBoltWillBeFinished = 0, _timeWhenReloadingWillBeFinished = 0;
  int _canHitTargetResetDelayTimeMSec = 0;
  bool _isBoltNeededAfterReloading = false;
};
