/*
 * Shows the player's weapon with its ammunition, and decides which of the buttons for reload,
 * inspection, zoom and knife are available. Init subscribes to the local player's weapon events;
 * most lead to OnAmmoChanged for the numbers, while weapon switches redraw the panel through
 * ShowWeapon. OnFrame only moves the bar during a reload. The last gun held is remembered in
 * _prevMainWpn, so that it can stay on display while the knife is in hand.
 */
#include "game/ui/battle/widgets/controls/HUDWeaponPanelV2.h"

#include "engine/base/Format.h"
#include "engine/base/Log.h"
#include "engine/ui/Image.h"
#include "engine/ui/Signs.h"
#include "engine/ui/Text.h"
#include "engine/ui/Theme.h"
#include "game/battle/contracts/BattleUnitViewBase.h"
#include "game/battle/contracts/IBattle.h"
#include "game/battle/contracts/IFirstLookBattlePlayer.h"
#include "game/battle/contracts/IWeaponController.h"
#include "game/battle/weapons/BattleWeapon.h"
#include "game/core/diagnostics/ExceptionAnalytic.h"
#include "game/profile/catalogue/ShopManager.h"
#include "game/profile/items/Weapon.h"
#include "game/ui/battle/widgets/HUDPartsVisibility.h"
#include "game/ui/battle/widgets/controls/HUDButtons.h"
#include "game/uikit/SpriteAtlasCache.h"

using namespace engine;

using MainWeaponItem = HUDMainWeaponPanelItemViewV2;

ENGINE_DESCRIBE(HUDWeaponPanelItemBaseV2) {
  is.Fields<&HUDWeaponPanelItemBaseV2::_selectionFrameGO, &HUDWeaponPanelItemBaseV2::_unselectedFrameGo>();
}
ENGINE_DESCRIBE(HUDKnifePanelItemBaseV2) {
  is.Base<HUDWeaponPanelItemBaseV2>();
}
ENGINE_DESCRIBE(HUDMainWeaponPanelItemViewV2) {
  is.Base<HUDWeaponPanelItemBaseV2>();
  is.Fields<&HUDMainWeaponPanelItemViewV2::_wpnSprite, &HUDMainWeaponPanelItemViewV2::_magazineBar,
            &HUDMainWeaponPanelItemViewV2::_ammo, &HUDMainWeaponPanelItemViewV2::_ammoLoadedLabel,
            &HUDMainWeaponPanelItemViewV2::_ammoReserveLabel>();
}
ENGINE_DESCRIBE(HUDWeaponPanelV2) {
  is.Base<BaseHUDObjectV2>();
  is.Fields<&HUDWeaponPanelV2::_mainWpnView, &HUDWeaponPanelV2::_knifeAttackBtn, &HUDWeaponPanelV2::_chooseKnifeBtn,
            &HUDWeaponPanelV2::_reloadBtn, &HUDWeaponPanelV2::_zoomBtnObj, &HUDWeaponPanelV2::_inspectButton>();
}

// --- The items for the gun and the knife

UiRect& HUDWeaponPanelItemBaseV2::MainWidget() const {
  return UiRect::Of(Owner());
}

void HUDWeaponPanelItemBaseV2::SetSelection(bool selected) {
  _selectionFrameGO->SetActive(selected);
  _unselectedFrameGo->SetActive(!selected);
}

Sprite* MainWeaponItem::SignOf(std::string_view modelName) {
  if (Sprite* const sign = Signs::All().Find(modelName)) return sign;
  Log::Error("Error Load Sprite Name: {0}", modelName);
  return SpriteAtlasCache::GetErrorSprite();
}

void MainWeaponItem::SetWeaponTexture(const BattleWeapon& wpn) {
  // The weapon's own model name goes first, and the shop is only searched by id if it is empty. If
  // both fail, the old picture stays and the failure is reported.
  if (!wpn.ModelName.empty()) return SetWeaponTexture(wpn.ModelName);
  if (const Weapon* const weapon = FindItem(ShopManager::Instance().Weapons, wpn.WeaponID)) {
    return SetWeaponTexture(weapon->ModelName);
  }
  ExceptionAnalytic::Instance().AddException(
      "[HUDWeaponPanelItemView.SetWeaponTexture(...)] Cant find weapon with id {0} in shop.", wpn.WeaponID);
}

void MainWeaponItem::SetWeaponTexture(std::string_view modelName) {
  _wpnSprite->SetSprite(SignOf(modelName));
}

void MainWeaponItem::SetAmmoValues(int loaded, int max, int reserve) {
  // Passes 1 in place of the real reserve, so the warning colour depends on the magazine alone. An
  // empty magazine is always low.
  const bool isLow = loaded == 0 || HUDReloadBtnV2::IsLowOnAmmo(loaded, max, 1);
  const Color color = isLow ? Theme::Current().bad : Color{};
  _ammoLoadedLabel->SetText(ToText(loaded));
  _ammoLoadedLabel->SetColor(color);
  _ammoReserveLabel->SetText(Format("/{0}", reserve));
  _magazineBar->SetColor(color);
  // 7 of 28 rounds fill 0.25 of the bar. Weapons without a magazine have a maximum of 0 and get an
  // empty bar.
  _magazineBar->SetFillAmount(max > 0 ? static_cast<float>(loaded) / max : 0);
}

void MainWeaponItem::SetReloadProgress(float progress) {
  // The accent colour stays until SetAmmoValues runs again, which the reload's finish or
  // interruption event brings about for a gun in hand.
  _magazineBar->SetColor(Theme::Current().accent);
  _magazineBar->SetFillAmount(progress);
}

// --- The panel

void HUDWeaponPanelV2::Init(IBattle& battle) {
  // Only the first call subscribes, or each event would be handled several times. The battle must
  // already have its local player then; later calls just refill the panel.
  if (!std::exchange(_battleMngr, &battle)) {
    IFirstLookBattlePlayer& player = *battle.LocalPlayer();
    player.OnWeaponShot.Add(this, &HUDWeaponPanelV2::OnAmmoChanged);
    player.OnWeaponSwitchingHasBeenStartedEvent.Add(this, &HUDWeaponPanelV2::OnWeaponSwitchingHasBeenStarted);
    player.OnWeaponSwitchingHasBeenFinishedEvent.Add(this, [this](BattleWeapon&) { Fill(); });
    player.OnWeaponReloadingStartedEvent.Add(this, &HUDWeaponPanelV2::OnAmmoChanged);
    player.OnWeaponReloadingInterruptedEvent.Add(this, &HUDWeaponPanelV2::OnAmmoChanged);
    player.OnWeaponReloadingFinishedEvent.Add(this, &HUDWeaponPanelV2::OnAmmoChanged);
    player.OnWeaponReloadingDataProcessedEvent.Add(this, [this](BattleWeapon& weapon) {
      if (!weapon.IsReloading()) OnAmmoChanged(weapon);  // not a reload: the player has picked up ammunition
    });
  }
  Fill();
}

BattleWeapon* HUDWeaponPanelV2::CurrentWeapon() const {
  const IFirstLookBattlePlayer* const player = _battleMngr ? _battleMngr->LocalPlayer() : nullptr;
  return player && player->WeaponController() ? player->WeaponController()->CurrentWeapon() : nullptr;
}

void HUDWeaponPanelV2::Fill() {
  if (!_battleMngr) return;
  UpdateCloseTarget();
  if (BattleWeapon* const weapon = CurrentWeapon()) return ShowWeapon(*weapon);
  // With no weapon in hand neither item is selected, and the last picture and numbers remain.
  _mainWpnView->SetSelection(false);
  if (_chooseKnifeBtn) _chooseKnifeBtn->SetSelection(false);
}

void HUDWeaponPanelV2::ResetView() {
  if (_reloadBtn) _reloadBtn->SetAnimationState(false);
  // No target means that the knife attack button is disabled and hidden, whatever weapon is in
  // hand.
  OnHaveAnyCloseTarget(nullptr);
}

void HUDWeaponPanelV2::UpdateButtonsWithPulseAnimationsValues() {
  if (_reloadBtn) _reloadBtn->UpdateTweenScaleFromToValues();
  if (const BattleWeapon* const weapon = CurrentWeapon()) UpdateButtons(*weapon);
}

void HUDWeaponPanelV2::OnFrame() {
  const BattleWeapon* const weapon = CurrentWeapon();
  // Only the bar follows the reload. The numbers change at its end, although the weapon has the server's new values
  // much earlier.
  if (weapon && weapon->IsReloading()) _mainWpnView->SetReloadProgress(weapon->GetReloadTime());
}

// --- Events

void HUDWeaponPanelV2::OnWeaponSwitchingHasBeenStarted(BattleWeapon& weapon, int) {
  UpdateCloseTarget();
  ShowWeapon(weapon);
  // Has to follow ShowWeapon, whose UpdateButtons enables the button again for a weapon that is
  // not reloading. The Fill at the end of the switch sets the state anew.
  if (_reloadBtn) _reloadBtn->SetButtonState(false);
}

void HUDWeaponPanelV2::OnAmmoChanged(BattleWeapon& weapon) {
  if (&weapon != CurrentWeapon()) return;  // the server's reply to a shot may arrive after a weapon switch
  UpdateButtons(weapon);
  // A knife has no ammunition to show, and the numbers on display may belong to the gun held
  // before it.
  if (!weapon.IsColdWeapon()) ShowAmmo(weapon);
}

// --- Display

void HUDWeaponPanelV2::ShowWeapon(BattleWeapon& inHand) {
  const bool isBlade = inHand.IsColdWeapon();
  // Killstreak weapons are left out, so that drawing the knife after one brings back the player's
  // regular gun.
  if (!isBlade && !inHand.IsKillstreakWeapon()) _prevMainWpn = &inHand;
  const IWeaponController& weapons = *_battleMngr->LocalPlayer()->WeaponController();
  // The player may have dropped the gun that he held last.
  const bool hasGun = _prevMainWpn && weapons.Item(_prevMainWpn->SlotIndex) == _prevMainWpn.Get();
  // With the knife in hand the panel shows the last gun if its slot still holds it, otherwise the
  // knife itself. A killstreak weapon is shown as itself.
  const BattleWeapon& shown = isBlade && hasGun ? *_prevMainWpn : inHand;
  ShowAmmo(shown);

  const BattleWeapon *const first = weapons.Item(0), *const second = weapons.Item(1);
  // When both guns are out of ammunition, the picture is that of slot 0, even though the numbers
  // set above belong to the weapon in `shown`.
  const bool areBothSpent = first && second && !first->HasAmmo() && !second->HasAmmo();
  _mainWpnView->SetWeaponTexture(areBothSpent && !shown.IsKillstreakWeapon() ? *first : shown);

  // The selection and the buttons follow the weapon really in hand, not the one displayed.
  _mainWpnView->SetSelection(!isBlade);
  if (_chooseKnifeBtn) _chooseKnifeBtn->SetSelection(isBlade);
  if (_zoomBtnObj)
    HUDPartVisibilityCtrlV2::SetWanted(
        *_zoomBtnObj, !isBlade && inHand.Type != WeaponType::GRENADE_LAUNCHER && inHand.IsZoomEnabled());
  UpdateButtons(inHand);
}

void HUDWeaponPanelV2::ShowAmmo(const BattleWeapon& weapon) {
  // The numbers are hidden for a blade, and from a reserve of
  // MAX_RESERVED_AMMO_TO_HIDE_AMMO_LABELS on. The values are still set below, so they are current
  // when the labels return.
  _mainWpnView->SetAmmoValuesState(!weapon.IsColdWeapon() &&
                                   weapon.AmmoReserve < MAX_RESERVED_AMMO_TO_HIDE_AMMO_LABELS);
  _mainWpnView->SetAmmoValues(weapon.LoadedAmmo, weapon.MaxLoadedAmmo, weapon.AmmoReserve);
}

void HUDWeaponPanelV2::UpdateButtons(const BattleWeapon& inHand) {
  const bool isBlade = inHand.IsColdWeapon();
  // Without the check of the maximum, a weapon with no magazine would count as full at 0 of 0.
  const bool isFull = inHand.MaxLoadedAmmo > 0 && inHand.LoadedAmmo >= inHand.MaxLoadedAmmo;
  // Inspection takes the place of reloading when there is nothing to reload: 30 of 30 rounds offer
  // inspection, 29 of 30 the reload button. If the panel has no inspect button, a full regular gun
  // keeps its reload button.
  const bool isInspection = _inspectButton && (isBlade || isFull) && !inHand.IsKillstreakWeapon();
  if (_inspectButton) {
    HUDPartVisibilityCtrlV2::SetWanted(*_inspectButton, isInspection);
    auto* const figures = _inspectButton->GetComponent<HUDReloadBtnV2>();
    if (isInspection && figures) figures->SetAmmoValues(inHand.LoadedAmmo, inHand.MaxLoadedAmmo, inHand.AmmoReserve);
  }
  if (!_reloadBtn) return;
  // During a reload the button is disabled but can remain visible.
  _reloadBtn->SetButtonState(!inHand.IsReloading());
  // Killstreak weapons often have no reserve ammunition, and then need no reload button.
  const bool canReload = !inHand.IsKillstreakWeapon() || (!isFull && inHand.AmmoReserve > 0);
  _reloadBtn->SetButtonGOState(!isBlade && !isInspection && canReload);
  // Blades and grenades leave the pulse as it was.
  if (isBlade || inHand.Type == WeaponType::GRENADE) return;
  _reloadBtn->SetAnimationState(
      HUDReloadBtnV2::IsLowOnAmmo(inHand.LoadedAmmo, inHand.MaxLoadedAmmo, inHand.AmmoReserve));
}

// --- The knife

void HUDWeaponPanelV2::UpdateCloseTarget(const Combatant* gone) {
  // `gone` is left out even if the battle still lists it, so the caller can report a unit before
  // it is removed. Null units are rejected too, which covers players for whom the cast below
  // fails.
  const auto isClose = [gone](const BaseThirdLookCombatUnit* unit) {
    return unit && static_cast<const Combatant*>(unit) != gone && !unit->IsDead() && unit->VisibilityInfo.IsClose;
  };
  for (const Ref<IBattlePlayer>& player : _battleMngr->BattlePlayers()) {
    const auto* const unit = dynamic_cast<const BaseThirdLookCombatUnit*>(player.Get());
    // The first match is enough, as the button only needs to know that somebody is close. It need
    // not be the nearest.
    if (isClose(unit)) return OnHaveAnyCloseTarget(unit);
  }
  for (const BattleUnitViewBase* const unit : _battleMngr->DamageableUnitViews()) {
    // Of the other damageable units only dogs count as knife targets.
    if (unit->UnitType == BattleUnitType::Dog && isClose(unit)) return OnHaveAnyCloseTarget(unit);
  }
  OnHaveAnyCloseTarget(nullptr);
}

void HUDWeaponPanelV2::OnHaveAnyCloseTarget(const BaseThirdLookCombatUnit* closeTarget) {
  const BattleWeapon* const weapon = CurrentWeapon();
  // Without a weapon there is no free hand either, so the button is hidden. A knife in hand, a
  // rocket launcher and a hand gun with shield also rule out the quick strike.
  const bool hasFreeHand = weapon && !weapon->IsColdWeapon() && weapon->Type != WeaponType::ROCKET_LAUNCHER &&
                           weapon->Type != WeaponType::HAND_GUN_SHIELD;
  const bool canStrike = hasFreeHand && closeTarget && !closeTarget->IsDead() && closeTarget->VisibilityInfo.IsClose;
  _knifeAttackBtn->SetButtonCompState(canStrike);
  _knifeAttackBtn->SetButtonGOState(canStrike);
}
