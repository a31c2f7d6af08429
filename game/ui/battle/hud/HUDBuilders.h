#pragma once

#include "engine/scene/SceneObject.h"

class BaseHUDScoresV2;
class BattleEndingCountdownV2;
class HUDBlindOverlayV2;
class HUDKillCamOverlay;
class HUDViewV2;
class IHUDLeftTopPanel;
class InGameMessagesControllerV2;
class WinnerTeamMsgPanel;

// What a display is made of. Only the view must be there.
struct HUDTemplates {
  engine::Ref<engine::SceneObject> Hud, InGameMessagesCtrl, BattleEndingCountdown, HudTopLeftPanel, HudScoresPanel;
  engine::Ref<engine::SceneObject> BlindOverlay, KillCamOverlay;
};

// Makes the display's objects, and shows and hides them. They belong to MainSceneGui, which destroys them together.
class HUDBuilderBaseV2 {
 public:
  explicit HUDBuilderBaseV2(HUDTemplates templates) : _templates(std::move(templates)) {}
  virtual ~HUDBuilderBaseV2() = default;

  const HUDTemplates& Templates() const { return _templates; }
  virtual void Load();  // once

  // --- What it has made. Null: there was no template.
  HUDViewV2& HudViewComp() const { return *_hudView; }
  IHUDLeftTopPanel* LeftTopPanelComp() const { return _leftTopPanel.Get(); }
  BaseHUDScoresV2* ScoresPanel() const { return _scoresPanel.Get(); }
  InGameMessagesControllerV2* InGameMessagesCtrlComp() const { return _inGameMessagesCtrl.Get(); }
  BattleEndingCountdownV2* BattleEndingCountdownComp() const { return _battleEndingCountdown.Get(); }
  HUDBlindOverlayV2* BlindOverlay() const { return _blindOverlay.Get(); }
  HUDKillCamOverlay* KillCamOverlay() const { return _killCamOverlay.Get(); }

  // --- Nothing happens to what is so already. The view is filled as it appears; the others are cleared as they go.
  void ShowHUD();
  void HideHUD();
  void ShowHUDTopLeftPanel();
  void HideHUDTopLeftPanel();
  void ActivateMessagesTable();
  void HideMessageTable();
  void ShowBattleEndingCountdown();
  void HideBattleEndingCountdown();

 private:
  const HUDTemplates _templates;
  engine::Ref<HUDViewV2> _hudView;
  engine::Ref<engine::SceneObject> _leftTopPanelGO, _inGameMessagesGO;
  engine::Ref<BaseHUDScoresV2> _scoresPanel;
  engine::Ref<InGameMessagesControllerV2> _inGameMessagesCtrl;
  engine::Ref<IHUDLeftTopPanel> _leftTopPanel;
  engine::Ref<BattleEndingCountdownV2> _battleEndingCountdown;
  engine::Ref<HUDBlindOverlayV2> _blindOverlay;
  engine::Ref<HUDKillCamOverlay> _killCamOverlay;
};

// These differ in their panel of scores alone.
using ControlPointHUDBuilderV2 = HUDBuilderBaseV2;
using GunGameHUDBuilder = HUDBuilderBaseV2;
using TutorialHUDBuilderV2 = HUDBuilderBaseV2;

// A mode's display with the spectator's own panel at the left. Nothing blinds or kills him.
class SpectatorHUDBuilder : public HUDBuilderBaseV2 {
 public:
  SpectatorHUDBuilder(const HUDTemplates& mode, engine::SceneObject* leftTopPanel);
};

// Adds the banner of a round's winner to the view.
class PickWeaponModeHUDBuilderV2 : public HUDBuilderBaseV2 {
 public:
  PickWeaponModeHUDBuilderV2(engine::SceneObject& winnerTeamMsgTemplate, HUDTemplates templates)
      : HUDBuilderBaseV2(std::move(templates)), _winnerTeamMsgTemplate(&winnerTeamMsgTemplate) {}

  void Load() override;
  WinnerTeamMsgPanel* WinnerTeamMsg() const { return _winnerTeamMsg.Get(); }

 private:
  engine::Ref<engine::SceneObject> _winnerTeamMsgTemplate;
  engine::Ref<WinnerTeamMsgPanel> _winnerTeamMsg;
};
