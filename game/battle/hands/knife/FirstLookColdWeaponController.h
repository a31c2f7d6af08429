#pragma once

#include "game/battle/hands/knife/StrikingColdWeaponController.h"

class IHands;
class KnifeWeaponViewController;

// The local player's melee attacks. ShotController calls Process.
class FirstLookColdWeaponController : public StrikingColdWeaponController {
 public:
  FirstLookColdWeaponController(IHands& hands, IBattleRequests& requests);

  void LaunchColdWeapon() override;
  void LaunchColdWeaponQuickShot() override;
  void OnFirstLookPlayerDeath();
  void OnWeaponTaken();  // called when the weapon was lowered or replaced, maybe during an attack

 protected:
  void OnAttackTimedOut() override;
  void PutWeaponAside();
  void OnColdWeaponQuickShotAnimationCompleted();

 private:
  bool AreHandsBusy() const override;
  void ZoomOut() override;
  void OnAttackSent(const Shot& shot, ColdWeapon& knife, bool isQuickShot) override;
  KnifeWeaponViewController* KnifeViewToLaunch(const char* operation);

  const engine::Ref<IHands> _hands;
  bool _isWeaponPutAside = false;  // the weapon is hidden during a quick attack
};
