#pragma once

#include "game/battle/weapons/calculators/WeaponCalculator.h"

class BattleUnitViewBase;
class Combatant;

// The states of a melee strike: a short ColdWeaponIsInLaunching, then ColdWeaponIsWaitingForShooting until the
// animation hits and Strike is called, then ColdWeaponIsShooting for the remaining time. If Strike is never called, it
// ends as ColdWeaponIsStuck.
class ColdWeaponCalculator : public WeaponCalculator {
 public:
  static constexpr int MIN_DIFF_MSEC_BETWEEN_LAUNCHING_AND_SHOOTING = 50;
  static constexpr int MAKE_SHOT_ERROR_TO_RESET_KNIFE_STATE_MSEC = 200;
  static constexpr int ADDITIONAL_VALUE_FOR_QUICK_SHOT_SHOT_DUR_MSEC = 300;
  static constexpr float MAX_ANGLE = 90;  // degrees to either side
  static constexpr engine::Vec3 COLD_WPN_Y_OFFSET_FROM_OWNERS_FEET{0, 1.35f, 0};

  using WeaponCalculator::WeaponCalculator;

  void Launch(int extraDurationMSec);
  // Hits every enemy within reach in front of the owner. Returns no shot if there is none.
  std::optional<Shot> Strike();
  void ResetState() { SetState(WeaponState::ReadyToShooting); }
  float GetShotTime() const;  // milliseconds since the strike began

  void UpdateWeapon() override;
  std::optional<Shot> Fire(const PlayerMotionState& motionState, const engine::SceneObject& shotOrigin,
                           const engine::SceneObject* customOrigin, engine::Ray& originalRay) override;
  bool CheckIfCanHitTarget(const engine::SceneObject& shotOrigin, ScanResult& scanResult) override;
  bool CheckIfCanHitTargetForBot(BotSight sight) override;

 private:
  bool IsClose(const Combatant& enemy) const;
  bool IsInReach(const Combatant& enemy) const;
  bool HasLineOfSightTo(const Combatant& enemy, std::string_view tag) const;
  bool IsHostile(const BattleUnitViewBase& unit) const;

  int _whenLaunchingWas = 0;
};
