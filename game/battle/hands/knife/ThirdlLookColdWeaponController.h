#pragma once

#include "engine/base/Callback.h"
#include "game/battle/contracts/IColdWeaponController.h"

class BaseAnimatorHelper;
class ColdWeapon;
class IBattlePlayer;
class ThirdLookWeaponAnimatorV2;

// Plays the melee attacks of other fighters. Their hits arrive as shots.
class ThirdlLookColdWeaponController : public engine::Object, public IColdWeaponController {
 public:
  ThirdlLookColdWeaponController(IBattlePlayer& player, ThirdLookWeaponAnimatorV2& weaponAnimator,
                                 BaseAnimatorHelper& animatorHelper);

  void LaunchColdWeapon() override;
  void LaunchColdWeaponQuickShot() override { LaunchColdWeaponQuickShot(nullptr); }
  void LaunchColdWeaponQuickShot(engine::Callback<> onKnifeInHand);
  engine::Callback<> OnWeaponBack;  // called after a quick attack

  bool TryLaunchColdWeaponForQuickShot() override { return false; }
  void DiscardLaunchColdWeapon() override {}
  void DiscardLaunchColdWeaponQuickShot() override {}
  void ResetState() override {}

 private:
  void HideWeapons();
  void PlayQuickShot();
  void OnQuickShotPlayed();
  void HideKnife();
  ColdWeapon* Knife() const;

  const engine::Ref<IBattlePlayer> _player;
  const engine::Ref<ThirdLookWeaponAnimatorV2> _weaponAnimator;
  const engine::Ref<BaseAnimatorHelper> _animatorHelper;
};
