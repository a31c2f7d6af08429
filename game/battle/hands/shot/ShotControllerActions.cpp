/*
 * Carries out what the player asks of his hands: zooming, reloading, switching weapons, launching
 * boosters and killstreaks, and picking up or dropping items. A typical action checks that the
 * hands are free, ends the zoom if it has to, and sends a request to the server. Changes of the
 * weapon's state arrive through OnWeaponChangeMode, which may mark an ammunition check as due.
 * ProcessAmmoCheck makes that check once the hands are free, and reloads or replaces an empty
 * weapon. The flags for the zoom and for pending work are shared by these steps, and the start of
 * a weapon switch resets several of them.
 */
#include "engine/base/Time.h"
#include "game/battle/config/Settings.h"
#include "game/battle/config/WeaponSwitchingRules.h"
#include "game/battle/contracts/BattleServerTimeManager.h"
#include "game/battle/contracts/IBattle.h"
#include "game/battle/contracts/IBattleRequests.h"
#include "game/battle/contracts/IFirstLookBattlePlayer.h"
#include "game/battle/contracts/IGameMode.h"
#include "game/battle/contracts/IHands.h"
#include "game/battle/contracts/ISoldierController.h"
#include "game/battle/contracts/IWeaponController.h"
#include "game/battle/hands/boosters/BoosterController.h"
#include "game/battle/hands/grenades/BattleGrenade.h"
#include "game/battle/hands/grenades/GrenadesBattleUnitControllers.h"
#include "game/battle/hands/shot/ShotController.h"
#include "game/battle/units/drops/DroppedWeaponController.h"
#include "game/battle/units/killstreaks/BattleKillstreaksManager.h"
#include "game/battle/weapons/WeaponSwitching.h"
#include "game/core/config/OptionsManager.h"
#include "game/input/battle/IBattleInputController.h"
#include "game/net/battle/operations/FightOperations.h"
#include "game/net/battle/operations/UnitOperations.h"
#include "game/profile/catalogue/ShopManager.h"
#include "game/profile/items/Grenade.h"

using namespace engine;

namespace {

// Lists the types that ProcessWeaponAutoChange may replace by the configured rules. For the others
// it returns false, and ReplaceEmptyWeapon goes on to reload or to look for the next weapon.
bool IsReplacedWhenEmpty(WeaponType type) {
  using enum WeaponType;
  return type == HAND_GUN || type == MACHINE_GUN || type == GATLING_GUN || type == SHOT_GUN ||
         type == GRENADE_LAUNCHER || type == SNIPER_RIFLE || type == SUB_MACHINE_GUN;
}

}  // namespace

// Whether the hands are busy or will soon be. The latter is the case while the bomb or a booster waits for the weapon
// to be lowered, and while a request to drop the weapon is pending.
bool ShotController::AreHandsReserved() const {
  return IsBusyWithAnything() || _hands->IsInProcessorChanging() ||
         _battle->Requests().IsAwaited<battle::DropWeaponRequest>();
}

// --- Zoom

bool ShotController::ProcessZoom(bool zoom) {
  // Zooming out passes the same checks, so ProcessZoom(false) can also be refused and then leaves
  // _zoom as it was.
  if (IsBoosterOrGrenadeBusy() || IsBusyByColdWpnCtrl()) return false;
  if (const BattleWeapon* const weapon = CurrentWeapon()) {
    // A weapon for which autoshot is forbidden and not enabled may change its zoom even while
    // IsBusy holds.
    const bool isOnlyFiredByHand = weapon->IsAutoshotForbidden() && !weapon->IsAutoshotEnabled();
    if (IsBusy() && !isOnlyFiredByHand) return false;
    if (weapon->WeaponView() && !weapon->IsZoomEnabled()) return false;
    // Only zooming in needs sights and a ready weapon. This check never keeps a zoom from ending.
    if (zoom && (!HasSights(*weapon) || weapon->IsNotReady())) return false;
  }
  ApplyZoom(zoom);
  return true;
}

bool ShotController::HasSights(const BattleWeapon& weapon) const {
  using enum WeaponType;
  const WeaponType type = weapon.Type;
  // A gatling gun is excluded only as a killstreak weapon. The ordinary one has sights.
  return type != GRENADE_LAUNCHER && type != FLAMER && type != HAND_GUN_SHIELD && !weapon.IsColdWeapon() &&
         !(type == GATLING_GUN && weapon.IsKillstreakWeapon());
}

// Keeps three copies of the zoom in step: the flag here, the soldier's aim input and the weapon's
// own zoom. It checks nothing itself, as ProcessZoom has done so before.
void ShotController::ApplyZoom(bool zoom) {
  _zoom = zoom;
  Soldier().SetAimInput(zoom);
  if (BattleWeapon* const weapon = CurrentWeapon()) weapon->SetZoom(zoom);
}

// Raises the event even if the zoom already had this value, because ProcessZoom tells whether the
// change was allowed, not whether anything changed. Steps such as Reload call ProcessZoom directly
// and so don't raise it from here.
void ShotController::SetZoom(bool zoom) {
  if (ProcessZoom(zoom)) OnZoomValueChangedEvent();
}

void ShotController::SetIsAiming(bool isAiming) {
  // The aiming state has to agree with the zoom. A report of "aiming" that arrives after the zoom
  // has ended is dropped, and so is "not aiming" while zoomed.
  if (isAiming != _zoom) return;
  _isAiming = isAiming;
  if (_currentShotProcessor) _currentShotProcessor->OnInputAimingState(isAiming);
}

// Doesn't end the zoom itself but leaves this to the shot processor. A SlingShotProcessor, for
// example, requests the end of the zoom unless the aim button is held, and forgets the pressed
// fire button, so that its release fires no shot.
void ShotController::CancelZoom() {
  if (_currentShotProcessor) _currentShotProcessor->OnInputCancelZoom();
  _crosshair.ShowCancelZoomButton = false;
}

// Changes only the soldier's aim input and keeps _zoom, so that the aim can be lowered for the
// bolt and raised again afterwards.
void ShotController::SetAimWhileZoomed(bool aim) {
  if (_zoom) Soldier().SetAimInput(aim);
}

float ShotController::GetCameraEffectMultiplier() const {
  constexpr float kSightsFactor = 0.05f, kSniperScopeFactor = 0.02f;
  if (!_zoom) return 1;
  const BattleWeapon* const weapon = CurrentWeapon();
  // A sniper rifle without optics counts as having plain sights, so its factor is 0.05 and not
  // 0.02.
  const bool isScope = weapon && weapon->Type == WeaponType::SNIPER_RIFLE && weapon->WeaponParts.ContainsWeaponOptics();
  return isScope ? kSniperScopeFactor : kSightsFactor;
}

float ShotController::GetShotShakeEffectMultiplier() const {
  return _zoom ? 0.5f : 1;
}

// --- Changes of the weapon's state

void ShotController::OnWeaponChangeMode(BattleWeapon& weapon, WeaponState prevMode, WeaponState mode) {
  using enum WeaponState;
  const bool isSniperBolt = mode == Bolt && weapon.Type == WeaponType::SNIPER_RIFLE;
  const bool isShotOver = mode == ReadyToShooting && (prevMode == Shooting || prevMode == Bolt);
  // The exchange runs only when the shot is over, because && stops before it otherwise. So the
  // flag survives a step from Shooting to Bolt and is used up when Bolt gives way to
  // ReadyToShooting.
  if (isShotOver && std::exchange(_needToSetReloadingWhenShotTimigIsDone, false)) {
    _needToCheckAutoreloadingOrChangingToNextWeapon = true;
  }
  // A weapon loaded one cartridge at a time comes back to this state, and each time the next
  // cartridge is requested.
  if (mode == WaitingForPartialReloadingContinuing) Reload(weapon);
  switch (prevMode) {
    case SwitchingToThis:
      if (&weapon == CurrentWeapon()) OnWeaponHasBeenFullySwitched(weapon);
      break;
    // The server is asked for the reload when the starting phase ends, not when it begins.
    case ReloadingStarting:
      Reload(weapon);
      break;
    case Reloading:
      if (isSniperBolt) WorkBolt(weapon);
      _hands->OnWeaponReloadingHasFinishedCallback(weapon);
      break;
    case Shooting:  // the player does not look through the scope while working the bolt
      if (isSniperBolt) SetAimWhileZoomed(false);
      break;
    // Raises the aim that was lowered when Shooting ended. If the player has left the zoom in the
    // meantime, nothing happens.
    case Bolt:
      SetAimWhileZoomed(true);
      break;
    default:
      break;
  }
}

void ShotController::WorkBolt(BattleWeapon& weapon) {
  weapon.Bolt({this, [this] { OnBoltComplete(); }});
}

void ShotController::UpdateBoltAction(const BattleWeapon& weapon) {
  const bool isBoltRifle = weapon.Type == WeaponType::SNIPER_RIFLE && weapon.IsNeededToBoltAfterShot;
  // A pump shotgun counts as a bolt rifle for this option only while AimShooting is on.
  OptionsManager::IsBoltSniperRifle.Set(isBoltRifle || (weapon.IsPumpShotgun() && OptionsManager::AimShooting()));
  // A bolt rifle meets this condition whatever the options say. Another weapon needs both manual
  // shooting and AimShooting.
  const bool aimsFirst = isBoltRifle || (OptionsManager::ManualShootingMode() && OptionsManager::AimShooting());
  _crosshair.ShowBoltFireButton = aimsFirst && weapon.IsZoomEnabled() && !weapon.IsKillstreakWeapon() &&
                                  weapon.Type != WeaponType::GRENADE_LAUNCHER && !weapon.IsColdWeapon();
}

// --- Reloading

bool ShotController::TryToStartReloading() {
  const BattleWeapon* const weapon = CurrentWeapon();
  if (!weapon) {
    Log::Error("Current Weapon Is Null. Weapon Is not Inited yet");
    return false;
  }
  // A killstreak weapon may reload while IsBusy holds, but boosters, grenades and the melee
  // controller still block it.
  if ((IsBusy() && !weapon->IsKillstreakWeapon()) || IsBoosterOrGrenadeBusy() || IsBusyByColdWpnCtrl()) return false;
  // Set before CanReload is asked, so the wish is kept even if this call then returns false.
  _isReloadRequested = weapon->IsBolt();  // the reload waits until the bolt has been worked
  if (!weapon->CanReload()) return false;
  // No request goes to the server yet. Reload sends it when the weapon leaves ReloadingStarting.
  _hands->StartWeaponReloading();
  ProcessZoom(false);
  return true;
}

// Requests a reload of the whole magazine, or of one cartridge if the weapon is loaded one at a time.
void ShotController::Reload(const BattleWeapon& weapon) {
  ProcessZoom(false);
  // If the fire button is still held, an aiming processor arms its aim again here, and the zoom
  // returns once the weapon allows it.
  if (_currentShotProcessor) _currentShotProcessor->OnInputReloading();
  _battle->Requests().Send(
      battle::ReloadWeaponRequest{.WpnID = weapon.WeaponID, .TimeWhenReloadingWasStarted = BattleTimeMSec()});
  _crosshair.ShowCancelZoomButton = false;
}

// --- Empty magazine

// Reloads or replaces an empty weapon, if this check is due and the hands are free. Returns true if the check was made.
// The weapon is then not updated in this frame.
bool ShotController::ProcessAmmoCheck() {
  // The flag stays set while the hands are busy, so the check is put off and not lost.
  if (!_needToCheckAutoreloadingOrChangingToNextWeapon || IsBusy() || IsBoosterOrGrenadeBusy()) return false;
  if (IsBusyByColdWpnCtrl()) return false;
  // Cleared before the work, so that an empty weapon which can be neither reloaded nor replaced
  // isn't checked again in each frame.
  _needToCheckAutoreloadingOrChangingToNextWeapon = false;
  const BattleWeapon* const weapon = CurrentWeapon();
  if (weapon && !weapon->IsColdWeapon() && weapon->LoadedAmmo <= 0) ReplaceEmptyWeapon(*weapon);
  return true;
}

// Tries three ways in turn: a switch by the rules, a reload from the reserve, and the next usable
// weapon. A killstreak weapon without a reserve stays in hand unless it was picked up as a drop.
void ShotController::ReplaceEmptyWeapon(const BattleWeapon& weapon) {
  const bool maySwitch = OptionsManager::AutoSwitchWeapon() && Player().WeaponController()->HasWeaponWithAmmo(false);
  if (maySwitch && ProcessWeaponAutoChange(weapon)) return;
  if (weapon.AmmoReserve > 0) {
    TryToStartReloading();
  } else if (!weapon.IsKillstreakWeapon() || weapon.IsPickedDroppedWeapon) {
    ProcessChangeToNextWeapon();
  }
}

bool ShotController::ProcessWeaponAutoChange(const BattleWeapon& weapon) {
  const WeaponSwitchingRules* const rules = Settings::Instance().WeaponSwitchSequence.Get();
  if (!rules || !IsReplacedWhenEmpty(weapon.Type)) return false;
  const std::optional<SlotNumber> best = WeaponSwitching::GetBestWeaponSlot(*rules, *Player().WeaponController());
  return best && SwitchAutomatically(*best);
}

bool ShotController::SwitchAutomatically(SlotNumber slot) {
  // A refused switch uses up the period too, because the time is stored before ChangeWeapon is
  // called. Until the period is over, the caller falls back to reloading.
  if (Time::Now() - _lastWeaponAutoChangeTime < WEAPON_AUTO_CHANGE_PERIOD) return false;
  _lastWeaponAutoChangeTime = Time::Now();
  return ChangeWeapon(slot, false);
}

// Switches to the first weapon with ammunition, or else to a melee weapon.
void ShotController::ProcessChangeToNextWeapon() {
  const IWeaponController& weapons = *Player().WeaponController();
  for (const bool considerColdWeapon : {false, true}) {
    for (const auto& [slotIndex, weapon] : weapons.Slots()) {
      if (!weapons.CanSetWeapon(slotIndex, considerColdWeapon)) continue;
      // A switch that is refused doesn't end the search. The loop goes on with the next slot.
      if (_battle->GameMode().CanChangeWeapon(Player(), *weapon) && ChangeWeapon(SlotNumberOf(slotIndex), false))
        return;
    }
  }
}

// --- Switching weapons

bool ShotController::ChangeWeapon(SlotNumber slot, bool forceChange) {
  // A forced change skips the checks of busy hands, game mode, ammunition and killstreak weapon.
  // It still needs a living player, a weapon in the wanted slot and a current weapon.
  const IWeaponController* const weapons = Player().WeaponController();
  if (Player().IsDead() || !weapons || (AreHandsReserved() && !forceChange)) return false;
  const BattleWeapon* const target = weapons->Item(SlotIndexOf(slot));
  const BattleWeapon* const current = weapons->CurrentWeapon();
  if (!target) {
    Log::Info("[ShotController.ProcessChangeWeapon] Can't change weapon, newWeapon is null! index={0}", slot);
    return false;
  }
  if (!forceChange && !_battle->GameMode().CanChangeWeapon(Player(), *target)) return false;
  if (!current) {
    Log::Error(
        "[ShotController.ChangeWeapon] Can't change weapon to {0}. _weaponController.CurrentWeapon is null! "
        "newWeapon={1}",
        slot, target);
    return false;
  }
  // Without force, the switch must lead to another weapon that has ammunition or needs none. A
  // killstreak weapon in hand can be left only by force.
  const bool isUseful = target != current && (target->HasAmmo() || target->IsColdWeapon());
  if (!forceChange && (current->IsKillstreakWeapon() || !isUseful)) return false;

  ProcessZoom(false);
  const auto slotIndex = static_cast<uint8_t>(SlotIndexOf(slot));
  const battle::SwitchWeaponRequest request{
      .WpnSlotIndexToSelect = slotIndex, .WhenSwitchingWasStarted = BattleTimeMSec(), .IgnoreTimeDiff = forceChange};
  // The switch is applied locally as soon as the request is sent, without waiting for an answer.
  // If sending fails, the old weapon stays, so that client and server don't part ways.
  if (!_battle->Requests().Send(request)) return false;
  SwitchTo(slotIndex, *target);
  return true;
}

void ShotController::SwitchTo(uint8_t slotIndex, const BattleWeapon& weapon) {
  // The old weapon is hidden before the new one is shown, so both durations count. With 300 ms for
  // hiding and 500 ms for showing, a switch begun at 10000 finishes at 10800.
  const int hidingMSec = CurrentWeapon() ? CurrentWeapon()->HidingDurationMSec : 0;
  Player().SwitchWeaponTo(slotIndex, BattleTimeMSec() + hidingMSec + weapon.ShowingDurationMSec);
}

void ShotController::OnWeaponSwitchingHasBeenStarted(BattleWeapon& weapon, int finishTime) {
  weapon.SwitchToThis(finishTime);
  Soldier().SetWeapon(weapon);
  SetZoom(false);
  // Nothing asked of the old weapon may carry over to the new one.
  _shot = _wasTriggerPulled = _needToSetReloadingWhenShotTimigIsDone = _crosshair.ShowCancelZoomButton = false;
  _isReloadRequested = false;
  // The processor was chosen for the old weapon. Its successor is chosen when the switch has
  // finished, so the pointer can be null in between.
  _currentShotProcessor.reset();
  OnSwitchWeaponStart(weapon.Type);
}

void ShotController::OnWeaponHasBeenFullySwitched(BattleWeapon& weapon) {
  UpdateBoltAction(weapon);
  _hands->OnWeaponSwitchingHasBeenFinished();
  // A weapon drawn with an empty magazine reloads at once if it has a reserve.
  if (weapon.LoadedAmmo < 1 && weapon.AmmoReserve > 0) TryToStartReloading();
}

void ShotController::OnWeaponSwitchingHasBeenFinished(BattleWeapon&) {
  SetZoom(false);
  _needToSetReloadingWhenShotTimigIsDone = false;
  UpdateShotProcessorByOptionsAndCurrentWeapon();
}

// --- Boosters and killstreaks

bool ShotController::LeavesNoHandFree(const BattleKillstreakBase& killstreak) const {
  using enum KillStreakType;
  return killstreak.Type == RocketLauncher || killstreak.Type == Shield || killstreak.Type == Juggernaut;
}

void ShotController::LaunchBooster() {
  if (!_battle->GameMode().CanUseBoosters()) return;
  // Stored before the hands are checked, so a booster asked for during a weapon change is
  // remembered even if this call ends at the next check.
  _isBoosterRequested = IsChanging();
  if (AreHandsReserved()) return;
  const BattleKillstreaksController* const killstreaks = Player().BattleKillstreakCtrl();
  const BattleKillstreakBase* const launched = killstreaks ? killstreaks->LastLaunchedKillstreak() : nullptr;
  if (launched && LeavesNoHandFree(*launched)) return;
  ProcessZoom(false);
  const BoosterController* const boosters = Player().BoosterController();
  const BattleBooster* const booster = boosters ? boosters->CurrentBooster() : nullptr;
  if (!booster || !booster->CanLaunch() || !booster->CanShowBooster(Player())) return;
  if (_battle->Requests().SendOnce(battle::ActivateBoosterRequest{.ID = booster->ID})) _lastLaunch = Time::Now();
}

void ShotController::LaunchKillStreak(uint8_t slot) {
  // The killstreak is launched by TryLaunch within this condition, and only if the hands are free.
  // The steps below merely adjust the player's own state.
  if (AreHandsReserved() || !_battle->KillstreakMngr().TryLaunch(Player(), slot)) return;
  const KillStreakType type = Player().BattleKillstreakCtrl()->GetKillstreak(slot)->Type;
  const bool endsCrouch = type == KillStreakType::Shield || type == KillStreakType::Juggernaut;
  if (endsCrouch && _battle->InputCtrl()) _battle->InputCtrl()->SetIsCrouchPressed(false);
  ProcessZoom(false);
  _lastLaunch = Time::Now();
  _shot = false;
}

bool ShotController::TryPlaceBattleUnit() {
  return _battle->KillstreakMngr().Placement.TryPlaceBattleUnit();
}

// --- Items on the map

bool ShotController::PickDroppedWeapon(const DropWeaponBehaviour& drop) {
  return !AreHandsReserved() &&
         _battle->Requests().Send(battle::PickDroppedWeaponRequest{.DropID = drop.DropData().DropID});
}

bool ShotController::TakeSupplyCaseDrop(const SupplyCaseBattleUnit& supplyCase) {
  battle::TakeSupplyCaseBattleUnitDropRequest request;
  request.UnitID = supplyCase.UnitID();
  return !AreHandsReserved() && _battle->Requests().Send(request);
}

// Whether the player can carry another grenade of this kind.
static bool HasRoomFor(int grenadeID, const IFirstLookBattlePlayer& player) {
  // An unknown item, a missing grenade controller and an empty slot all count as room, and so does
  // a maximum of 0. Otherwise 2 grenades of 3 leave room, and 3 of 3 don't.
  const Grenade* const item = FindItem(ShopManager::Instance().Grenades, grenadeID);
  const BattleGrenade* const held =
      item && player.GrenadesCtrl() ? player.GrenadesCtrl()->GrenadeIn(item->Slot) : nullptr;
  return !held || held->MaxLoadedAmmoForSpawn == 0 || held->LoadedGrenadesCount < held->MaxLoadedAmmoForSpawn;
}

bool ShotController::PickProvisionBattleUnit(const ProvisionBattleUnit& provision) {
  if (provision.GrenadeID() != 0 && !HasRoomFor(provision.GrenadeID(), Player())) return false;
  battle::PickProvisionBattleUnitRequest request;
  request.UnitID = provision.UnitID();
  return !AreHandsReserved() && _battle->Requests().SendOnce(request);
}

// Asks the server to drop the weapon in hand. The dropped weapon starts in front of the player.
bool ShotController::DropCurrentWeapon() {
  constexpr Vec3 kDropOffset{0.1f, -0.3f, 0.4f};
  const BattleWeapon* const weapon = CurrentWeapon();
  // The last weapon can't be dropped, so the player is never left without one by this request.
  if (AreHandsReserved() || !weapon || !weapon->CanDrop() || Player().WeaponController()->SlotsCount() <= 1) {
    return false;
  }
  ProcessZoom(false);
  _needToSetReloadingWhenShotTimigIsDone = false;
  const SceneObject& eye = _hands->ShotOrigin();
  battle::DropWeaponRequest request;
  request.SlotIndex = weapon->SlotIndex;
  // The offset is turned with the eye, so the weapon starts in front of the player wherever he
  // looks.
  request.DropDirection = {eye.Position() + eye.Rotation() * kDropOffset, eye.EulerAngles()};
  request.WhenDropWasStarted = BattleTimeMSec();
  // While this request is awaited, AreHandsReserved holds and keeps the actions that ask it from
  // starting.
  return _battle->Requests().SendOnce(request);
}
