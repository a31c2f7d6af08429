#pragma once

#include <string>

#include "engine/scene/SceneObject.h"
#include "game/tutorial/battle/TutorialSigns.h"

class BattleUIManager;
class ControlHints;
class IHUDManager;
class UIPointerToWorldObjectV2;
namespace engine {
class LocalisedText;
}  // namespace engine

// Shows a message with the controls for the current action.
class TutorialUIMessages : public engine::Component {
 public:
  void Fill(const std::string& titleTerm, const std::string& textTerm, const std::string& action);
  static void Describe(engine::ClassBuilder<TutorialUIMessages>& is);

 private:
  engine::Ref<engine::LocalisedText> _titleLocLabel, _msgLocLabel;
  engine::Ref<ControlHints> _hints;
};

// The tutorial's UI above the battle's HUD. The steps use it to show and hide parts of both.
class TutorialInGameUI : public engine::Component {
 public:
  static constexpr const char* TEMPLATE_PATH = "Gui/Prefabs/Other/Tutorial/TutorialUI (InGame)";

  void Init(BattleUIManager& battleUI, int tutorialSteps);

  // --- Messages
  void ShowMessage(const std::string& titleTerm, const std::string& msgTerm, const std::string& action);
  void HideMessage();
  void ShowTutorialProgressPanel(int lastDoneStep);
  void HideTutorialProgressPanel();
  // Shows or hides a hint for touch screens: the one for moving if `left` is true, otherwise the one for looking
  // around.
  void SetHandPanelActiveState(bool left, bool active);

  // --- The battle's HUD
  void SetHUDTotalVisibility(bool visible);
  void SetCrosshairVisibility(bool visible);
  void SetLeftTopPanelVisibility(bool visible);
  void SetInGameMessagesPanelVisibility(bool visible);
  void SetGrenadeBtnActiveState(bool active);
  void SetWeaponBtnActiveState(bool active);
  void SetKillStreakActiveState(bool active);
  void SetJoystickActiveState(bool active);
  void UpdateFireBtnState();
  void HideUnexplainedControls();  // hides the controls that the end of a killstreak has shown again

  // --- Pointers to the HUD
  void HighlightChangeWpnButton();
  void HighlightGrenadeButton();
  void HighlightKillStreakButton();
  void HighlightShotWithRocketLauncher();
  void SetHUDButtonPointer(engine::UiRect& btnWidget, bool circle, bool isFreeAround = true);
  void DisableHUDButtonPointer();

  // --- Pointers to the map
  void InitMoveTargetPoint(const engine::SceneObject& pointer);
  void DisableMoveTargetPointer();
  UIPointerToWorldObjectV2& CreateEnemyPointer(const engine::SceneObject& enemy);
  void DestroyEnemyPointer(UIPointerToWorldObjectV2* pointer);  // `pointer` can be null

  static void Describe(engine::ClassBuilder<TutorialInGameUI>& is);

 private:
  IHUDManager& HUD() const;

  engine::Ref<UIPointerToWorldObjectV2> _enemyPointerTemplate, _moveTargetPointer;
  engine::Ref<TutorialUIMessages> _uiMsgs;
  engine::Ref<TutorialProgressUIPanel> _progressPanel;
  engine::Ref<HUDButtonTutorialPointerV2> _hudBtnPointer;
  engine::Ref<engine::SceneObject> _leftHandPanel, _rightHandPanel;

  engine::Ref<BattleUIManager> _battleUI;
};
