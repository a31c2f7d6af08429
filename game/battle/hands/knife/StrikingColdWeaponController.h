#pragma once

#include <optional>

#include "game/battle/contracts/IColdWeaponController.h"
#include "game/battle/weapons/BattleWeapon.h"

// This folder has the melee attacks: those of the player, those of bots, and the animations of other fighters.

class BotColdWeaponAnimationsController;
class ColdWeapon;
class IBattleRequests;
class ThirdlLookColdWeaponController;

// Base class for the melee attacks of the player and of bots. Requests the server's permission, starts the attack, and
// sends the targets at the animation's hit event. If that event never comes, the attack ends shortly after its normal
// duration.
class StrikingColdWeaponController : public engine::Object, public IColdWeaponController {
 public:
  bool IsBusy() const;  // from the start to the end of an attack
  bool IsWaitingForLaunchingResponse() const { return _isWaitingForStrike || _isWaitingForQuickShot; }
  // Called once a frame. During an attack, updates the melee weapon, passes its state changes to the callback, and
  // returns true.
  bool Process(const OnWeaponChangeMode& onWpnChangeModeCallback);
  // Attacks with the melee weapon in hand. Returns false if no request was sent.
  bool TryLaunchColdWeapon();

  bool TryLaunchColdWeaponForQuickShot() override;
  void DiscardLaunchColdWeapon() override { ResetState(); }
  void DiscardLaunchColdWeaponQuickShot() override { _isWaitingForQuickShot = false; }
  void ResetState() override { _isWaitingForStrike = _isWaitingForQuickShot = false; }

 protected:
  StrikingColdWeaponController(IBattlePlayer& striker, IBattleRequests& requests);

  virtual bool AreHandsBusy() const = 0;  // whether the fighter switches weapons, or uses a booster or another item
  virtual void ZoomOut() = 0;
  // Called when the attack has been sent to the server.
  virtual void OnAttackSent(const Shot& shot, ColdWeapon& knife, bool isQuickShot) = 0;
  virtual void OnAttackTimedOut() {}

  void CancelAttack();  // cancels a pending request and a running attack
  bool IsStrikePending() const { return _isWaitingForStrike; }
  IBattlePlayer& Striker() const { return *_striker; }
  ColdWeapon* Knife() const;
  ColdWeapon* KnifeOrError(const char* operation) const;
  void OnColdWeaponShotHitAnimationEvent();
  void OnColdWeaponQuickShotHitAnimationEvent();
  // Start the attack that the server has allowed, for a fighter whose whole body is visible. Animation events decide
  // when it hits.
  void LaunchOn(ThirdlLookColdWeaponController& figure);
  void LaunchQuickShotOn(ThirdlLookColdWeaponController& figure);

 private:
  BotColdWeaponAnimationsController& AttackAnimations() const;
  bool Ask(bool isQuickShot);
  void Hit(bool isQuickShot);

  const engine::Ref<IBattlePlayer> _striker;
  const engine::Ref<IBattleRequests> _requests;
  bool _isWaitingForStrike = false, _isWaitingForQuickShot = false;  // true from the request to the hit
};
