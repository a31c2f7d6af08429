#include "game/battle/hands/knife/ThirdlLookColdWeaponController.h"

#include "engine/base/Log.h"
#include "game/battle/contracts/IBattlePlayer.h"
#include "game/battle/contracts/IWeaponController.h"
#include "game/battle/views/body/ThirdLookAnimatorHelper.h"
#include "game/battle/views/body/ThirdLookWeaponAnimatorV2.h"
#include "game/battle/views/items/BaseWeaponViewController.h"
#include "game/battle/weapons/ColdWeapon.h"

using namespace engine;

ThirdlLookColdWeaponController::ThirdlLookColdWeaponController(IBattlePlayer& player,
                                                               ThirdLookWeaponAnimatorV2& weaponAnimator,
                                                               BaseAnimatorHelper& animatorHelper)
    : _player(&player), _weaponAnimator(&weaponAnimator), _animatorHelper(&animatorHelper) {}

ColdWeapon* ThirdlLookColdWeaponController::Knife() const {
  return _player->WeaponController()->CurrentKnife();
}

void ThirdlLookColdWeaponController::LaunchColdWeapon() {
  const BattleWeapon* const current = _player->WeaponController()->CurrentWeapon();
  if (current && current->IsColdWeapon()) {
    _weaponAnimator->ForcedShot("Hit", Random::Range(1, 3));
  } else {
    Log::Error("[ThirdlLookColdWeaponController.LaunchColdWeapon] Current weapon isn't cold weapon! Current={0}! {1}",
               current, _player->ToIDsAndNameString());
  }
}

void ThirdlLookColdWeaponController::LaunchColdWeaponQuickShot(Callback<> onKnifeInHand) {
  const BattleWeapon* const current = _player->WeaponController()->CurrentWeapon();
  if (!Knife() || !current) {
    Log::Error("[ThirdlLookColdWeaponController.LaunchColdWeaponQuickShot] Cold weapon is null! Current={0}! {1}",
               current, _player->ToIDsAndNameString());
    return;
  }
  _animatorHelper->ChangeWeapon(Knife()->ModelName, {this, [this, onKnifeInHand] {
                                                       HideWeapons();
                                                       onKnifeInHand();
                                                       PlayQuickShot();
                                                     }});
}

// Hides all weapon models on the body, because the previous weapon may still be visible after a late switch.
void ThirdlLookColdWeaponController::HideWeapons() {
  for (auto* const view : _player->Body().GetComponentsInChildren<BaseWeaponViewController>())
    view->SetVisualState(false);
}

void ThirdlLookColdWeaponController::PlayQuickShot() {
  if (Knife() && Knife()->WeaponView()) Knife()->WeaponView()->ShowWeapon(nullptr);
  _weaponAnimator->LaunchQuickShot({this, &ThirdlLookColdWeaponController::OnQuickShotPlayed},
                                   {this, &ThirdlLookColdWeaponController::HideKnife});
}

void ThirdlLookColdWeaponController::OnQuickShotPlayed() {
  HideKnife();
  _animatorHelper->ApplyCachedAnimator();
  _weaponAnimator->ShowWeapon();
  OnWeaponBack();
}

void ThirdlLookColdWeaponController::HideKnife() {
  if (Knife() && Knife()->WeaponView()) Knife()->WeaponView()->SetVisualState(false);
}
