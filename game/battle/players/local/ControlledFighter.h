#pragma once

#include "game/input/battle/Controlled.h"

class IBattleUnitWithCustomControl;
class IFirstLookBattlePlayer;

// Receives the commands of the input controller for the local fighter, and passes each to the controller that executes
// it. While the player is dead, only the release of a button is passed on.
class ControlledFighter : public engine::Object, public IControlledFighter {
 public:
  explicit ControlledFighter(IFirstLookBattlePlayer& fighter);  // `fighter` owns this object

  // Sets the unit that the player controls, which then receives the fire buttons. Null: none.
  void SetSteeredUnit(IBattleUnitWithCustomControl* unit);
  bool IsSteeringUnit() const;

  bool IsDead() const override;
  BattleTeam Team() const override;
  bool IsBusy() const override;

  void OnFirstShotButtonInputStart() override;
  void OnFirstShotButtonInputEnd() override;
  void OnSecondShotButtonInputStart() override;
  void OnSecondShotButtonInputEnd() override;
  bool Zoom() const override;
  void SetZoom(bool zoom) override;
  bool IsAiming() const override;
  void SetIsAiming(bool isAiming) override;
  void CancelZoom() override;
  bool TryLaunchColdWeaponForQuickShot() override;
  void OnInputQuickShot() override;

  std::optional<ControlledWeapon> CurrentWeapon() const override;
  bool ChangeWeapon(int slot) override;
  void TryToStartReloading() override;
  void Inspect() override;
  void LaunchBooster() override;
  void LaunchKillStreak(int index) override;
  void TryPlaceBattleUnit() override;

  void TryDoLaunchGrenadeRequestSwing(GrenadeSlotType slot) override;
  void TryFinishLaunchGrenadeSwing(GrenadeSlotType slot) override;
  void PutGrenadeAway(GrenadeSlotType slot) override;
  bool HasReadyToBlowRemoteExplosiveGrenades() const override;
  void LaunchRemoteExplosiveGrenadeBlow(GrenadeSlotType slot) override;

  void DropCurrentWeapon() override;
  void PickDroppedWeapon(engine::Component* dropped) override;

 private:
  IFirstLookBattlePlayer& _fighter;
  engine::Ref<IBattleUnitWithCustomControl> _steeredUnit;
};
