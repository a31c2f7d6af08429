/*
 * Takes one killstreak through its states and times its cooldown. Launch clears the previous use
 * and starts the launch, and EndLaunch turns Launching into Launched or None and hands the result
 * to the stored callback. Activate then fixes the finish and cooldown times, Update marks the
 * killstreak as Finishing once it has run out, and Finish closes the use. Derived classes add
 * their behaviour through the virtual hooks called along this path.
 */
#include "game/battle/units/killstreaks/BattleKillstreakBase.h"

#include <algorithm>

#include "engine/base/Log.h"
#include "game/battle/contracts/BattleServerTimeManager.h"
#include "game/battle/contracts/IBattle.h"
#include "game/battle/contracts/IBattlePlayer.h"
#include "game/battle/views/items/BaseItemViewController.h"
#include "game/net/battle/config/BattleServerConfig.h"
#include "game/net/battle/state/KitRecords.h"
#include "game/profile/catalogue/ShopManager.h"
#include "game/profile/items/KillStreak.h"

using namespace engine;
using enum KillstreakState;

BattleKillstreakBase::BattleKillstreakBase(const battle::KillstreakDC& ksData, IBattlePlayer& owner, IBattle& battle)
    : ID(ksData.ID),
      Type(ksData.Type),
      BattleUnitType(ksData.BType.value_or(::BattleUnitType::None)),
      CooldownMSec(ksData.CoolDown),
      DurationMSec(ksData.DurationMSec),
      InterruptOnOwnerDeath(ksData.InterruptOnOwnersDeath),
      IsTempKillstreak(ksData.IsTempKillstreak),
      Cost(ksData.Cost),
      _owner(&owner),
      _battle(&battle) {
  const KillStreak* const item = FindItem(ShopManager::Instance().KillStreaks, ID);
  if (!item) Log::Error("[BattleKillstreakBase.ctor] Can't find in shop killstreak with ID '{0}'!", ID);
  // Without a shop item the text of the type stands in, so the sprite name and the hash can still
  // be built.
  SystemName = item ? item->SystemName : EnumText(Type);
  BattleKillstreakSpriteName = "ks_" + SystemName;
  SystemNameHash = ::SystemNameHash(SystemName);
}

BattleKillstreakBase::~BattleKillstreakBase() = default;

// --- State

bool BattleKillstreakBase::IsInCooldown() const {
  return _timeToFinishCooldown - BattleTimeMSec() > 0;
}

// With a cooldown of 20000 ms and 5000 ms left, the result is 1 - 0.25 = 0.75. A cooldown of zero
// or less counts as complete, which also avoids dividing by zero. The clamp is needed when the end
// is further away than CooldownMSec, since the fraction would then be negative.
float BattleKillstreakBase::CooldownProgress() const {
  const int left = _timeToFinishCooldown - BattleTimeMSec();
  return left <= 0 || CooldownMSec <= 0
             ? 1
             : std::max(0.0f, 1 - static_cast<float>(left) / static_cast<float>(CooldownMSec));
}

bool BattleKillstreakBase::IsFree() const {
  return _currentState == None || _currentState == Finished;
}

bool BattleKillstreakBase::CanLaunch() const {
  return IsFree() && !IsInCooldown() && HasPlace();
}

bool BattleKillstreakBase::CanActivate() const {
  if (_currentState == Launched) return true;
  Log::Error(
      "[BattleKillstreakBase.CanActivate] Wrong killstreak state! CurrentState={0}, KillstreakType={1}, "
      "OwnerUserID={2}!",
      _currentState, Type, _owner->UserID());
  return false;
}

bool BattleKillstreakBase::CanFinish() const {
  if (_currentState == Activated) return true;
  Log::Error(
      "[BattleKillstreakBase.CanFinish] Wrong killstreak state! CurrentState={0}, KillstreakType={1}, OwnerUserID={2}!",
      _currentState, Type, _owner->UserID());
  return false;
}

// --- Life cycle

void BattleKillstreakBase::Launch(KillstreakLaunching onLaunched) {
  // Must come before the new callback is stored: the reset reports failure to the callback of a
  // launch that is still in progress.
  ResetForReusing();
  _onLaunched = std::move(onLaunched);
  _currentState = Launching;
  StartLaunch();
}

void BattleKillstreakBase::StartLaunch() {
  if (!HasLaunchAnimation()) return EndLaunch();
  _owner->ShowLaunchKillstreakTabletAnimation(KillstreakView.Get(), Type, {_thisLaunch, [this] { EndLaunch(); }});
}

void BattleKillstreakBase::EndLaunch() {
  // A client that only shows the launch does not choose a place. It passes an empty one instead of
  // null, so the launch still counts as successful.
  if (!IsOwnerControlledHere()) {
    const KillstreakPlace none;
    return EndLaunch(&none);
  }
  const std::optional<KillstreakPlace> place = _owner->IsDead() ? std::nullopt : ChoosePlace();
  EndLaunch(place ? &*place : nullptr);
}

void BattleKillstreakBase::EndLaunch(const KillstreakPlace* place) {
  // Outside Launching there is nothing to end, so a repeated call cannot change the state or
  // report a second time.
  if (_currentState != Launching) return;
  _currentState = place ? Launched : None;
  // The state is already set and the field already emptied when the callback runs, so the callback
  // sees Launched or None.
  std::exchange(_onLaunched, nullptr)(place);
}

void BattleKillstreakBase::Activate(std::optional<int> timeOfFinishingMSec) {
  _thisLaunch.End();  // on clients that only show the launch, it may still be in progress
  _onLaunched = nullptr;
  _currentState = Activating;
  _timeToFinish = timeOfFinishingMSec;
  // The cooldown counts from the real start, even if this client learns of the activation late. A
  // finish time of 50000 and a duration of 10000 give a start of 40000; with a cooldown of 30000
  // it ends at 70000. If either value is absent, the current time is taken as the start.
  const int began = _timeToFinish && DurationMSec ? *_timeToFinish - *DurationMSec : BattleTimeMSec();
  _timeToFinishCooldown = began + CooldownMSec;
  OnActivated();
  _currentState = Activated;
}

bool BattleKillstreakBase::HasRunOut() const {
  return _timeToFinish && *_timeToFinish < BattleTimeMSec();
}

void BattleKillstreakBase::Update() {
  if (_currentState == Activated && HasRunOut()) _currentState = Finishing;
}

void BattleKillstreakBase::Finish() {
  _currentState = Finished;
  OnFinished();
}

void BattleKillstreakBase::ResetForReusing() {
  // Remembered because EndLaunch and the assignment below overwrite the state, while the hooks
  // depend on the old one. The end of the cooldown is left as it is.
  const KillstreakState before = _currentState;
  EndLaunch(nullptr);
  _thisLaunch.End();
  _currentState = None;
  if (before == Launching && HasLaunchAnimation() && !_owner->IsDead()) _owner->ShowWeapon({});
  if (before == Launching || before == Launched) OnLaunchBrokenOff();
  if (before != None) OnReset();
}

std::string BattleKillstreakBase::ToString() const {
  return Format("[BattleKillstreakBase] Type={0}, CooldownMSec={1}, Cost={2}, IsTempKillstreak={3}", Type, CooldownMSec,
                Cost, IsTempKillstreak);
}
