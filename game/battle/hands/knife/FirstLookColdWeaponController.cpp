/*
 * Plays the local player's melee attacks on the knife's own view and hides the current weapon
 * while a quick attack lasts. Both launches get the view from KnifeViewToLaunch, start its
 * animation and then the knife's logic; the animation's hit event leads back to the base class.
 * _isWeaponPutAside links the quick attack's start to its end, whether that is the finished
 * animation, a timeout or the player's death.
 */
#include "game/battle/hands/knife/FirstLookColdWeaponController.h"

#include "engine/base/Log.h"
#include "game/battle/contracts/IFirstLookBattlePlayer.h"
#include "game/battle/contracts/IHands.h"
#include "game/battle/contracts/IShotController.h"
#include "game/battle/contracts/IWeaponController.h"
#include "game/battle/views/items/WeaponViewKinds.h"
#include "game/battle/weapons/ColdWeapon.h"
#include "game/battle/world/BattleEffectsManager.h"

using namespace engine;

FirstLookColdWeaponController::FirstLookColdWeaponController(IHands& hands, IBattleRequests& requests)
    : StrikingColdWeaponController(hands.Fighter(), requests), _hands(&hands) {}

bool FirstLookColdWeaponController::AreHandsBusy() const {
  const IShotController& shots = *_hands->Fighter().ShotController();
  return shots.IsBusy() || shots.IsBoosterOrGrenadeBusy() || _hands->IsInProcessorChanging();
}

void FirstLookColdWeaponController::ZoomOut() {
  _hands->Fighter().ShotController()->ProcessZoom(false);
}

// Resets the state if the player cannot attack, for example because the server's reply arrived after the player's
// death.
KnifeWeaponViewController* FirstLookColdWeaponController::KnifeViewToLaunch(const char* operation) {
  // A dead striker gives null without a log entry, since a late reply is normal. A missing knife
  // or a view of the wrong kind is logged. In all three cases the state is reset, so callers only
  // need to return.
  const ColdWeapon* const knife = Striker().IsDead() ? nullptr : KnifeOrError(operation);
  auto* const view = knife ? dynamic_cast<KnifeWeaponViewController*>(knife->WeaponView()) : nullptr;
  if (knife && !view) {
    Log::Error("[ColdWeapon.{0}] WeaponView isn't KnifeWeaponViewController! WeaponView is '{1}'.", operation,
               knife->WeaponView() ? knife->WeaponView()->TypeName() : "");
  }
  if (!view) ResetState();
  return view;
}

// Does not attack if the player has switched weapons since the request, or holds something else.
void FirstLookColdWeaponController::LaunchColdWeapon() {
  // The comparison drops a strike whose knife is no longer the weapon in hand. A quick attack has
  // no such check, because it is requested while another weapon is held.
  if (!IsStrikePending() || Knife() != Striker().WeaponController()->CurrentWeapon()) return ResetState();
  KnifeWeaponViewController* const view = KnifeViewToLaunch("Launch");
  if (!view) return;
  view->Launch({this, &FirstLookColdWeaponController::OnColdWeaponShotHitAnimationEvent});
  Knife()->LaunchLogic();
}

void FirstLookColdWeaponController::LaunchColdWeaponQuickShot() {
  KnifeWeaponViewController* const view = KnifeViewToLaunch("LaunchQuickShot");
  if (!view) return;
  // Done only after the view was found, so a failed launch leaves the player's weapon in place.
  PutWeaponAside();
  view->ShowWeapon(nullptr);
  view->LaunchQuickShot({this, &FirstLookColdWeaponController::OnColdWeaponQuickShotAnimationCompleted},
                        {this, &FirstLookColdWeaponController::OnColdWeaponQuickShotHitAnimationEvent});
  Knife()->LaunchQuickShotLogic();
}

void FirstLookColdWeaponController::PutWeaponAside() {
  _hands->PutWeaponAside();
  _isWeaponPutAside = true;
}

void FirstLookColdWeaponController::OnColdWeaponQuickShotAnimationCompleted() {
  // The exchange clears the flag as it reads it. If both the timeout and the animation's end
  // arrive here, the weapon is shown once and the second call does nothing.
  if (std::exchange(_isWeaponPutAside, false)) _hands->ShowCurrentWeaponAfterTemporaryHiding();
}

// Shows the player's weapon again.
void FirstLookColdWeaponController::OnAttackTimedOut() {
  // The knife's view is hidden before the weapon returns, so that the two are not shown together.
  // This applies only to quick attacks; after a normal strike the flag is false and the knife
  // stays visible.
  if (_isWeaponPutAside && Knife()->WeaponView()) Knife()->WeaponView()->Owner().SetActive(false);
  OnColdWeaponQuickShotAnimationCompleted();
}

void FirstLookColdWeaponController::OnFirstLookPlayerDeath() {
  // Cleared first, so a late end of the animation cannot bring the weapon back for a dead player.
  _isWeaponPutAside = false;
  CancelAttack();
}

void FirstLookColdWeaponController::OnWeaponTaken() {
  // A quick attack lowers the weapon itself, so it goes on while the flag is set. Otherwise a
  // running attack or a pending strike ends with the weapon it belonged to.
  if ((IsBusy() || IsStrikePending()) && !_isWeaponPutAside) CancelAttack();
}

void FirstLookColdWeaponController::OnAttackSent(const Shot& shot, ColdWeapon& knife, bool) {
  BattleEffectsManager::Instance().FirstLookShotEffect(shot, Striker(), knife.Type, nullptr);
}
