/*
 * Chooses one of four crosshair views for the current weapon and animates the size of the
 * crosshair. Init connects the widget to the shot controller, whose events switch the view and add
 * kicks. OnLateFrame then reads the aim, moves the two sizes towards their targets and applies
 * them to the rectangles. Marks of hits and kills go to the current view, so they have no effect
 * before the first SetType.
 */
#include "game/ui/battle/widgets/aim/HUDCrossHairsV2.h"

#include "engine/base/Time.h"
#include "engine/render/Renderer.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Image.h"
#include "engine/ui/Signs.h"
#include "engine/ui/Text.h"
#include "engine/ui/UiRect.h"
#include "game/battle/contracts/IShotController.h"
#include "game/battle/contracts/IWeaponController.h"
#include "game/battle/weapons/BattleWeapon.h"
#include "game/core/config/Configuration.h"
#include "game/core/services/BadWordFilter.h"
#include "game/core/types/HitZones.h"
#include "game/core/types/WeaponType.h"
#include "game/ui/battle/widgets/aim/CrosshairViews.h"
#include "game/uikit/motion/Tweens.h"

using namespace engine;

ENGINE_DESCRIBE(HUDCrossHairsV2::CrosshairRectData) {
  is.Fields<&HUDCrossHairsV2::CrosshairRectData::Rect, &HUDCrossHairsV2::CrosshairRectData::ReturnLerpSpeed,
            &HUDCrossHairsV2::CrosshairRectData::TargetSizeMulFactor>();
}
ENGINE_DESCRIBE(HUDCrossHairsV2::CrosshairShotKickRectData) {
  is.Fields<&HUDCrossHairsV2::CrosshairShotKickRectData::Rect,
            &HUDCrossHairsV2::CrosshairShotKickRectData::ReturnLerpSpeed,
            &HUDCrossHairsV2::CrosshairShotKickRectData::KickStepLength>();
}
ENGINE_DESCRIBE(HUDCrossHairsV2) {
  is.Base<BaseHUDObjectV2>();
  is.Fields<&HUDCrossHairsV2::_machineGunView, &HUDCrossHairsV2::_pointView, &HUDCrossHairsV2::_rocketLauncherView,
            &HUDCrossHairsV2::_grenadeLauncerCrosshair, &HUDCrossHairsV2::_zoomObj, &HUDCrossHairsV2::_scopeRim,
            &HUDCrossHairsV2::_mgZoomObj, &HUDCrossHairsV2::_cancelZoomBtn, &HUDCrossHairsV2::_rectData,
            &HUDCrossHairsV2::_shotKickRectData, &HUDCrossHairsV2::_nameOfKilled, &HUDCrossHairsV2::_nameTweener>();
}

void HUDCrossHairsV2::Init(IShotController* shotCtrl, IWeaponController* wpnCtrl) {
  _shotCtrl = shotCtrl;
  _wpnCtrl = wpnCtrl;
  // Without a shot controller there are no events, and FollowAim does nothing. The caller then has
  // to choose the view with SetType.
  if (!shotCtrl) return;
  PrepareScope();
  shotCtrl->OnSwitchWeaponStart.Add(this, &HUDCrossHairsV2::SetType);
  shotCtrl->OnShotKick.Add(this, &HUDCrossHairsV2::AddShotKickStep);
}

void HUDCrossHairsV2::ForceResetAllCrosshairs() {
  // The tween of the victim's name belongs to this widget and not to a view, so the loop below
  // doesn't cover it.
  _nameTweener->JumpTo(1);
  for (const auto& view : {_machineGunView, _pointView, _rocketLauncherView, _grenadeLauncerCrosshair}) {
    view->ForceHideHitIndicators();
    view->ForceHideKillIndicators();
    view->ForceHideHitHeadIndicators();
    view->SetCantShootByDistanceIndicatorActiveState(false);
  }
}

// --- The crosshair

CrosshairViewBaseV2& HUDCrossHairsV2::GetViewByWeaponType(WeaponType weaponType) const {
  using enum WeaponType;
  // Weapon types that aren't named here get the machine gun's view, which includes types added
  // later.
  if (WeaponTypeHelper::IsCloseCombatWeapon(weaponType)) return *_pointView;
  if (weaponType == FLAMER || weaponType == ROCKET_LAUNCHER || weaponType == SNOW_GUN) return *_rocketLauncherView;
  return weaponType == GRENADE_LAUNCHER ? *_grenadeLauncerCrosshair : *_machineGunView;
}

void HUDCrossHairsV2::SetType(WeaponType weaponType) {
  CrosshairViewBaseV2& view = GetViewByWeaponType(weaponType);
  // FollowAim calls this in each frame, so without this check the marks would be hidden as soon as
  // they appear. Types that share a view, such as FLAMER and ROCKET_LAUNCHER, also keep their
  // marks in a switch.
  if (&view == _curView.Get()) return;
  // Hides the old view, so it must come before `_curView` changes.
  SetTotalState(false);
  _curView = &view;
  view.SetTotalState(true);
  // SetContainerState only reaches the current view, so a new one has to catch up with the
  // remembered state.
  view.SetContainerState(_isContainerShown);
  // The view may still have marks from the last time it was in use.
  view.ForceHideHitIndicators();
  view.ForceHideHitHeadIndicators();
  view.ForceHideKillIndicators();
}

void HUDCrossHairsV2::SetRectSize(float size) {
  // With the default factor of 2, a distance from the centre becomes a full width: 30.4 gives
  // 60.8, which is cut to 60.
  _crossHairTargetSize = static_cast<int>(size * _rectData.TargetSizeMulFactor);
}

void HUDCrossHairsV2::AddShotKickStep() {
  // Kicks add up if shots follow each other faster than the size returns. Three quick shots add
  // almost 30 units with the default step.
  _kickSize += _shotKickRectData.KickStepLength;
  ApplySizes();
}

void HUDCrossHairsV2::SetHasShootTarget(bool hasTarget) {
  // With the setting on, FollowAim sets the colour in each frame, which also ends a transition
  // started by TweenColorTo.
  if (_curView && Configuration::HasTargetRedCrosshair) _curView->SetColor(hasTarget ? Color{1, 0, 0, 1} : Color{});
}

void HUDCrossHairsV2::SetContainerState(bool active) {
  // Remembered even without a view, for the next SetType.
  _isContainerShown = active;
  if (_curView) _curView->SetContainerState(active);
}

void HUDCrossHairsV2::SetTotalState(bool active) {
  if (_curView) _curView->SetTotalState(active);
}

void HUDCrossHairsV2::OnLateFrame() {
  // Comes first, so that the sizes below approach the target of this frame.
  FollowAim();
  // At a speed of 6 and a frame of 0.02 s, the size covers 12% of the distance. Clamp01 prevents
  // an overshoot in long frames: 0.2 s would give 1.2.
  _spreadSize =
      Lerp(_spreadSize, static_cast<float>(_crossHairTargetSize), Clamp01(Time::Delta() * _rectData.ReturnLerpSpeed));
  // The kick returns to the spread size just calculated, not to 0, so both rectangles have nearly
  // the same size at rest.
  _kickSize = Lerp(_kickSize, _spreadSize, Clamp01(Time::Delta() * _shotKickRectData.ReturnLerpSpeed));
  ApplySizes();
}

void HUDCrossHairsV2::FollowAim() {
  if (!_shotCtrl) return;
  const CrosshairState aim = _shotCtrl->Crosshair();
  SetRectSize(aim.RectSize);
  SetHasShootTarget(aim.HasShootTarget);
  ShowCancelZoomButton(aim.ShowCancelZoomButton);

  const BattleWeapon* const weapon = _wpnCtrl ? _wpnCtrl->CurrentWeapon() : nullptr;
  if (weapon) SetType(weapon->Type);  // the server may change the weapon without an event
  // Follows SetType, so that the indicator is set on the view of the new weapon. Without a weapon
  // it is turned off, while the last view stays.
  if (_curView) _curView->SetCantShootByDistanceIndicatorActiveState(weapon && weapon->HasInvalidTarget());
}

void HUDCrossHairsV2::ApplySizes() {
  // Rounds only the displayed size. The 0.01 lets a shrinking size settle: 60.005 gives 60, where
  // a plain ceil would give 61.
  const auto square = [](float size) { return Vec2{1, 1} * std::ceil(size - 0.01f); };
  _rectData.Rect->SetSizeDelta(square(_spreadSize));
  _shotKickRectData.Rect->SetSizeDelta(square(_kickSize));
}

// --- Zoom

// Renders the image of the scope's rim in advance. It is as high as the screen, so rendering it when the player first
// aims would delay that frame.
void HUDCrossHairsV2::PrepareScope() const {
  const Canvas* const canvas = _scopeRim->Rectangle().RootCanvas();
  const auto* const rim = dynamic_cast<const Sign*>(_scopeRim->GetSprite());
  if (rim && canvas && Renderer::IsOpen()) {
    // Converts canvas units to pixels: a height of 720 at a scale of 1.5 needs a picture of 1080
    // pixels.
    rim->PrepareLargePicture(_scopeRim->Rectangle().Size() * canvas->ScaleFactor());
  }
}

void HUDCrossHairsV2::SetZoomOverlayState(bool state, WeaponType weaponType) {
  // At most one overlay is active, and both are off if `state` is false.
  _mgZoomObj->SetActive(state && weaponType == WeaponType::MACHINE_GUN);
  _zoomObj->SetActive(state && weaponType != WeaponType::MACHINE_GUN);
}

void HUDCrossHairsV2::ShowCancelZoomButton(bool state) {
  // With a shot controller, FollowAim calls this in each frame and replaces a value set elsewhere.
  if (_cancelZoomBtn) _cancelZoomBtn->SetActive(state);
}

// --- Marks of hits and kills

void HUDCrossHairsV2::ShowHitIndicators(PlayerHitZone hitZone) {
  if (!_curView) return;
  hitZone == PlayerHitZone::HEAD ? _curView->ShowHitHeadIndicators() : _curView->ShowHitIndicators();
}

void HUDCrossHairsV2::ShowKillIndicators(const std::string& victimName) {
  if (!_curView) return;
  _curView->ShowKillIndicators();
  _nameOfKilled->SetText(BadWordFilter::Check(victimName, true));
  // Starts the name's animation again, also if the name of an earlier victim is still on screen.
  Replay(*_nameTweener);
}
