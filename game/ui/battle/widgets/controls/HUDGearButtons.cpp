/*
 * Draws the HUD buttons for grenades and the booster. The shared base turns ammunition, cooldown
 * and usefulness into one view state, a ring and a count, and the two subclasses feed it. A
 * grenade button is given its data from outside through Fill and UpdateCooldown, while the booster
 * button keeps a reference to its booster and reads it again in OnPhysicsStep. ResetView hides a
 * button, and the next Fill with an item shows it again.
 */
#include "game/ui/battle/widgets/controls/HUDGearButtons.h"

#include "engine/base/Format.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "game/battle/contracts/IBattlePlayer.h"
#include "game/battle/hands/boosters/BattleBooster.h"
#include "game/battle/hands/boosters/BoosterController.h"
#include "game/input/hud/OnScreenButton_Custom.h"
#include "game/ui/battle/widgets/controls/HUDButtons.h"
#include "game/uikit/SpriteAtlasCache.h"
#include "game/uikit/UIUtils.h"

using namespace engine;

using GearSlot = HUDButtonWithRadialProgressBarV2;

ENGINE_DESCRIBE(HUDButtonWithRadialProgressBarV2) {
  is.Base<BaseHUDObjectV2>();
  is.Fields<&HUDButtonWithRadialProgressBarV2::_viewStates, &HUDButtonWithRadialProgressBarV2::_btnObj,
            &HUDButtonWithRadialProgressBarV2::_icon, &HUDButtonWithRadialProgressBarV2::_cooldownSprite,
            &HUDButtonWithRadialProgressBarV2::_countLabel, &HUDButtonWithRadialProgressBarV2::_button,
            &HUDButtonWithRadialProgressBarV2::_activeCountColor,
            &HUDButtonWithRadialProgressBarV2::_inactiveCountColor,
            &HUDButtonWithRadialProgressBarV2::_inactiveIconAlpha>();
}
ENGINE_DESCRIBE(HUDGrenadeBtnV2) {
  is.Base<GearSlot>();
  is.Fields<&HUDGrenadeBtnV2::_slot, &HUDGrenadeBtnV2::_launchState, &HUDGrenadeBtnV2::_blowState>();
}
ENGINE_DESCRIBE(HUDBoosterBtnV2) {
  is.Base<GearSlot>();
  is.Fields<&HUDBoosterBtnV2::_pulseAnimCtrl>();
}

// --- HUDButtonWithRadialProgressBarV2

float GearSlot::CooldownProgress() const {
  return _cooldownSprite->FillAmount();
}

void GearSlot::UpdateViewState(int loadedAmmo, float cooldownProgress, bool isUseful) {
  // The ring shows the part of the cooldown still to come: a progress of 0.25 fills 0.75 of it.
  // Without a loaded item it is full, and a progress above 1 counts as finished.
  _cooldownSprite->SetFillAmount(loadedAmmo < 1 ? 1 : std::max(1 - cooldownProgress, 0.0f));
  // The order matters: an empty or useless item is Inactive even while its cooldown runs.
  SetViewState(loadedAmmo < 1 || !isUseful ? ViewState::Inactive
               : cooldownProgress < 1      ? ViewState::Cooldown
                                           : ViewState::Active);
}

void GearSlot::SetViewState(ViewState vs) {
  if (std::exchange(_currentViewState, vs) == vs) return;
  for (int i = 0; i < std::ssize(_viewStates); ++i) _viewStates[i]->SetActive(i == static_cast<int>(vs));
  _icon->SetAlpha(vs == ViewState::Active ? 1 : _inactiveIconAlpha);
}

void GearSlot::SetCount(int count) {
  _countLabel->SetColor(count >= 1 ? _activeCountColor : _inactiveCountColor);
  // Counts from 100 on mean an unlimited supply.
  _countLabel->SetText(count < 100 ? ToText(count) : "");
}

void GearSlot::SetButtonCompState(bool active) {
  if (_button) _button->SetEnabled(active);
}

void GearSlot::ResetView() {
  SetButtonGOState(false);
  SetButtonCompState(false);
  // Set directly, so the state objects stay as they are. As None differs from all states that
  // UpdateViewState picks, the next update passes the early return in SetViewState and redraws the
  // objects and the icon.
  _currentViewState = ViewState::None;
  SetCount(0);
  _cooldownSprite->SetFillAmount(0);
}

// --- Grenades

void HUDGrenadeBtnV2::Fill(const Carried* grenade) {
  SetButtonGOState(grenade != nullptr);
  if (!grenade) return;
  _icon->SetSprite(SpriteAtlasCache::Sign("Btn_" + UIUtils::GetGrenadeSystemNameForUI(grenade->SystemName)));
  UpdateCooldown(*grenade);
  SetCount(grenade->LoadedGrenadesCount);
  // A remote explosive keeps its button enabled at a count of 0, because the same button detonates
  // the charges already placed.
  SetButtonCompState(grenade->LoadedGrenadesCount >= 1 || grenade->Type == GrenadeType::RemoteExplosive);
}

void HUDGrenadeBtnV2::UpdateCooldown(const Carried& grenade) {
  UpdateViewState(grenade.LoadedGrenadesCount, grenade.CooldownProgress);
}

void HUDGrenadeBtnV2::UpdateRemoteExplosiveBlowState(bool hasReadyToBlow) {
  if (!_launchState || !_blowState) return;
  _launchState->SetActive(!hasReadyToBlow);
  _blowState->SetActive(hasReadyToBlow);
}

void HUDGrenadeBtnV2::ResetView() {
  GearSlot::ResetView();
  UpdateRemoteExplosiveBlowState(false);
}

// --- The booster

void HUDBoosterBtnV2::Init(IBattlePlayer& localPlayer) {
  _localPlayer = &localPlayer;
}

void HUDBoosterBtnV2::Fill() {
  const BoosterController* const boosters = _localPlayer ? _localPlayer->BoosterController() : nullptr;
  _bb = boosters ? boosters->CurrentBooster() : nullptr;
  _bb ? OnPhysicsStep() : ResetView();
}

void HUDBoosterBtnV2::Fill(int loadedAmmo, float cooldownProgress, bool isLowHP) {
  SetButtonGOState(true);
  UpdateViewState(loadedAmmo, cooldownProgress, isLowHP);
  SetButtonCompState(loadedAmmo >= 1 && isLowHP);
  // _loadedAmmo must be stored before SetAnimationState, which reads it. The label is only
  // rewritten on a change; ResetView sets both the label and the field to 0, so they agree when a
  // first fill with 0 returns here.
  if (std::exchange(_loadedAmmo, loadedAmmo) == loadedAmmo) return;
  SetCount(loadedAmmo);
  if (loadedAmmo < 1) SetAnimationState(false);
}

void HUDBoosterBtnV2::OnPhysicsStep() {
  if (_bb && _localPlayer) Fill(_bb->LoadedAmmo, _bb->CurrentProgress, _bb->CanShowBooster(*_localPlayer));
}

void HUDBoosterBtnV2::SetAnimationState(bool active) {
  _pulseAnimCtrl->SetAnimationState(active && _loadedAmmo > 0);
}

void HUDBoosterBtnV2::UpdateTweenScaleFromToValues() {
  _pulseAnimCtrl->UpdateTweenScaleFromToValues();
}

void HUDBoosterBtnV2::ResetView() {
  GearSlot::ResetView();
  // Without a booster OnPhysicsStep does nothing. Otherwise its next call would show the button
  // again.
  _bb = nullptr;
  _loadedAmmo = 0;
  SetAnimationState(false);
}
