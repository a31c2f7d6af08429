#include "game/battle/players/topdown/TopDownLocalPlayerColdWeaponController.h"

#include "game/battle/contracts/IFirstLookBattlePlayer.h"
#include "game/battle/contracts/IHands.h"

TopDownLocalPlayerColdWeaponController::TopDownLocalPlayerColdWeaponController(
    IHands& hands, ThirdLookWeaponAnimatorV2& weaponAnimator, BaseAnimatorHelper& animatorHelper,
    IBattleRequests& requests)
    : FirstLookColdWeaponController(hands, requests), _shown(hands.Fighter(), weaponAnimator, animatorHelper) {
  _shown.OnWeaponBack = {this, [this] { OnColdWeaponQuickShotAnimationCompleted(); }};
}

// Whom the server's yes finds dead has no stroke after which his next life would get its hands back.
void TopDownLocalPlayerColdWeaponController::LaunchColdWeaponQuickShot() {
  if (!Striker().IsDead() && Knife()) PutWeaponAside();
  LaunchQuickShotOn(_shown);
}
