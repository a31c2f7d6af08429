/*
 * Updates the look of the touch buttons: pulses, ammunition, icons, visibility and progress. Most
 * methods are setters that the rest of the HUD calls when the state of an action changes. The
 * sprint button is different: it checks the touches itself in each frame and sends its value to
 * the simulated control. Several buttons have optional parts, and their setters skip those that
 * are null.
 */
#include "game/ui/battle/widgets/controls/HUDButtons.h"

#include "engine/base/Format.h"
#include "engine/text/Localisation.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "game/input/hud/EnhancedTouchController.h"
#include "game/input/hud/OnScreenButton_Custom.h"
#include "game/ui/battle/widgets/HUDPartsVisibility.h"
#include "game/uikit/SpriteAtlasCache.h"
#include "game/uikit/motion/Tweens.h"

using namespace engine;

ENGINE_DESCRIBE(HUDBtnWithPulseAnimationV2) {
  is.Base<BaseHUDObjectV2>();
  is.Fields<&HUDBtnWithPulseAnimationV2::_tweenAlpha, &HUDBtnWithPulseAnimationV2::_tweenScale>();
}
ENGINE_DESCRIBE(HUDReloadBtnV2) {
  is.Base<HUDBtnWithPulseAnimationV2>();
  is.Fields<&HUDReloadBtnV2::_button, &HUDReloadBtnV2::_ammoLoadedLabel, &HUDReloadBtnV2::_ammoReserveLabel,
            &HUDReloadBtnV2::_ammoIndicator>();
}
ENGINE_DESCRIBE(HUDCrouchBtnV2) {
  is.Fields<&HUDCrouchBtnV2::_btnObj, &HUDCrouchBtnV2::_activeSprite, &HUDCrouchBtnV2::_inactiveSprite>();
}
ENGINE_DESCRIBE(HUDSprintButton) {
  is.Base<OnScreenControl>();
}
ENGINE_DESCRIBE(HUDPromptBtn) {
  is.Base<BaseHUDObjectV2>();
  is.Fields<&HUDPromptBtn::_btnObj, &HUDPromptBtn::_button>();
}
ENGINE_DESCRIBE(HUDKnifeBtnV2) {
  is.Base<HUDPromptBtn>();
}
ENGINE_DESCRIBE(HUDPlaceKillStreakBtnV2) {
  is.Base<HUDPromptBtn>();
  is.Fields<&HUDPlaceKillStreakBtnV2::_icon>();
}
ENGINE_DESCRIBE(HUDPickUpPanelV2) {
  is.Base<BaseHUDObjectV2>();
  is.Fields<&HUDPickUpPanelV2::_buttonIconSprite, &HUDPickUpPanelV2::_weaponNameLabel>();
}
ENGINE_DESCRIBE(HUDPlantingDifusingButtonV2) {
  is.Base<BaseHUDObjectV2>();
  is.Fields<&HUDPlantingDifusingButtonV2::_mainGO, &HUDPlantingDifusingButtonV2::_bombIconGO,
            &HUDPlantingDifusingButtonV2::_difuseKitIconGO>();
}
ENGINE_DESCRIBE(HUDPlantingDifusingProgressMarkerV2) {
  is.Base<HUDPlantingDifusingButtonV2>();
  is.Fields<&HUDPlantingDifusingProgressMarkerV2::_progressBar>();
}

// --- The pulse

bool HUDBtnWithPulseAnimationV2::IsPulsing() const {
  // Both tweens have to exist and run. A button that lacks one never counts as pulsing.
  return _tweenAlpha && _tweenAlpha->IsEnabled() && _tweenScale && _tweenScale->IsEnabled();
}

void HUDBtnWithPulseAnimationV2::SetAnimationState(bool active) {
  // Allows repeated calls with the same value. Otherwise each call with `true` would restart the
  // pulse, and it would hardly move.
  if (active == IsPulsing() || !_tweenAlpha || !_tweenScale) return;
  for (Tween* const tween : std::initializer_list<Tween*>{_tweenAlpha.Get(), _tweenScale.Get()}) {
    tween->SetEnabled(active);
    if (active) Replay(*tween);
  }
}

void HUDBtnWithPulseAnimationV2::UpdateTweenScaleFromToValues() {
  // Does nothing during a pulse. The button's scale is larger then, so each call would make the button grow.
  if (!_tweenScale || IsPulsing()) return;
  _tweenScale->SetFrom(_tweenScale->Owner().LocalScale());
  // The pulse grows the button by 5%, relative to the scale it has now: 0.8 becomes 0.84.
  _tweenScale->SetTo(_tweenScale->Owner().LocalScale() * 1.05f);
}

// --- Reloading

bool HUDReloadBtnV2::IsLowOnAmmo(int loaded, int max, int reserve) {
  // The cast avoids an integer division, which would give 0 for each magazine that isn't full. Of
  // 30 rounds, 9 give 0.3 and count as low, while 10 give 0.333 and don't. The check of `max`
  // comes first to prevent a division by zero.
  return max > 0 && reserve > 0 && static_cast<float>(loaded) / max <= 0.33f;
}

void HUDReloadBtnV2::SetButtonState(bool enabled) {
  _button->SetEnabled(enabled);
}

void HUDReloadBtnV2::SetAmmoValues(int loaded, int max, int reserve) {
  if (_ammoLoadedLabel) _ammoLoadedLabel->SetText(ToText(loaded));
  // The slash only separates the two numbers, so it is left out if the reserve stands alone: "/90"
  // or "90".
  if (_ammoReserveLabel) _ammoReserveLabel->SetText(_ammoLoadedLabel ? Format("/{0}", reserve) : ToText(reserve));
  if (!_ammoIndicator) return;
  _ammoIndicator->SetColor(IsLowOnAmmo(loaded, max, reserve) ? Color{1, 0, 0, 1} : Color{});
  // A weapon without a magazine size shows an empty indicator.
  _ammoIndicator->SetFillAmount(max > 0 ? static_cast<float>(loaded) / max : 0);
}

void HUDReloadBtnV2::ResetView() {
  // Resets only the button component and the pulse. Visibility and ammunition keep their last
  // values.
  SetButtonState(true);
  SetAnimationState(false);
}

// --- Crouching and sprinting

void HUDCrouchBtnV2::UpdateBtnStateSprite(bool crouch) {
  // Exactly one of the two images is enabled at any time.
  _activeSprite->SetEnabled(crouch);
  _inactiveSprite->SetEnabled(!crouch);
}

void HUDSprintButton::OnFrame() {
  const auto isOnButton = [&](const Touch& touch) {
    // The array can still contain touches that have just ended or were cancelled, and these must
    // not hold the button.
    return touch.phase != TouchPhase::Ended && touch.phase != TouchPhase::Canceled &&
           UiRect::Of(Owner()).ContainsScreenPoint(touch.position);
  };
  // Looks at where each finger is now, not where it went down. This is how a finger that slides
  // over from the stick counts.
  const bool isHeld = std::ranges::any_of(EnhancedTouchController::Instance().ActiveTouchesArray(), isOnButton);
  // Sends a value only when the state changes: 1 for the first finger on the button, 0 when the
  // last one leaves.
  if (std::exchange(_isHeld, isHeld) != isHeld) SendValueToControl(isHeld ? 1.0f : 0.0f);
}

void HUDSprintButton::OnDisable() {
  OnScreenControl::OnDisable();
  // If a finger is still on the button when it is enabled again, OnFrame sees a change and sends 1
  // again.
  _isHeld = false;
}

// --- Buttons that are only visible while their action is possible

void HUDPromptBtn::SetButtonGOState(bool active) {
  // Passes the wish to HUDPartVisibilityCtrlV2 and doesn't activate the object directly.
  if (_btnObj) HUDPartVisibilityCtrlV2::SetWanted(*_btnObj, active);
}

void HUDPromptBtn::SetButtonCompState(bool active) {
  // Changes only whether the button component is enabled, independently of the visibility above.
  if (_button) _button->SetEnabled(active);
}

void HUDPlaceKillStreakBtnV2::SetSign(std::string_view killstreaksSign) {
  _icon->SetSprite(SpriteAtlasCache::Sign(killstreaksSign));
}

void HUDPickUpPanelV2::Activate(Sprite* sprite, std::string_view weaponNameLocTerm, bool isAmmo) {
  Owner().SetActive(true);
  _buttonIconSprite->SetSprite(sprite);
  _weaponNameLabel->SetTerm(isAmmo ? "HUD/txtTakeAmmo" : weaponNameLocTerm);
  // The text for ammunition contains the weapon's name as a parameter. The name is inserted as
  // finished text, so it has to be translated first.
  if (isAmmo) _weaponNameLabel->SetParameter("WEAPON", Localisation::Translate(weaponNameLocTerm));
  // Removes a tint that SetSpriteColor gave to the previous offer.
  SetSpriteColor({});
}

void HUDPickUpPanelV2::SetSpriteColor(const Color& color) {
  _buttonIconSprite->SetColor(color);
}

void HUDPlantingDifusingButtonV2::Show(bool planting) {
  // Hide turns off only this object, so Show has to turn it on again before the icons can be seen.
  _mainGO->SetActive(true);
  _bombIconGO->SetActive(planting);
  _difuseKitIconGO->SetActive(!planting);
}

void HUDPlantingDifusingProgressMarkerV2::Show(bool planting, float progress) {
  // This Show hides the one of the base class, so the call needs the class name. The base method
  // isn't virtual: called through a base reference, it leaves the bar unchanged.
  HUDPlantingDifusingButtonV2::Show(planting);
  UpdateProgress(progress);
}

void HUDPlantingDifusingProgressMarkerV2::UpdateProgress(float progress) {
  // `progress` is a fraction, passed on without clamping.
  _progressBar->SetFillAmount(progress);
}
