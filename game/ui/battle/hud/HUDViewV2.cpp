#include "game/ui/battle/hud/HUDViewV2.h"

#include "engine/base/Log.h"
#include "engine/input/Devices.h"
#include "engine/render/Renderer.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Image.h"
#include "game/battle/contracts/IBattle.h"
#include "game/battle/contracts/IFirstLookBattlePlayer.h"
#include "game/battle/contracts/IGameMode.h"
#include "game/battle/contracts/IShotController.h"
#include "game/battle/contracts/IWeaponController.h"
#include "game/battle/weapons/BattleWeapon.h"
#include "game/core/config/Configuration.h"
#include "game/core/config/OptionsManager.h"
#include "game/ui/battle/panels/scores/BaseHUDScoresV2.h"
#include "game/ui/battle/widgets/HUDPartsVisibility.h"
#include "game/ui/battle/widgets/IHUDManager.h"
#include "game/ui/battle/widgets/aim/HUDCrossHairsV2.h"
#include "game/ui/battle/widgets/aim/HUDHitsPointersV2.h"
#include "game/ui/battle/widgets/controls/HUDButtons.h"
#include "game/ui/battle/widgets/controls/HUDGearButtons.h"
#include "game/ui/battle/widgets/controls/HUDKillStreakActivationPanelV2.h"
#include "game/ui/battle/widgets/controls/HUDLookJoystick.h"
#include "game/ui/battle/widgets/controls/HUDMoveJoystick.h"
#include "game/ui/battle/widgets/controls/HUDWeaponPanelV2.h"
#include "game/ui/battle/widgets/controls/TouchDoubleTapController.h"
#include "game/ui/battle/widgets/layout/HUDLayoutV2.h"
#include "game/ui/battle/widgets/notices/HUDKillRewardV2.h"
#include "game/ui/battle/widgets/notices/HUDToastMessagePanelV2.h"
#include "game/ui/battle/widgets/overlays/HUDOverlays.h"
#include "game/ui/battle/world/HUDPointedUserNickname.h"
#include "game/ui/battle/world/pointers/HUDPointerControllers.h"
#include "game/uikit/PopupInfoV2.h"

using namespace engine;

ENGINE_DESCRIBE(HUDCentralRadialProgressBarPanelV2) {
  is.Base<BaseHUDObjectV2>();
  is.Fields<&HUDCentralRadialProgressBarPanelV2::_spriteSource>();
}
ENGINE_DESCRIBE(HUDViewV2) {
  is.Base<BaseHUDObjectV2>();
  is.Fields<&HUDViewV2::_crossHairs, &HUDViewV2::_hitsPointers, &HUDViewV2::_pointedNickname,
            &HUDViewV2::_grenadePointerCtrl, &HUDViewV2::_airplaneEnemyPointerCtrl,
            &HUDViewV2::_centerRadialProgressBar, &HUDViewV2::_weaponPanel, &HUDViewV2::_explosiveGrenadeView,
            &HUDViewV2::_tacticalGrenadeView, &HUDViewV2::_healView, &HUDViewV2::_killStreakActivationPanel,
            &HUDViewV2::_placeKillStreakBtn, &HUDViewV2::_pickWpnPanel, &HUDViewV2::_plantingDifusingBtn,
            &HUDViewV2::_plantingDifusingProgressBar, &HUDViewV2::_killReward, &HUDViewV2::_toastMsgPanelView,
            &HUDViewV2::_bloodOverlay, &HUDViewV2::_mgPlaneOverlay, &HUDViewV2::_juggernautOverlay,
            &HUDViewV2::_energyOverlay, &HUDViewV2::_dropBombBtn, &HUDViewV2::_movementJoystick,
            &HUDViewV2::_lookJoystick, &HUDViewV2::_touchDoubleTapController, &HUDViewV2::_crouchBtnView,
            &HUDViewV2::_fireBtnObj, &HUDViewV2::_fireBtnObj_2, &HUDViewV2::_autoZoomIndicatorObj,
            &HUDViewV2::_jumpBtnGO, &HUDViewV2::_killstreakCustomShootingBtn>();
  is.Methods<&HUDViewV2::OnScoreButtonClick, &HUDViewV2::OnChatBtnClicked>();
}

namespace {

BattleWeapon* WeaponInHand(const IBattlePlayer& player) {
  return player.WeaponController() ? player.WeaponController()->CurrentWeapon() : nullptr;
}

}  // namespace

void HUDCentralRadialProgressBarPanelV2::SetProgress(float progress) {
  _spriteSource->SetFillAmount(progress);
}

HUDViewV2::HUDViewV2() = default;
HUDViewV2::~HUDViewV2() = default;

// --- Life cycle

void HUDViewV2::Init(IBattle& battle, BaseHUDScoresV2* scores) {
  _battleMngr = &battle;
  IFirstLookBattlePlayer& player = *battle.LocalPlayer();
  _hudLayout = std::make_unique<HUDLayoutV2>(Owner());
  UpdateLayout();
  Renderer::OnResized.Add(this, [this](int, int) { UpdateLayout(); });
  _weaponPanel->Init(battle);
  _crouchBtnView->SetButtonState(Configuration::IsCrouchingAllowed);
  UpdateJumpButtonState();
  _crossHairs->Init(player.ShotController(), player.WeaponController());
  _toastMsgPanelView->Init(battle.GameMode());
  _healView->Init(player);
  if (!scores) return;
  scores->Init(battle);
  scores->SetOnClickHandler({this, &HUDViewV2::OnScoreButtonClick});
}

void HUDViewV2::OnShown() {
  HideTemporaryParts();
  _weaponPanel->Fill();
  _healView->Fill();
  UpdateFireBtnState();
  UpdateJumpButtonState();
}

void HUDViewV2::ResetView() {
  _composedPopupCtrl.Dispose();
  HideTemporaryParts();
  _killstreakCustomShootingBtn->SetActive(false);
  _killStreakActivationPanel->ResetView();
  _explosiveGrenadeView->ResetView();
  _tacticalGrenadeView->ResetView();
  _healView->ResetView();
  _weaponPanel->ResetView();
  HidePlantingDifusingBtn();
  HidePlantingDifusingProgressBar();
  SetDropBombBtnVisibility(false);
  SetJuggernautOverlayVisibility(false);
  SetEnergyOverlayVisibility(false);
  _mgPlaneOverlay->Hide();
  _grenadePointerCtrl->ResetView();
  _crouchBtnView->UpdateBtnStateSprite(false);
  // Ends the zoom, because the player may have died while he was aiming.
  _crossHairs->SetZoomOverlayState(false, WeaponType::NONE);
  _crossHairs->SetContainerState(true);
}

// Hides everything temporary, so that nothing of it is left after the next spawn.
void HUDViewV2::HideTemporaryParts() {
  _bloodOverlay->Hide();
  _crossHairs->ForceResetAllCrosshairs();
  _hitsPointers->HideAll();
  _pointedNickname->HideHard();
  _centerRadialProgressBar->SetProgress(0);
  _pickWpnPanel->Deactivate();
  _placeKillStreakBtn->ResetView();
}

void HUDViewV2::OnPhysicsStep() {
  const IFirstLookBattlePlayer* const player = _battleMngr ? _battleMngr->LocalPlayer() : nullptr;
  if (!player) return;
  const BattleWeapon* const weapon = player->IsDead() ? nullptr : WeaponInHand(*player);
  _centerRadialProgressBar->SetProgress(weapon ? weapon->GetTargetTime() : 0);
  _autoZoomIndicatorObj->SetActive(weapon && player->ShotController()->Crosshair().ShowBoltFireButton);
}

// --- The layout

void HUDViewV2::OnEnable() {
  if (std::exchange(_updateLayoutWhenEnabled, false)) UpdateLayout();
}

void HUDViewV2::UpdateLayout() {
  _updateLayoutWhenEnabled = !Owner().IsActive();
  if (_updateLayoutWhenEnabled) return;
  if (!_hudLayout) return Log::Error("ERROR! [HUDView.UpdateLayout] _hudLayout is null!");
  _hudLayout->RestoreOrDefault(OptionsManager::ControlLayoutIndex());
  _hudLayout->DisableDragAbility();
  _healView->UpdateTweenScaleFromToValues();
  _weaponPanel->UpdateButtonsWithPulseAnimationsValues();
}

// --- Buttons

void HUDViewV2::UpdateFireBtnState() {
  const BattleWeapon* const weapon = _battleMngr ? WeaponInHand(*_battleMngr->LocalPlayer()) : nullptr;
  if (!weapon) return;
  const bool firesByItself =
      OptionsManager::EnableAutoshot() && !weapon->IsAutoshotForbidden() && weapon->IsAutoshotEnabled();
  const bool isBoltRifle = weapon->Type == WeaponType::SNIPER_RIFLE && weapon->IsNeededToBoltAfterShot;
  const bool isShown = !firesByItself && !_killstreakCustomShootingBtn->IsActiveSelf();
  _fireBtnObj->SetActive(isShown);
  _fireBtnObj_2->SetActive(isShown && OptionsManager::EnableExtraShootButton() && !isBoltRifle);
}

void HUDViewV2::SetPlaneFireBtnState(bool isInPlane) {
  _killstreakCustomShootingBtn->SetActive(isInPlane);
  UpdateFireBtnState();
}

void HUDViewV2::UpdateJumpButtonState() {
  _jumpBtnGO->GetComponent<HUDPartVisibilityCtrlV2>()->SetWanted(
      Configuration::IsJumpingAllowed && !(Devices::HasTouchScreen() && OptionsManager::EnableDoubleTapJump()));
}

void HUDViewV2::SetSniperZoom(bool state) {
  _lookJoystick->UseSniperTouchSens = state && Configuration::UseSniperSensitivity;
}

// --- The bomb

void HUDViewV2::ShowPlantingDifusingBtn(bool planting) {
  _plantingDifusingBtn->Show(planting);
}

void HUDViewV2::HidePlantingDifusingBtn() {
  _plantingDifusingBtn->Hide();
}

void HUDViewV2::ShowPlantingDifusingProgressBar(bool planting, float progress) {
  _plantingDifusingProgressBar->Show(planting, progress);
  // Makes the button transparent, but keeps it active, because the player is still pressing it.
  _plantingDifusingBtn->GetComponent<CanvasGroup>()->SetAlpha(0);
}

void HUDViewV2::SetPlantingDifusingProgress(float progress) {
  _plantingDifusingProgressBar->UpdateProgress(progress);
}

void HUDViewV2::HidePlantingDifusingProgressBar() {
  _plantingDifusingProgressBar->Hide();
  _plantingDifusingBtn->GetComponent<CanvasGroup>()->SetAlpha(1);
}

// --- Clicks

void HUDViewV2::OnScoreButtonClick() {
  if (IBattleUI* const ui = IBattleUI::Current()) _composedPopupCtrl.Compose(ui->ShowTabScorePopup());
}

void HUDViewV2::OnChatBtnClicked() {
  if (IBattleUI* const ui = IBattleUI::Current()) ui->ShowChatPopup();
}
