#pragma once

#include "game/battle/hands/knife/StrikingColdWeaponController.h"

class IHands;

// The local player's strikes. His shot controller processes it.
class FirstLookColdWeaponController : public StrikingColdWeaponController {
 public:
  FirstLookColdWeaponController(IHands& hands, IBattleRequests& requests);

  void LaunchColdWeapon() override;
  void LaunchColdWeaponQuickShot() override;
  void OnFirstLookPlayerDeath();

 private:
  bool AreHandsBusy() const override;
  void ZoomOut() override;
  void OnStruck(const Shot& shot, ColdWeapon& knife, bool isQuickShot) override;
  void OnColdWeaponQuickShotAnimationCompleted();

  const engine::Ref<IHands> _hands;
};
