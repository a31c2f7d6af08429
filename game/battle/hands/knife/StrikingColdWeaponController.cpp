/*
 * Takes a melee attack from the request to the hit. Ask sends the request and sets one of two
 * waiting flags, and a launch then starts the animation and the knife's logic. The animation's hit
 * event clears the flag and calls Hit, which gets a shot from the knife and sends it. Process must
 * keep being called during an attack, because it updates the knife and ends an attack that got
 * stuck. Derived classes decide when the hands are busy, how the zoom ends and what is shown.
 */
#include "game/battle/hands/knife/StrikingColdWeaponController.h"

#include "game/battle/contracts/BattleServerTimeManager.h"
#include "game/battle/contracts/IBattlePlayer.h"
#include "game/battle/contracts/IBattleRequests.h"
#include "game/battle/contracts/IWeaponController.h"
#include "game/battle/contracts/Shot.h"
#include "game/battle/hands/knife/ThirdlLookColdWeaponController.h"
#include "game/battle/views/body/BotColdWeaponAnimationsController.h"
#include "game/battle/weapons/ColdWeapon.h"
#include "game/net/battle/operations/FightOperations.h"

using namespace engine;

StrikingColdWeaponController::StrikingColdWeaponController(IBattlePlayer& striker, IBattleRequests& requests)
    : _striker(&striker), _requests(&requests) {}

ColdWeapon* StrikingColdWeaponController::Knife() const {
  const IWeaponController* const weapons = _striker->WeaponController();
  return weapons ? weapons->CurrentKnife() : nullptr;
}

ColdWeapon* StrikingColdWeaponController::KnifeOrError(const char* operation) const {
  ColdWeapon* const knife = Knife();
  if (!knife) Log::Error("[{0}.{1} {2}] Cold weapon is null!", TypeName(), operation, BattleTimeMSec());
  return knife;
}

// Covers only a knife in action. While a request awaits its reply this is false, so Process
// returns false too.
bool StrikingColdWeaponController::IsBusy() const {
  return Knife() && Knife()->IsInAction();
}

bool StrikingColdWeaponController::Process(const OnWeaponChangeMode& onWpnChangeModeCallback) {
  if (!IsBusy()) return false;
  ColdWeapon& knife = *Knife();
  knife.UpdateWeapon(onWpnChangeModeCallback);
  // Read after UpdateWeapon, which may change the state. The attack is cancelled before
  // OnAttackTimedOut, so overrides find the state already reset. The call still returns true, as
  // the knife was busy when it began.
  if (knife.CurrentState() == WeaponState::ColdWeaponIsStuck) {
    CancelAttack();
    OnAttackTimedOut();
  }
  return true;
}

// Two separate states are reset: this controller's and the knife's. The first is reset even if
// there is no knife.
void StrikingColdWeaponController::CancelAttack() {
  ResetState();
  if (Knife()) Knife()->ResetState();
}

bool StrikingColdWeaponController::TryLaunchColdWeapon() {
  return Ask(false);
}

// Quick attacks are for a fighter holding something other than a melee weapon. With empty hands or
// the knife drawn, no request is sent.
bool StrikingColdWeaponController::TryLaunchColdWeaponForQuickShot() {
  const BattleWeapon* const current = _striker->WeaponController()->CurrentWeapon();
  return current && !current->IsColdWeapon() && Ask(true);
}

bool StrikingColdWeaponController::Ask(bool isQuickShot) {
  if (IsWaitingForLaunchingResponse() || AreHandsBusy() || !Knife() || !Knife()->CanFire()) return false;
  // The flag is set only after a successful send. A failed one leaves nothing waiting for a reply
  // that would not come, and the zoom stays as it was.
  if (!_requests->Send(battle::LaunchColdWeaponRequest{.IsQuickShot = isQuickShot})) {
    Log::Error("[{0}.TryLaunchColdWeapon {1}] Can't send launch cold weapon request!", TypeName(), BattleTimeMSec());
    return false;
  }
  ZoomOut();  // end the zoom first, because the hands count as busy once the flag below is set
  (isQuickShot ? _isWaitingForQuickShot : _isWaitingForStrike) = true;
  return true;
}

// --- Attacks that the whole body shows

BotColdWeaponAnimationsController& StrikingColdWeaponController::AttackAnimations() const {
  return *_striker->Body().GetComponentInChildren<BotColdWeaponAnimationsController>(true);
}

// Does not attack if the fighter has died or switched weapons since the request, or is still attacking.
void StrikingColdWeaponController::LaunchOn(ThirdlLookColdWeaponController& figure) {
  // The waiting flag is required here but not cleared; the hit event does that.
  ColdWeapon* const knife = Knife();
  if (!_isWaitingForStrike || !knife || knife != _striker->WeaponController()->CurrentWeapon() || knife->IsInAction())
    return ResetState();
  AttackAnimations().LaunchColdWeapon({this, &StrikingColdWeaponController::OnColdWeaponShotHitAnimationEvent});
  knife->LaunchLogic();
  figure.LaunchColdWeapon();
}

// Starts a quick attack. Its duration is counted from now, and again from when the melee weapon is in hand. So the
// attack also ends if the weapon never gets there.
void StrikingColdWeaponController::LaunchQuickShotOn(ThirdlLookColdWeaponController& figure) {
  // The current weapon is not compared with the knife as in LaunchOn, since a quick attack starts
  // with another weapon in hand.
  if (_striker->IsDead() || !KnifeOrError("LaunchColdWeaponQuickShot")) return ResetState();
  Knife()->LaunchQuickShotLogic();
  figure.LaunchColdWeaponQuickShot(
      {this, [this] {
         AttackAnimations().LaunchColdWeaponQuickShot(
             {this, &StrikingColdWeaponController::OnColdWeaponQuickShotHitAnimationEvent});
         // The knife is looked up again because this callback may run later, when the fighter no
         // longer has one.
         if (Knife()) Knife()->LaunchQuickShotLogic();
       }});
}

// --- The hit

void StrikingColdWeaponController::OnColdWeaponShotHitAnimationEvent() {
  // Cleared before Hit, which can return early; otherwise the flag would stay set after a
  // cancelled attack.
  _isWaitingForStrike = false;
  Hit(false);
}

void StrikingColdWeaponController::OnColdWeaponQuickShotHitAnimationEvent() {
  _isWaitingForQuickShot = false;
  Hit(true);
}

void StrikingColdWeaponController::Hit(bool isQuickShot) {
  ColdWeapon* const knife = KnifeOrError("TryMakeColdWeaponHit");
  if (!knife || !knife->IsInAction() || _striker->IsDead()) return;  // the attack may have been cancelled
  // Strike may give no shot, and then nothing is sent or shown.
  const std::optional<Shot> shot = knife->Strike();
  if (!shot) return;
  // OnAttackSent runs only after a successful send, so effects never appear for a shot that was
  // not sent.
  if (_requests->Send(shot->ToRequest(BattleTimeMSec()))) {
    OnAttackSent(*shot, *knife, isQuickShot);
  } else {
    Log::Error("[{0}.TryMakeColdWeaponHit {1}] Can't send cold weapon shot!", TypeName(), BattleTimeMSec());
  }
}
