#include "game/tutorial/battle/TutorialInGameUI.h"

#include "engine/scene/Template.h"
#include "engine/ui/Text.h"
#include "engine/ui/UiRect.h"
#include "game/tutorial/TutorialConfiguration.h"
#include "game/ui/battle/BattleUIManager.h"
#include "game/ui/battle/hud/HUDViewV2.h"
#include "game/ui/battle/widgets/ControlHints.h"
#include "game/ui/battle/widgets/HUDPartsVisibility.h"
#include "game/ui/battle/widgets/aim/HUDCrossHairsV2.h"
#include "game/ui/battle/widgets/controls/HUDGearButtons.h"
#include "game/ui/battle/widgets/controls/HUDKillStreakActivationPanelV2.h"
#include "game/ui/battle/widgets/controls/HUDWeaponPanelV2.h"
#include "game/ui/battle/world/pointers/UIPointerToWorldObjectV2.h"

using namespace engine;

ENGINE_DESCRIBE(TutorialUIMessages) {
  is.Fields<&TutorialUIMessages::_titleLocLabel, &TutorialUIMessages::_msgLocLabel, &TutorialUIMessages::_hints>();
}
ENGINE_DESCRIBE(TutorialInGameUI) {
  using Self = TutorialInGameUI;
  is.Fields<&Self::_enemyPointerTemplate, &Self::_moveTargetPointer, &Self::_uiMsgs, &Self::_progressPanel,
            &Self::_hudBtnPointer, &Self::_leftHandPanel, &Self::_rightHandPanel>();
}

void TutorialUIMessages::Fill(const std::string& titleTerm, const std::string& textTerm, const std::string& action) {
  _titleLocLabel->SetTerm(titleTerm);
  _msgLocLabel->SetTerm(textTerm);
  _hints->SetAction(action);
}

void TutorialInGameUI::Init(BattleUIManager& battleUI, int tutorialSteps) {
  _battleUI = &battleUI;
  _progressPanel->Init(tutorialSteps);
}

IHUDManager& TutorialInGameUI::HUD() const {
  return *_battleUI->HUD();
}

// --- Messages

void TutorialInGameUI::ShowMessage(const std::string& titleTerm, const std::string& msgTerm,
                                   const std::string& action) {
  _uiMsgs->Owner().SetActive(true);
  _uiMsgs->Fill(titleTerm, msgTerm, action);
}

void TutorialInGameUI::HideMessage() {
  _uiMsgs->Owner().SetActive(false);
}

void TutorialInGameUI::ShowTutorialProgressPanel(int lastDoneStep) {
  _progressPanel->Owner().SetActive(true);
  _progressPanel->Fill(lastDoneStep);
}

void TutorialInGameUI::HideTutorialProgressPanel() {
  _progressPanel->Owner().SetActive(false);
}

void TutorialInGameUI::SetHandPanelActiveState(bool left, bool active) {
  (left ? _leftHandPanel : _rightHandPanel)->SetActive(active);
}

// --- The battle's HUD

void TutorialInGameUI::SetHUDTotalVisibility(bool visible) {
  visible ? HUD().ShowHUD() : HUD().HideHUD();
}

void TutorialInGameUI::SetCrosshairVisibility(bool visible) {
  HUD().Crosshairs().SetTotalState(visible);
  HUD().Crosshairs().SetContainerState(visible);
}

void TutorialInGameUI::SetLeftTopPanelVisibility(bool visible) {
  visible ? HUD().ShowHUDTopLeftPanel() : HUD().HideHUDTopLeftPanel();
}

void TutorialInGameUI::SetInGameMessagesPanelVisibility(bool visible) {
  visible ? HUD().ShowInGameMessagesPanel() : HUD().HideInGameMessagesPanel();
}

void TutorialInGameUI::SetGrenadeBtnActiveState(bool active) {
  HUD().ExplosiveGrenadeBtn().Owner().SetActive(active);
}

// Does not hide the panel around the weapon button, because it also contains the grenades.
void TutorialInGameUI::SetWeaponBtnActiveState(bool active) {
  HUD().WeaponPanel().MainWidget().Owner().SetActive(active);
}

void TutorialInGameUI::SetKillStreakActiveState(bool active) {
  HUD().KillStreakActivationPanel().Owner().SetActive(active);
}

void TutorialInGameUI::SetJoystickActiveState(bool active) {
  HUD().SetMovementJoystickActiveState(active);
}

void TutorialInGameUI::UpdateFireBtnState() {
  HUD().HUDViewComp().UpdateFireBtnState();
}

void TutorialInGameUI::HideUnexplainedControls() {
  if (auto* const parts = HUD().PartsVisibilityManagerForGameMode()) parts->ChangeState(false);
}

// --- Pointers to the HUD

void TutorialInGameUI::HighlightChangeWpnButton() {
  SetHUDButtonPointer(HUD().WeaponPanel().MainWidget(), false);
}

void TutorialInGameUI::HighlightGrenadeButton() {
  SetHUDButtonPointer(UiRect::Of(HUD().ExplosiveGrenadeBtn().Owner()), true);
}

void TutorialInGameUI::HighlightKillStreakButton() {
  SetHUDButtonPointer(UiRect::Of(HUD().KillStreakActivationPanel().KS_1_GO()), true, false);
}

// Points to the fire button, which is only shown while the player uses a touch screen.
void TutorialInGameUI::HighlightShotWithRocketLauncher() {
  SetHUDButtonPointer(UiRect::Of(HUD().FireButton()), true);
}

void TutorialInGameUI::SetHUDButtonPointer(UiRect& btnWidget, bool circle, bool isFreeAround) {
  _hudBtnPointer->Owner().SetActive(true);
  _hudBtnPointer->SetPointer(btnWidget, circle, isFreeAround);
}

void TutorialInGameUI::DisableHUDButtonPointer() {
  _hudBtnPointer->DisablePointer();
}

// --- Pointers to the map

void TutorialInGameUI::InitMoveTargetPoint(const SceneObject& pointer) {
  _moveTargetPointer->SetTransformToPointAt(pointer);
  _moveTargetPointer->Enable();
}

void TutorialInGameUI::DisableMoveTargetPointer() {
  _moveTargetPointer->Disable();
}

UIPointerToWorldObjectV2& TutorialInGameUI::CreateEnemyPointer(const SceneObject& enemy) {
  SceneObject& copy = SceneObject::Clone(_enemyPointerTemplate->Owner(), &Owner());
  auto& pointer = *copy.GetComponent<UIPointerToWorldObjectV2>();
  const SceneObject* const center =
      Templates::FindPart(enemy, TutorialConfiguration::ENEMY_WORLD_TARGET_CENTER_CHILD_NAME);
  pointer.SetTransformToPointAt(center ? *center : enemy);
  pointer.Enable();
  return pointer;
}

void TutorialInGameUI::DestroyEnemyPointer(UIPointerToWorldObjectV2* pointer) {
  if (!pointer) return;
  pointer->Disable();
  SceneObject::Destroy(&pointer->Owner());
}
