/*
 * Moves the local player's weapon models up and down in first person and decides who may use the
 * hands. Switching weapons or taking the hands leads to Lower, which plays the hiding animation
 * and ends in OnLowered; that either raises the current weapon or calls the first user in
 * _handsQueue. These steps share _isLowering: it is set while a weapon goes down, and once it is
 * cleared, a late animation callback does nothing. The base class keeps the slots, and the
 * animations follow its current and previous weapon. Replies of the server find their weapon by id
 * and do not touch the queue.
 */
#include "game/battle/hands/carried/FirstLookWeaponController.h"

#include <algorithm>

#include "engine/base/Log.h"
#include "game/assets/pools/PoolWrapper.h"
#include "game/battle/contracts/BattleServerTimeManager.h"
#include "game/battle/contracts/IShotController.h"
#include "game/battle/views/PersonModelLoader.h"
#include "game/battle/views/items/WeaponViewController.h"
#include "game/battle/views/wear/WearSlotsControler.h"
#include "game/battle/weapons/ColdWeapon.h"
#include "game/core/types/LayersHelper.h"
#include "game/net/battle/CustomTypes.h"

using namespace engine;

namespace {

// Returns the weapon's model. Null if it has none, or if the model is inactive, because it then plays no animation and
// would never call back.
BaseWeaponViewController* ShownViewOf(const BattleWeapon* weapon) {
  BaseWeaponViewController* const view = weapon ? weapon->WeaponView() : nullptr;
  return view && view->Owner().IsActive() ? view : nullptr;
}

// Weapon durations are stored in whole milliseconds, but the views take seconds: 750 becomes 0.75.
float SecondsOf(int milliseconds) {
  return static_cast<float>(milliseconds) * 0.001f;
}

}  // namespace

FirstLookWeaponController::FirstLookWeaponController(SceneObject& handsContainer, IShotController& shotController)
    : _handsContainer(&handsContainer), _shotController(&shotController) {}

int FirstLookWeaponController::GetWeaponLayer() const {
  return LayersHelper::WEAPON_CAMERA;
}

// --- Models

BaseWeaponViewController* FirstLookWeaponController::LoadWeapon(const BattleWeapon& weapon) {
  return PersonModelLoader::LoadWeaponFirstLook(weapon.ModelName, weapon.Type, WeaponContainer(), GetWeaponLayer())
      .view.Get();
}

void FirstLookWeaponController::AddToPool(BattleWeapon& weapon, BaseWeaponViewController& view, int maxPoolCount) {
  // The count is taken before this model is added. With a limit of 4, a model that finds 4 in the
  // pool is still stored, and one that finds 5 is destroyed. Without a pool there is nowhere to
  // keep it, so it is destroyed too.
  if (!PoolWrapper::HasInstance() ||
      PoolWrapper::Instance().CountInPool(GroupKey::FirstLookWeapon, weapon.ModelName) > maxPoolCount) {
    SceneObject::Destroy(&view.Owner());
    return;
  }
  view.AddToPool();
  PoolWrapper::Instance().AddObjectToPool(GroupKey::FirstLookWeapon, &view.Owner(), weapon.ModelName, true);
}

void FirstLookWeaponController::InitWeapon(int slotIndex, BattleWeapon& newWeapon, bool cleanDroppedWeapons) {
  BaseWeaponController::InitWeapon(slotIndex, newWeapon, cleanDroppedWeapons);
  newWeapon.WeaponView()->InitSkin();
}

void FirstLookWeaponController::InitEffects(AudioSource* audioSource) {
  for (const auto& [slotIndex, weapon] : Slots()) {
    if (weapon && weapon->WeaponView()) weapon->WeaponView()->InitAudioSource(audioSource);
  }
}

// Appends to `arms` without clearing it, so the caller can collect from several sources. Weapons
// without a model or without wear slots add nothing.
void FirstLookWeaponController::AddWearSlots(std::vector<WearSlotsControler*>& arms) const {
  for (const auto& [slotIndex, weapon] : Slots()) {
    const BaseWeaponViewController* const view = weapon ? weapon->WeaponView() : nullptr;
    if (auto* const wear = view ? view->GetComponent<WearSlotsControler>() : nullptr) arms.push_back(wear);
  }
}

void FirstLookWeaponController::Kill() {
  // The weapons are read before the base call, because a dead player has no current weapon.
  for (const BattleWeapon* const weapon : {PreviousWeapon(), CurrentWeapon()}) Deactivate(weapon);
  Deactivate(CurrentKnife());
  ClearHandsQueue();
  BaseWeaponController::Kill();
}

void FirstLookWeaponController::InstantKill() {
  for (const BattleWeapon* const weapon : {PreviousWeapon(), CurrentWeapon()}) Deactivate(weapon);
  ClearHandsQueue();
  BaseWeaponController::InstantKill();
}

// Drops waiting users and the switch callback without calling them. Clearing _isLowering also
// makes OnLowered ignore an animation that ends after the death.
void FirstLookWeaponController::ClearHandsQueue() {
  _handsQueue.clear();
  _isLowering = false;
  _onSwitched = {};
}

// --- Switching

bool FirstLookWeaponController::SwitchWeapon(uint8_t slotIndex, Callback<> onSwitchFinishCallback) {
  // Remembered before the base call, which replaces the previous weapon. Suppose A is still going
  // down for B when a forced switch selects C: the previous weapon is then B, nothing else would
  // hide A, and so A is deactivated here.
  const BattleWeapon* const earlier = PreviousWeapon();
  if (!BaseWeaponController::SwitchWeapon(slotIndex)) return false;
  // After a forced switch, the weapon before the previous one may still be visible.
  if (earlier != PreviousWeapon()) Deactivate(earlier);
  // The first weapon replaces nothing, so its callback is dropped. A callback still waiting from
  // an earlier switch is overwritten and never called.
  _onSwitched = PreviousWeapon() ? std::move(onSwitchFinishCallback) : nullptr;
  // If someone has the hands and the previous weapon is not visible, only the slot changes;
  // ReleaseHands raises the new weapon later. If it is still visible, it must go down first, even
  // when the hands are promised to someone.
  if (ShownViewOf(PreviousWeapon()) || !AreHandsTaken()) Lower(PreviousWeapon());
  return true;
}

// When the weapon is lowered, the first user in the queue gets the hands. If there is none, the current weapon is
// raised.
void FirstLookWeaponController::Lower(const BattleWeapon* weapon) {
  // Set before PutDown, because PutDown calls back at once when there is no visible model, and
  // OnLowered returns early if the flag is not set.
  _isLowering = true;
  PutDown(weapon, {this, &FirstLookWeaponController::OnLowered});
}

void FirstLookWeaponController::PutDown(const BattleWeapon* weapon, Callback<> onDown) {
  BaseWeaponViewController* const view = ShownViewOf(weapon);
  view ? view->HideWeapon(std::move(onDown), SecondsOf(weapon->HidingDurationMSec)) : onDown();
}

void FirstLookWeaponController::OnLowered() {
  // Clears the flag while testing it, so a second callback for the same lowering has no effect.
  if (!std::exchange(_isLowering, false)) return;
  if (!AreHandsTaken()) return Raise(std::exchange(_onSwitched, {}), {});
  // The callback is taken out of the entry before the call. It can therefore release the hands,
  // which erases the entry, and it is not called twice.
  std::exchange(_handsQueue.front().onFree, {})();
}

// Without `seconds`, the weapon's own showing duration applies. If there is no current weapon or
// it has no model, `onUp` is not called.
void FirstLookWeaponController::Raise(Callback<> onUp, std::optional<float> seconds) {
  BattleWeapon* const weapon = CurrentWeapon();
  if (!weapon || !weapon->WeaponView()) return;
  // The start time is captured now, not when the animation ends, so ShowRestOfReloading learns
  // when the raising began.
  const Callback<> onRaised{weapon, [weapon, onUp, began = BattleTimeMSec()] {
                              weapon->ShowRestOfReloading(began);
                              onUp();
                            }};
  weapon->WeaponView()->ShowWeapon(onRaised, seconds.value_or(SecondsOf(weapon->ShowingDurationMSec)));
}

void FirstLookWeaponController::PutAside() {
  for (const BattleWeapon* const weapon : {PreviousWeapon(), CurrentWeapon()}) Deactivate(weapon);
}

// --- The player's hands

void FirstLookWeaponController::TakeHands(HandsUser who, Callback<> onFree) {
  const auto request = std::ranges::find(_handsQueue, who, &HandsRequest::who);
  if (request == _handsQueue.end()) {
    _handsQueue.push_back({who, std::move(onFree)});
    // During a switch the current weapon is not visible yet, so the previous one, which is still
    // going down, is lowered instead.
    if (_handsQueue.size() == 1) Lower(ShownViewOf(CurrentWeapon()) ? CurrentWeapon() : PreviousWeapon());
  } else if (request != _handsQueue.begin() || _isLowering) {
    // The user is already queued but does not have the hands yet. Only the callback is replaced,
    // so the user keeps the place in the queue and has a single entry.
    request->onFree = std::move(onFree);
  } else {
    onFree();
  }
}

void FirstLookWeaponController::TakeHandsAtOnce(HandsUser who) {
  // Removes the user's older request first, because the other methods look up one entry for each
  // user. The new entry goes ahead of all others and has no callback, since the caller has the
  // hands on return.
  std::erase_if(_handsQueue, [who](const HandsRequest& request) { return request.who == who; });
  _handsQueue.insert(_handsQueue.begin(), {who, {}});
  // Without this, the end of an interrupted animation would reach OnLowered and be taken for a
  // finished lowering.
  _isLowering = false;
  PutAside();
}

void FirstLookWeaponController::ReleaseHands(HandsUser who, Callback<> onWeaponUp, std::optional<float> seconds) {
  const auto request = std::ranges::find(_handsQueue, who, &HandsRequest::who);
  // OnSetProcessor releases the hands even if no item has asked for them, so an unknown user is
  // ignored.
  if (request == _handsQueue.end()) return;
  // Must be computed before the erase, which invalidates the iterator. A user who was only waiting
  // just leaves the queue, and `onWeaponUp` is dropped.
  const bool hadHands = request == _handsQueue.begin();
  _handsQueue.erase(request);
  if (!hadHands) return;
  if (AreHandsTaken()) {
    // The next user gets the hands now, or from OnLowered if the weapon is still going down.
    if (!_isLowering) std::exchange(_handsQueue.front().onFree, {})();
  } else if (_isLowering && !ShownViewOf(CurrentWeapon())) {
    _onSwitched = std::move(onWeaponUp);  // called later, because another weapon is still being lowered
  } else {
    // Either the weapon was already down, or the current weapon itself is going down. In the
    // second case it is raised again, and the cleared flag cancels the pending OnLowered.
    _isLowering = false;
    Raise(std::move(onWeaponUp), seconds);
  }
}

// Treats a weapon as lowered if no model is left that could finish the animation. This happens while the player's
// cameras are off, or if the model is removed while it is being lowered.
void FirstLookWeaponController::UpdateHands() {
  if (!_isLowering || ShownViewOf(PreviousWeapon()) || ShownViewOf(CurrentWeapon())) return;
  PutAside();
  OnLowered();
}

void FirstLookWeaponController::HardSwitchWeapon(uint8_t slotIndex) {
  BattleWeapon* const kept = Item(slotIndex);
  Log::Error("[FirstLookWeaponController.HardSwitchWeapon] wpnSlotIndex={0}, wpnToReset={1}", slotIndex, kept);
  if (!kept || !CurrentWeapon()) return;
  if (BaseWeaponViewController* const wrong = CurrentWeapon()->WeaponView(); wrong && kept != CurrentWeapon()) {
    wrong->HideWeaponImmidiate();
  }
  // Names the base version on purpose: the override would play the lowering animation, but this
  // correction must take effect at once.
  BaseWeaponController::SwitchWeapon(slotIndex);
  if (AreHandsTaken()) {
    // If `kept` has no visible model, Lower finishes immediately, and the first user in the queue
    // gets the hands without waiting for the model hidden above.
    if (_isLowering) Lower(kept);
    return;
  }
  _isLowering = false;
  // A hidden model and a view of another class both give null here, and both are shown by the
  // branch below.
  if (auto* const seen = dynamic_cast<WeaponViewController*>(ShownViewOf(kept))) {
    seen->ResetView();
  } else if (kept->WeaponView()) {
    kept->WeaponView()->ShowWeaponImmidiate();
  }
}

void FirstLookWeaponController::RestoreWeapon(BattleWeapon* weapon, bool cleanDroppedWeapons) {
  BaseWeaponController::RestoreWeapon(weapon, cleanDroppedWeapons);
  _shotController->ChangeWeapon(SlotNumberOf(SlotToReturnTo()), true);
}

int FirstLookWeaponController::SlotToReturnTo() const {
  return PreviousWeapon() ? PreviousWeapon()->SlotIndex : FirstUsableSlot();
}

int FirstLookWeaponController::FirstUsableSlot() const {
  for (const auto& [slotIndex, weapon] : Slots()) {
    // Only loaded rounds count, so a gun with an empty magazine is skipped even if it has ammo in
    // reserve. If slot 1 has 0 rounds loaded and slot 2 has 12, the result is 2. A cold weapon
    // needs no ammo. If nothing fits, the result is 0.
    if (weapon && (weapon->LoadedAmmo > 0 || weapon->IsColdWeapon())) return slotIndex;
  }
  return 0;
}

// --- Replies of the server

// Finds the weapon by its id, because the player may have switched weapons since the request.
BattleWeapon* FirstLookWeaponController::ProcessReloadingData(int weaponID, int timeWhenReloadingWillBeFinished,
                                                              int16_t loadedAmmo, int16_t reservedAmmo) {
  if (!CurrentWeapon()) return nullptr;  // the player has died since the request
  BattleWeapon* const weapon = GetWeaponByID(weaponID);
  if (weapon) {
    weapon->ProcessReloadingData(timeWhenReloadingWillBeFinished, loadedAmmo, reservedAmmo);
  } else {
    Log::Error("[FLWC.ProcessReloadingData] Can't find weapon with id {0}. loadedAmmo={1}, reservedAmmo={2}", weaponID,
               loadedAmmo, reservedAmmo);
  }
  return weapon;
}

// Applies the counts even if the reload has already ended on this client.
BattleWeapon* FirstLookWeaponController::InterruptReloading(const battle::WeaponAmmoData* interruptedReloadingWpnData) {
  if (!interruptedReloadingWpnData || !CurrentWeapon()) return nullptr;
  // The names are bound by position, so the order of the fields in WeaponAmmoData matters here.
  const auto [weaponID, loaded, reserve] = *interruptedReloadingWpnData;
  BattleWeapon* const weapon = GetWeaponByID(weaponID);
  if (!weapon) {
    Log::Error("[FLWC.InterruptReloading] Can't find weapon to interrupt reloading {0}", *interruptedReloadingWpnData);
  } else if (weapon->IsReloading() || weapon->IsBolt()) {
    weapon->InterruptReloading(loaded, reserve);
  } else {
    weapon->UpdateAmmo(loaded, reserve);
  }
  return weapon;
}

void FirstLookWeaponController::AttachWeaponPart(int weaponID, WeaponPartType weaponPartType) {
  BattleWeapon* const weapon = WeaponForPart("AttachWeaponPart", weaponID, weaponPartType);
  if (weapon) weapon->AttachWeaponPart(weaponPartType);
}

void FirstLookWeaponController::DetachWeaponPart(int weaponID, WeaponPartType weaponPartType) {
  BattleWeapon* const weapon = WeaponForPart("DetachWeaponPart", weaponID, weaponPartType);
  if (weapon) weapon->DetachWeaponPart(weaponPartType);
}

// Shared lookup for attaching and detaching; `operation` only names the caller in the log. On null
// the callers do nothing more.
BattleWeapon* FirstLookWeaponController::WeaponForPart(const char* operation, int weaponID,
                                                       WeaponPartType weaponPartType) const {
  BattleWeapon* const weapon = GetWeaponByID(weaponID);
  if (!weapon) {
    Log::Error("[FirstLookWeaponController.{0}] Can't find weapon with id '{1}'! weaponPartType={2}", operation,
               weaponID, weaponPartType);
  }
  return weapon;
}
