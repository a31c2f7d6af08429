#pragma once

#include <optional>

#include "game/battle/contracts/IColdWeaponController.h"
#include "game/battle/weapons/BattleWeapon.h"

// This folder has the strikes with a blade: the player's, a bot's, and those of others that are only shown.

class BotColdWeaponAnimationsController;
class ColdWeapon;
class IBattleRequests;
class ThirdlLookColdWeaponController;

// What the player's strikes and a bot's share: ask the server, launch on its yes, and send what the blade reaches when
// the animation hits. A hit that never comes ends the strike a little after its time.
class StrikingColdWeaponController : public engine::Object, public IColdWeaponController {
 public:
  bool IsBusy() const;  // from the launch to the strike's end
  bool IsWaitingForLaunchingResponse() const { return _isWaitingForStrike || _isWaitingForQuickShot; }
  // Once a frame. True while it is busy: the blade is then updated here, and the callback hears of its states.
  bool Process(const OnWeaponChangeMode& onWpnChangeModeCallback);
  // With the blade in hand. False when nothing was asked.
  bool TryLaunchColdWeapon();

  bool TryLaunchColdWeaponForQuickShot() override;
  void DiscardLaunchColdWeapon() override { ResetState(); }
  void DiscardLaunchColdWeaponQuickShot() override { _isWaitingForQuickShot = false; }
  void ResetState() override { _isWaitingForStrike = _isWaitingForQuickShot = false; }

 protected:
  StrikingColdWeaponController(IBattlePlayer& striker, IBattleRequests& requests);

  virtual bool AreHandsBusy() const = 0;  // with a weapon, a booster or their like
  virtual void ZoomOut() = 0;
  virtual void OnStruck(const Shot& shot, ColdWeapon& knife, bool isQuickShot) = 0;  // the blow hit, and has been sent
  virtual void OnStuck() {}

  void BreakOff();  // whatever is asked for or under way
  bool IsStrikeWished() const { return _isWaitingForStrike; }
  IBattlePlayer& Striker() const { return *_striker; }
  ColdWeapon* Knife() const;
  ColdWeapon* KnifeOrError(const char* operation) const;
  void OnColdWeaponShotHitAnimationEvent();
  void OnColdWeaponQuickShotHitAnimationEvent();
  // The server agreed, and he is seen as a whole figure: its clips say when the blade lands.
  void LaunchOn(ThirdlLookColdWeaponController& figure);
  void LaunchQuickShotOn(ThirdlLookColdWeaponController& figure);

 private:
  BotColdWeaponAnimationsController& Hits() const;
  bool Ask(bool isQuickShot);
  void Hit(bool isQuickShot);

  const engine::Ref<IBattlePlayer> _striker;
  const engine::Ref<IBattleRequests> _requests;
  bool _isWaitingForStrike = false, _isWaitingForQuickShot = false;  // from the request to the hit
};
