#pragma once

#include "game/battle/hands/knife/StrikingColdWeaponController.h"

class IHands;
class KnifeWeaponViewController;

// The local player's strikes. His shot controller processes it.
class FirstLookColdWeaponController : public StrikingColdWeaponController {
 public:
  FirstLookColdWeaponController(IHands& hands, IBattleRequests& requests);

  void LaunchColdWeapon() override;
  void LaunchColdWeaponQuickShot() override;
  void OnFirstLookPlayerDeath();
  void OnWeaponTaken();  // from his hands, maybe in the middle of a stroke

 protected:
  void OnStuck() override;
  void PutWeaponAside();
  void OnColdWeaponQuickShotAnimationCompleted();

 private:
  bool AreHandsBusy() const override;
  void ZoomOut() override;
  void OnStruck(const Shot& shot, ColdWeapon& knife, bool isQuickShot) override;
  KnifeWeaponViewController* KnifeViewToLaunch(const char* operation);

  const engine::Ref<IHands> _hands;
  bool _isWeaponPutAside = false;  // for a quick shot
};
