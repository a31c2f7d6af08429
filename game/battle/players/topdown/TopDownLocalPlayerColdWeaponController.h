#pragma once

#include "game/battle/hands/knife/FirstLookColdWeaponController.h"
#include "game/battle/hands/knife/ThirdlLookColdWeaponController.h"

// The melee attacks of the local player seen over the shoulder, played by the whole figure.
class TopDownLocalPlayerColdWeaponController : public FirstLookColdWeaponController {
 public:
  TopDownLocalPlayerColdWeaponController(IHands& hands, ThirdLookWeaponAnimatorV2& weaponAnimator,
                                         BaseAnimatorHelper& animatorHelper, IBattleRequests& requests);

  void LaunchColdWeapon() override { LaunchOn(_bodyController); }
  void LaunchColdWeaponQuickShot() override;

 private:
  void OnAttackTimedOut() override { OnColdWeaponQuickShotAnimationCompleted(); }

  ThirdlLookColdWeaponController _bodyController;
};
