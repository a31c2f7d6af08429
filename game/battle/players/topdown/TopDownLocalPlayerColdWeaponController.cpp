#include "game/battle/players/topdown/TopDownLocalPlayerColdWeaponController.h"

#include "game/battle/contracts/IFirstLookBattlePlayer.h"
#include "game/battle/contracts/IHands.h"

TopDownLocalPlayerColdWeaponController::TopDownLocalPlayerColdWeaponController(
    IHands& hands, ThirdLookWeaponAnimatorV2& weaponAnimator, BaseAnimatorHelper& animatorHelper,
    IBattleRequests& requests)
    : FirstLookColdWeaponController(hands, requests), _bodyController(hands.Fighter(), weaponAnimator, animatorHelper) {
  _bodyController.OnWeaponBack = {this, [this] { OnColdWeaponQuickShotAnimationCompleted(); }};
}

// Puts the weapon aside for a quick attack. But if the player has died since the request, no attack follows that would
// show the weapon again, and the hands would stay blocked in the next life.
void TopDownLocalPlayerColdWeaponController::LaunchColdWeaponQuickShot() {
  if (!Striker().IsDead() && Knife()) PutWeaponAside();
  LaunchQuickShotOn(_bodyController);
}
