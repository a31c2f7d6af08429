#pragma once

#include "game/battle/hands/shot/ShotController.h"

class FigureHands;

// The shots of the local player seen over the shoulder. The whole figure shows each shot, and the rules for sights,
// boosters and empty weapons are simpler than in first person.
class TopDownLocalPlayerShotController : public ShotController {
 public:
  TopDownLocalPlayerShotController(IBattle& battle, IHands& hands, FigureHands& figure);

  bool ChangeWeapon(SlotNumber slot, bool forceChange) override;

 private:
  bool AreHandsFull() const override;
  bool SupportsAutoShot(const BattleWeapon& weapon) const override { return !weapon.IsAutoshotForbidden(); }
  float CrosshairSize(const BattleWeapon& weapon, PlayerMotionState motion) const override;
  bool HasSights(const BattleWeapon& weapon) const override { return !weapon.IsCloseCombatWeapon(); }
  bool LeavesNoHandFree(const BattleKillstreakBase& killstreak) const override;
  void ReplaceEmptyWeapon(const BattleWeapon& weapon) override;
  bool ProcessWeaponAutoChange(const BattleWeapon& weapon) override;

  void Fire(BattleWeapon& weapon) override;
  void StopFire(BattleWeapon& weapon) override;
  void ShowShot(const BattleWeapon& weapon) override;
  void OnShotConfirmed() override {}
  void WorkBolt(BattleWeapon& weapon) override;

  const engine::Ref<FigureHands> _figure;
  // With a sniper rifle or a shotgun, the first shot of a burst is fired one frame late. In the frame before, aim
  // assistance turns the view to the target.
  bool _isFirstShot = true, _isWaitingForFirstShot = false;
};
