#pragma once

#include <optional>

#include "engine/base/Event.h"
#include "engine/physics/Physics.h"
#include "game/battle/contracts/Shot.h"
#include "game/battle/weapons/ShotTypes.h"
#include "game/core/types/WeaponState.h"

// This folder has each family's states and shots. All derive from the calculator below, and say only how they differ.

class BattleUnitHitCollider;
class BattleWeapon;
class IBattle;
class IBattlePlayer;
class WeaponShotAssetData;
struct PlayerMotionState;

// The state of one weapon, and the casting of its shots. Times are the server's; a timed state ends with the first
// update after its time.
//
// A reload is ReloadingStarting, then Reloading, on which the owner asks the server. The answer begins Reloading anew,
// with the true end.
class WeaponCalculator {
 public:
  static constexpr float MAX_DIST_MULTIPLIER = 10;  // rays reach so many times the weapon's range
  static constexpr std::string_view PLAYER_COLLIDER_TAG = "PlayerCollider", BROKEN_ITEM_TAG = "BrokenItem";
  static constexpr float SCAN_CYLINDER = 0.05f;           // metres around the crosshair's line that count as on it
  static constexpr int CAN_HIT_TARGET_RESET_DELAY = 150;  // for which a lost target still counts

  WeaponCalculator(BattleWeapon& weapon, IBattlePlayer& owner, IBattle& battle);
  virtual ~WeaponCalculator() = default;

  // --- state
  WeaponState CurrentState() const { return _currentState; }
  WeaponState PrevState() const { return _prevState; }
  virtual void UpdateWeapon();
  void SwitchToThis(int finishTime);
  void ResetWeapon();
  virtual void SetZoom(bool isOn) { _zoom = isOn; }

  // --- shooting. Fire does not look at the state: ask first.
  virtual bool CanFire() { return _currentState == WeaponState::ReadyToShooting; }
  virtual bool CanFireBot() { return CanFire(); }
  // With a custom origin the shot starts there, and meets what `shotOrigin` looks at.
  virtual std::optional<Shot> Fire(const PlayerMotionState& motionState, const engine::SceneObject& shotOrigin,
                                   const engine::SceneObject* customOrigin, engine::Ray& originalRay);
  virtual Shot BotFire(const PlayerMotionState& motionState, const engine::SceneObject& shotOrigin,
                       const WeaponSpreadModification& spreadModification);
  // Also where a switch or a broken-off reload has ended the shot's state: the server would count no shot yet.
  bool IsShotTimeOver() const { return IsPast(_whenShotWillBeDone); }
  bool HasJustFired() const;  // so the server may not have counted that round yet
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
  void ProcessReloadingData(int finishTime);  // before the weapon takes the new counts
  virtual bool InterruptReloading();
  float GetReloadProgress() const;
  int TimeWhenReloadingWillBeFinished() const { return _timeWhenReloadingWillBeFinished; }

  std::string ToString() const;

 protected:
  static bool IsPast(int time);
  void SetState(WeaponState state);
  void StartShotTime();
  // Ends Shooting: with the bolt, where one takes the last part of the shot's time.
  void UpdateShooting(bool withBolt);
  void StopReloading();
  const WeaponShotAssetData* ShotSettings() const;

  engine::Ray AimOf(const engine::SceneObject& shotOrigin, const engine::SceneObject* customOrigin) const;
  engine::RaycastHit Cast(const engine::Ray& ray) const;
  Shot ShotAlong(const engine::Ray& ray, const engine::RaycastHit& hit) const;  // without targets
  void AddTarget(Shot& shot, const engine::RaycastHit& hit) const;
  ScanResult Scan(const engine::SceneObject& shotOrigin) const;
  bool HoldTarget(bool hasTarget);  // true for a moment longer
  bool IsLivingEnemy(const IBattlePlayer* player) const;

  BattleWeapon& _weapon;  // which owns this
  const engine::Ref<IBattlePlayer> _owner;
  const engine::Ref<IBattle> _battle;
  const int _raycastLayerMask;
  int _whenShotWillBeDone = 0;
  bool _zoom = false, _canHitTarget = false;

 private:
  Shot CalculateShot(const engine::Ray& ray) const;
  void StartBolt(int durationMSec);
  void UpdateIsBoltNeededAfterReloading();
  // Null for whoever may not be hit.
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
