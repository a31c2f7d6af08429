#pragma once

#include "game/battle/hands/knife/FirstLookColdWeaponController.h"
#include "game/battle/hands/knife/ThirdlLookColdWeaponController.h"

// The local player's strikes, when he is seen over his shoulder: his whole figure strikes.
class TopDownLocalPlayerColdWeaponController : public FirstLookColdWeaponController {
 public:
  TopDownLocalPlayerColdWeaponController(IHands& hands, ThirdLookWeaponAnimatorV2& weaponAnimator,
                                         BaseAnimatorHelper& animatorHelper, IBattleRequests& requests);

  void LaunchColdWeapon() override { LaunchOn(_shown); }
  void LaunchColdWeaponQuickShot() override;

 private:
  void OnStuck() override { OnColdWeaponQuickShotAnimationCompleted(); }

  ThirdlLookColdWeaponController _shown;
};
