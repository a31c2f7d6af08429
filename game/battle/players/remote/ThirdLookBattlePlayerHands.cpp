/*
 * Shows what a remote fighter does with his hands: weapons, boosters, grenades, the bomb and
 * killstreak devices. For weapons, the state in `_thirdLookWpnCtrl` changes first, then `_hands`
 * or `weaponAnimator` plays the matching animation. SpawnHands prepares the controllers and puts
 * the first weapon in hand, and the later switches build on that weapon. Two values link separate
 * calls: `_awaitedSlot` leads from SpawnHands to PickDroppedWeapon, and
 * `_launchedGrenadesThrowAnimDurMsec` leads from the swing of a grenade to its throw.
 */
#include "engine/base/Log.h"
#include "engine/model/Model.h"
#include "engine/model/Script.h"
#include "game/assets/AssetManager.h"
#include "game/assets/audio/SoundBanks.h"
#include "game/assets/effects/EffectBanks.h"
#include "game/battle/contracts/BattleServerTimeManager.h"
#include "game/battle/hands/boosters/ThirdLookBoosterController.h"
#include "game/battle/hands/carried/ThirdLookWeaponController.h"
#include "game/battle/hands/figure/FigureHands.h"
#include "game/battle/hands/grenades/GrenadesBattleUnitControllers.h"
#include "game/battle/hands/knife/ThirdlLookColdWeaponController.h"
#include "game/battle/players/remote/ThirdLookBattlePlayer.h"
#include "game/battle/units/killstreaks/BattleKillstreaksController.h"
#include "game/battle/views/body/ThirdLookWeaponAnimatorV2.h"
#include "game/battle/weapons/ColdWeapon.h"
#include "game/net/battle/CustomTypes.h"
#include "game/net/battle/state/KitRecords.h"
#include "game/profile/catalogue/ShopManager.h"
#include "game/profile/items/Weapon.h"

using namespace engine;

namespace {

// Durations of the animations for a weapon switch that should already be over.
constexpr float kLateHideSeconds = 0.025f, kLateShowSeconds = 0.001f;

// Weapon data and battle time are in milliseconds, while ChangeWeapon and Reload are given
// seconds: 1500 becomes 1.5.
float SecondsOf(int milliseconds) {
  return static_cast<float>(milliseconds) * 0.001f;
}

}  // namespace

IWeaponController* ThirdLookBattlePlayer::WeaponController() const {
  return _thirdLookWpnCtrl.get();
}

IColdWeaponController* ThirdLookBattlePlayer::ColdWeaponController() const {
  return _coldWeaponController.get();
}

BoosterController* ThirdLookBattlePlayer::BoosterController() const {
  return _boosterCtrl.Get();
}

// Without a killstreak controller, the fighter doesn't count as a spy.
bool ThirdLookBattlePlayer::IsSpy() const {
  return _killstreaks && _killstreaks->IsSpyKillstreakActive();
}

BattleKillstreaksController* ThirdLookBattlePlayer::BattleKillstreakCtrl() const {
  return _killstreaks.get();
}

// Null means either no controller or no weapon in hand, so one check of this result covers both
// cases for the methods below.
BattleWeapon* ThirdLookBattlePlayer::CurrentWeapon() const {
  return _thirdLookWpnCtrl ? _thirdLookWpnCtrl->CurrentWeapon() : nullptr;
}

// Loads the assets of the kit's weapons. Most players join before the battle starts, so this avoids the loading time in
// the frame of their first spawn.
void ThirdLookBattlePlayer::PreloadWeapons(const battle::KitDC& kit) {
  if (!kit.Weapons) return;
  const AssetManager& assets = AssetManager::Instance();
  for (const auto& [slot, record] : *kit.Weapons) {
    const Weapon* const item = FindItem(ShopManager::Instance().Weapons, record.WeaponID);
    // A weapon that the shop's catalogue doesn't contain is skipped, and the rest of the kit still
    // loads.
    if (!item) continue;
    // For a model named "abc", `look` is "thirdlook/abc". The prefab, the sounds and the effects
    // use this outside look, while the painted model below is loaded by the plain name.
    const std::string model(Weapon::GetModelNameBySystemName(item->SystemName)), look = "thirdlook/" + model;
    assets.GetLoader(AssetGroupType::WeaponPrefab)->Load<SceneObject>(look);
    assets.GetLoader(AssetGroupType::SoundAssets)->Load<AudioAssetData>("Weapons/" + look);
    assets.GetLoader(AssetGroupType::EffectAssets)->Load<WeaponEffectAssetData>("Weapons/" + look);
    for (const battle::WeaponPartsDC& part : record.WeaponParts) {
      const std::string paints = "Models/Skins/" + part.SystemName;
      // The painted model is requested only for skin parts, and only if the script of the skin
      // could be loaded.
      if (part.PartType == WeaponPartType::SKIN && Script::Load(paints))
        Model::LoadAsync("Models/Weapons/" + model, paints);
    }
  }
}

// Prepares the hands for a new life. The weapons come first: if they turn out invalid or missing,
// the method stops before it touches boosters, killstreak views or the figure's hands.
void ThirdLookBattlePlayer::SpawnHands(uint8_t slotIndex) {
  _grenadesCtrl->Refill();
  _thirdLookWpnCtrl->Spawn(Audio());
  if (!_thirdLookWpnCtrl->IsValid() || !_thirdLookWpnCtrl->HasWeapon()) {
    return Log::Error("[ThirdLookBattlePlayer.Spawn] Weapon restoration is invalid! UserID={0}", UserID());
  }
  _boosterCtrl->Spawn();
  _boosterCtrl->SetAudioSource(Audio());
  _boosterCtrl->RestartBoosters();
  _killstreaks->InitKillstreakViews();

  _hands->Spawn();
  // Forgets a slot that was still awaited from an earlier spawn.
  _awaitedSlot.reset();
  if (!_thirdLookWpnCtrl->HasSlot(slotIndex)) {
    // The wanted weapon isn't there yet, so its slot is remembered and the first available weapon
    // is shown meanwhile. If slot 2 is wanted but only slot 0 exists, slot 0 is drawn, and
    // PickDroppedWeapon switches to slot 2 when that weapon arrives.
    _awaitedSlot = slotIndex;
    slotIndex = _thirdLookWpnCtrl->GetFirstWeaponSlot();
  }
  // Goes to the controller directly instead of through SwitchWeaponTo, so a weapon is only taken
  // out and none is put away first.
  if (_thirdLookWpnCtrl->SwitchWeapon(slotIndex)) ShowWeapon({});
}

// --- Switching weapons

bool ThirdLookBattlePlayer::SwitchWeaponTo(uint8_t wpnSlotIndex, std::optional<int> timeWhenSwitchingWillBeFinished) {
  // Must be read before the controller switches, because the hiding time of the old weapon is
  // needed afterwards.
  const BattleWeapon* const previous = CurrentWeapon();
  if (!previous) {
    Log::Error(
        "[ThirdLookBattlePlayer.SwitchWeaponTo] Can't switch weapon to slot index {0}! {1} is null! UserID={2}, "
        "UserName={3}",
        wpnSlotIndex, _thirdLookWpnCtrl ? "WeaponController.CurrentWeapon" : "WeaponController", UserID(), UserName());
    return false;
  }
  if (!_thirdLookWpnCtrl->SwitchWeapon(wpnSlotIndex)) return false;
  // A successful switch settles which weapon is in hand, so a weapon picked up later must not be
  // drawn just because its slot was awaited at the spawn.
  _awaitedSlot.reset();
  OnPlayerWeaponSwitchTo();
  const BattleWeapon& next = *CurrentWeapon();

  float hide = SecondsOf(next.HidingDurationMSec), show = SecondsOf(next.ShowingDurationMSec);
  bool isLate = false;
  if (timeWhenSwitchingWillBeFinished) {
    // Distributes the remaining time over both animations, in the ratio of their durations.
    const float left = SecondsOf(static_cast<int>(int64_t{*timeWhenSwitchingWillBeFinished} - BattleTimeMSec()));
    // With 0.4 s to hide, 0.8 s to show and 0.6 s left, the share is 0.5, so hiding takes 0.2 s
    // and showing 0.4 s. If more time is left than both need, the share exceeds 1 and the
    // animations are stretched.
    const float wholeHide = SecondsOf(previous->HidingDurationMSec), whole = wholeHide + show;
    // Two weapons without any durations would otherwise cause a division by zero.
    const float share = whole > 0 ? left / whole : 0;
    // Only a finish time in the past counts as late. With exactly 0 left, both durations become 0
    // through the share, and the flag stays false.
    isLate = left < 0;
    hide = isLate ? kLateHideSeconds : wholeHide * share;
    show = isLate ? kLateShowSeconds : show * share;
  }
  _hands->ChangeWeapon(hide, show, isLate);
  return true;
}

// Changes the weapon without hide and show durations. An empty slot, or a weapon with the same
// WeaponID as the current one, leaves the hands as they are.
void ThirdLookBattlePlayer::HardSwitchWeapon(uint8_t wpnSlotIndexToSelect) {
  const BattleWeapon* const wanted = _thirdLookWpnCtrl ? _thirdLookWpnCtrl->Item(wpnSlotIndexToSelect) : nullptr;
  if (!wanted) return;
  if (!CurrentWeapon()) {
    return Log::Error("[ThirdLookBattlePlayer.HardSwitchWeapon] CurrentWeapon is null! UserID={0}, wpnSlotIndex={1}",
                      UserID(), wpnSlotIndexToSelect);
  }
  if (wanted->WeaponID == CurrentWeapon()->WeaponID || !_thirdLookWpnCtrl->SwitchWeapon(wpnSlotIndexToSelect)) return;
  _hands->ChangeWeaponAtOnce();
}

// Returns true once the hands were told to take the weapon, not when the animation ends. A passed
// handler is only logged and never called, so no caller may wait for it.
bool ThirdLookBattlePlayer::ShowWeapon(Callback<BattleWeapon&> onDoneHandler) {
  if (!CurrentWeapon()) {
    Log::Error("[ThirdLookBattlePlayer.ShowWeapon] {0} is null! UserID={1}",
               _thirdLookWpnCtrl ? "_wpnCtrl.CurrentWeapon" : "_wpnCtrl", UserID());
    return false;
  }
  _hands->TakeWeapon();
  if (onDoneHandler) {
    Log::Error(
        "[ThirdLookBattlePlayer.ShowWeapon] onDoneHandler isn't null! But third look weapon animator doesn't support "
        "callbacks on showing weapon!");
  }
  return true;
}

bool ThirdLookBattlePlayer::HideWeapon(Callback<BattleWeapon&> onDoneHandler) {
  // The handler gets the weapon that is current when the hands are done, which may differ from the
  // one at the time of the call. If there is none by then, the handler isn't called.
  return _hands->PutWeaponAway({this, [this, onDoneHandler] {
                                  if (BattleWeapon* const weapon = CurrentWeapon()) onDoneHandler(*weapon);
                                }});
}

BattleWeapon* ThirdLookBattlePlayer::GetWeaponByType(WeaponType type) const {
  if (!_thirdLookWpnCtrl) return nullptr;
  // The knife is looked up through its own accessor of the controller, not by its type.
  if (type == WeaponType::ONE_HANDED_COLD_ARMS) return _thirdLookWpnCtrl->CurrentKnife();
  return _thirdLookWpnCtrl->GetWeaponByType(type);
}

void ThirdLookBattlePlayer::PickWeapon(BattleWeapon& wpn) {
  _thirdLookWpnCtrl->PickupWeapon(wpn, Audio());
}

void ThirdLookBattlePlayer::PickDroppedWeapon(BattleWeapon& weapon, bool drawsIt) {
  // The weapon must be in its slot before SwitchWeaponTo can select it.
  PickWeapon(weapon);
  // An empty `_awaitedSlot` equals no slot index, so without a pending request only `drawsIt`
  // decides. No finish time is passed, so the switch isn't squeezed into a remaining time.
  if (drawsIt || weapon.SlotIndex == _awaitedSlot) SwitchWeaponTo(weapon.SlotIndex, std::nullopt);
}

// --- Reloading and shooting

void ThirdLookBattlePlayer::StartWeaponReloading() {
  BattleWeapon* const weapon = CurrentWeapon();
  if (!weapon) return;
  // A full reload only plays its animation here and leaves the ammo counts alone.
  if (weapon->ReloadingType != BaseWeapon::ReloadingTypes::Partial) {
    return weaponAnimator->Reload(SecondsOf(weapon->ReloadDurMSec));
  }
  // A partial reload moves one round per call: 3 loaded and 20 in reserve become 4 and 19. This
  // comes before the animation, which is given the new counts.
  weapon->UpdateAmmo(weapon->LoadedAmmo + 1, weapon->AmmoReserve - 1);
  // Takes the duration in milliseconds, unlike Reload above.
  weaponAnimator->PlayPartialReload(weapon->ReloadDurMSec, weapon->LoadedAmmo, weapon->MaxLoadedAmmo,
                                    weapon->AmmoReserve);
}

// Not supported, because the server only interrupts reloads of the local player.
bool ThirdLookBattlePlayer::InterruptReloading(const battle::WeaponAmmoData* ammo) {
  Log::Error("[ThirdLookBattlePlayer.InterruptReloading] Method is not implemented! {0}", ammo);
  return false;
}

// Only updates the weapon. The visible shot comes from PlayShotAnimation.
bool ThirdLookBattlePlayer::OnShot(BattleWeapon& shootWeapon) {
  shootWeapon.OnShot();
  return true;
}

// Shows a shot of the fighter. Does nothing for the hit of a melee attack, because the attack was shown when it
// started, and the fighter may hold a gun by now.
void ThirdLookBattlePlayer::PlayShotAnimation(WeaponType weaponType) {
  // The weapon is looked up by the type of the shot, not taken from the hand. A dead fighter gets
  // null here and so shows nothing.
  const BattleWeapon* const weapon = _isDead ? nullptr : _thirdLookWpnCtrl->GetWeaponByType(weaponType);
  if (!weapon || weapon->IsCloseCombatWeapon()) return;
  _hands->Shoot(*weapon);
}

// --- Boosters

void ThirdLookBattlePlayer::LaunchBooster() {
  const BattleBooster* const booster = _boosterCtrl->CurrentBooster();
  // Both the booster and its view are required. The log text tells which of them is missing.
  if (!booster || !booster->BoosterView) {
    return Log::Error("[ThirdLookBattlePlayer.LaunchBooster()] BoosterController current booster{0} is NULL",
                      booster ? " view" : "");
  }
  _boosterCtrl->LaunchBooster();
  // The booster is launched even with empty hands; only its animation needs a current weapon.
  if (CurrentWeapon()) _hands->UseBooster(*_boosterCtrl, {});
}

// --- Grenades. The messages arrive a little late, so the animations are shortened by this time.

static constexpr int GRENADE_ANIMS_TIMING_PING_CORRECTION_MSEC = 50;

void ThirdLookBattlePlayer::LaunchGrenadeAnimation_Swing(const BattleGrenade& g) {
  if (_isDead || !CurrentWeapon()) return;
  // Keeps the part of the animation that follows the release, for FinishGrenadeAnimation_Swing.
  // With a duration of 1200 and a delay of 500, 700 is stored, the swing gets 450 and the throw
  // 650.
  _launchedGrenadesThrowAnimDurMsec[g.GType] = g.LaunchAnimationDuration - g.BattleUnitGenerationDelay;
  _hands->DrawGrenade(g.SystemName, g.BattleUnitGenerationDelay - GRENADE_ANIMS_TIMING_PING_CORRECTION_MSEC);
}

void ThirdLookBattlePlayer::FinishGrenadeAnimation_Swing(GrenadeType gt) {
  const auto launched = _launchedGrenadesThrowAnimDurMsec.find(gt);
  // Without an earlier swing of this grenade type there is no stored duration, so no throw is
  // shown.
  if (_isDead || launched == _launchedGrenadesThrowAnimDurMsec.end()) return;
  _hands->ThrowGrenade(launched->second - GRENADE_ANIMS_TIMING_PING_CORRECTION_MSEC);
}

void ThirdLookBattlePlayer::LaunchRemoteExplosiveBattleUnitBlow(const BattleGrenade& g) {
  if (_isDead || !CurrentWeapon()) return;
  // Detonating is a single movement, so it gets the whole duration less the correction: 1000
  // becomes 950.
  _hands->DetonateCharges(g.SystemName, g.LaunchAnimationDuration - GRENADE_ANIMS_TIMING_PING_CORRECTION_MSEC);
}

// --- The bomb

void ThirdLookBattlePlayer::PickBomb(BombInBombGameModeBattleUnitUncontrollable& bomb) {
  _hands->CarryBomb(&bomb);
}

void ThirdLookBattlePlayer::LaunchPlant(int) {
  if (!_isDead) _hands->PlantBomb();
}

void ThirdLookBattlePlayer::AbortPlant() {
  if (!_isDead) _hands->StopPlanting();
}

void ThirdLookBattlePlayer::FinishPlant() {
  // The bomb leaves the hands even if the fighter is dead, whereas AbortPlant does nothing then.
  DropBomb();
  AbortPlant();
}

void ThirdLookBattlePlayer::DropBomb() {
  // A null bomb means that the hands carry none.
  _hands->CarryBomb(nullptr);
}

// --- Killstreaks

void ThirdLookBattlePlayer::ShowLaunchKillstreakTabletAnimation(BaseItemViewController* device, KillStreakType ksType,
                                                                Callback<> onDoneHandler) {
  _hands->UseDevice(device, ksType, std::move(onDoneHandler));
}
