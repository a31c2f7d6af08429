#include "game/ui/battle/hud/HUDBuilders.h"

#include "game/ui/battle/hud/HUDViewV2.h"
#include "game/ui/battle/panels/IHUDLeftTopPanel.h"
#include "game/ui/battle/panels/messages/InGameMessagesControllerV2.h"
#include "game/ui/battle/panels/scores/BaseHUDScoresV2.h"
#include "game/ui/battle/widgets/notices/Banners.h"
#include "game/ui/battle/widgets/notices/BattleEndingCountdownV2.h"
#include "game/ui/battle/widgets/overlays/HUDKillCamOverlay.h"
#include "game/ui/battle/widgets/overlays/HUDOverlays.h"
#include "game/uikit/MainSceneGui.h"

using namespace engine;

namespace {

SceneObject* LoadHUDPart(const Ref<SceneObject>& hudTemplate) {
  return hudTemplate ? MainSceneGui::Instance()->LoadHUDGameObject(hudTemplate.Get()) : nullptr;
}

template <class T>
T* PartIn(const SceneObject* object) {
  return object ? object->GetComponentInChildren<T>(true) : nullptr;
}

// Activates or deactivates the object. Returns false if it is null, or if nothing changes.
bool SetPartActive(SceneObject* object, bool active) {
  if (!object || object->IsActiveSelf() == active) return false;
  object->SetActive(active);
  return true;
}

}  // namespace

// Creates the parts in the order of drawing: later parts are drawn over earlier ones.
void HUDBuilderBaseV2::Load() {
  _hudView = PartIn<HUDViewV2>(LoadHUDPart(_templates.Hud));
  _leftTopPanelGO = LoadHUDPart(_templates.HudTopLeftPanel);
  _leftTopPanel = PartIn<IHUDLeftTopPanel>(_leftTopPanelGO.Get());
  // The score panel is a child of the view, so that both are shown and hidden together.
  if (_templates.HudScoresPanel) {
    _scoresPanel = PartIn<BaseHUDScoresV2>(&SceneObject::Clone(*_templates.HudScoresPanel, &_hudView->Owner()));
    _scoresPanel->Owner().SetName("Scores");  // the same name in all modes, because the player's layouts refer to it
  }
  _inGameMessagesGO = LoadHUDPart(_templates.InGameMessagesCtrl);
  _inGameMessagesCtrl = PartIn<InGameMessagesControllerV2>(_inGameMessagesGO.Get());
  _battleEndingCountdown = PartIn<BattleEndingCountdownV2>(LoadHUDPart(_templates.BattleEndingCountdown));
  _blindOverlay = PartIn<HUDBlindOverlayV2>(LoadHUDPart(_templates.BlindOverlay));
  _killCamOverlay = PartIn<HUDKillCamOverlay>(LoadHUDPart(_templates.KillCamOverlay));
}

void HUDBuilderBaseV2::ShowHUD() {
  if (!_hudView || !SetPartActive(&_hudView->Owner(), true)) return;
  _hudView->OnShown();
  if (_leftTopPanel) _leftTopPanel->Fill();
}

void HUDBuilderBaseV2::HideHUD() {
  if (_hudView) _hudView->Owner().SetActive(false);
}

void HUDBuilderBaseV2::ShowHUDTopLeftPanel() {
  SetPartActive(_leftTopPanelGO.Get(), true);
}

void HUDBuilderBaseV2::HideHUDTopLeftPanel() {
  if (SetPartActive(_leftTopPanelGO.Get(), false) && _leftTopPanel) _leftTopPanel->ResetView();
}

void HUDBuilderBaseV2::ActivateMessagesTable() {
  SetPartActive(_inGameMessagesGO.Get(), true);
}

void HUDBuilderBaseV2::HideMessageTable() {
  if (SetPartActive(_inGameMessagesGO.Get(), false)) _inGameMessagesCtrl->ResetView();
}

void HUDBuilderBaseV2::ShowBattleEndingCountdown() {
  if (_battleEndingCountdown) _battleEndingCountdown->Owner().SetActive(true);
}

void HUDBuilderBaseV2::HideBattleEndingCountdown() {
  if (_battleEndingCountdown && SetPartActive(&_battleEndingCountdown->Owner(), false))
    _battleEndingCountdown->ResetView();
}

SpectatorHUDBuilder::SpectatorHUDBuilder(const HUDTemplates& mode, SceneObject* leftTopPanel)
    : HUDBuilderBaseV2({.Hud = mode.Hud,
                        .InGameMessagesCtrl = mode.InGameMessagesCtrl,
                        .BattleEndingCountdown = mode.BattleEndingCountdown,
                        .HudTopLeftPanel = leftTopPanel,
                        .HudScoresPanel = mode.HudScoresPanel}) {}

void PickWeaponModeHUDBuilderV2::Load() {
  HUDBuilderBaseV2::Load();
  _winnerTeamMsg = PartIn<WinnerTeamMsgPanel>(&SceneObject::Clone(*_winnerTeamMsgTemplate, &HudViewComp().Owner()));
}
