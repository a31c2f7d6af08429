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

// The templates of a HUD's parts. All but `Hud` may be null.
struct HUDTemplates {
  engine::Ref<engine::SceneObject> Hud, InGameMessagesCtrl, BattleEndingCountdown, HudTopLeftPanel, HudScoresPanel;
  engine::Ref<engine::SceneObject> BlindOverlay, KillCamOverlay;
};

// Creates the objects of a HUD, and shows and hides them. MainSceneGui owns them, and destroys them together.
class HUDBuilderBaseV2 {
 public:
  explicit HUDBuilderBaseV2(HUDTemplates templates) : _templates(std::move(templates)) {}
  virtual ~HUDBuilderBaseV2() = default;

  const HUDTemplates& Templates() const { return _templates; }
  virtual void Load();  // must be called only once

  // --- The created parts. Null if the template is null.
  HUDViewV2& HudViewComp() const { return *_hudView; }
  IHUDLeftTopPanel* LeftTopPanelComp() const { return _leftTopPanel.Get(); }
  BaseHUDScoresV2* ScoresPanel() const { return _scoresPanel.Get(); }
  InGameMessagesControllerV2* InGameMessagesCtrlComp() const { return _inGameMessagesCtrl.Get(); }
  BattleEndingCountdownV2* BattleEndingCountdownComp() const { return _battleEndingCountdown.Get(); }
  HUDBlindOverlayV2* BlindOverlay() const { return _blindOverlay.Get(); }
  HUDKillCamOverlay* KillCamOverlay() const { return _killCamOverlay.Get(); }

  // --- These functions are idempotent. The view is refreshed when it is shown, and the other parts are cleared when
  // they are hidden.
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

// These modes need no builder of their own, because their HUDs differ only in the template of the score panel.
using ControlPointHUDBuilderV2 = HUDBuilderBaseV2;
using GunGameHUDBuilder = HUDBuilderBaseV2;
using TutorialHUDBuilderV2 = HUDBuilderBaseV2;

// A mode's HUD for a spectator. It has its own panel on the left, and no overlays for blindness and the kill camera.
class SpectatorHUDBuilder : public HUDBuilderBaseV2 {
 public:
  SpectatorHUDBuilder(const HUDTemplates& mode, engine::SceneObject* leftTopPanel);
};

// Adds the banner with the result of a round to the view.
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
