/*
 * Runs the fighter's panel by passing calls on to its parts: health bars, radar, impacts, two chat
 * panels and a progress bar. OnCreate prepares the chat panels and listens to their toggling, Init
 * binds the bars and the radar to the local player, and Fill and ResetView refresh or clear the
 * view.
 */
#include "game/ui/battle/panels/HUDLeftTopPanelV2.h"

#include "game/battle/contracts/IBattle.h"
#include "game/battle/contracts/IFirstLookBattlePlayer.h"
#include "game/battle/contracts/IGameMode.h"
#include "game/maps/settings/RoomSettings.h"
#include "game/ui/battle/panels/HUDPlayerDamageableBattleUnitsHPProgressBar.h"
#include "game/ui/battle/panels/chat/HUDChatPanels.h"
#include "game/ui/battle/panels/radar/HUDRadarPanelV2.h"
#include "game/ui/battle/widgets/HUDHealthBarsV2.h"
#include "game/ui/battle/widgets/HUDImpactsPanelV2.h"
#include "game/ui/battle/widgets/IHUDManager.h"

using namespace engine;

ENGINE_DESCRIBE(HUDLeftTopPanelV2) {
  using P = HUDLeftTopPanelV2;
  is.Fields<&P::_healthBars, &P::_impactsPanel, &P::_radarPanel, &P::_chatPanel, &P::_chatSamplesPanel,
            &P::_playerDamageableBattleUnitsHPProgressBar>();
  is.Methods<&HUDLeftTopPanelV2::OnMenuButtonClick>();
}

void HUDLeftTopPanelV2::OnCreate() {
  // The list type is spelled out because the two pointers have different types, from which no
  // common element type could be deduced.
  for (HUDChatPanelBase* const panel :
       std::initializer_list<HUDChatPanelBase*>{_chatPanel.Get(), _chatSamplesPanel.Get()}) {
    panel->Init();
    panel->OnToggled.Add(this, &HUDLeftTopPanelV2::UpdateMessages);
  }
}

// Hides the messages behind an open chat panel, because they would cover its buttons.
void HUDLeftTopPanelV2::UpdateMessages() {
  IHUDManager* const hud = IBattleUI::Current() ? IBattleUI::Current()->HUD() : nullptr;
  // Both panels are checked, whichever was toggled: if one closes while the other is still open,
  // the messages stay hidden.
  if (hud) hud->SetSmallMessagesTableVisibility(!_chatPanel->IsChatOpened() && !_chatSamplesPanel->IsChatOpened());
}

void HUDLeftTopPanelV2::Init(IBattle& battle) {
  _healthBars->Init(*battle.LocalPlayer());
  // The game mode tells the radar who is an enemy; the spectator's panel passes itself instead.
  _radarPanel->Init(*battle.LocalPlayer(), battle.RoomSettings().Map->SystemName, battle.GameMode());
  _radarPanel->Follow(battle);
}

void HUDLeftTopPanelV2::Fill() {
  _healthBars->UpdateFully();
  // Fill can only show this bar. Hiding it is left to ResetView.
  if (_playerDamageableBattleUnitsHPProgressBar->NeedToShow()) _playerDamageableBattleUnitsHPProgressBar->Show();
}

void HUDLeftTopPanelV2::ResetView() {
  _chatPanel->ResetView();
  _chatSamplesPanel->ResetView();
  _impactsPanel->ResetView();
  _playerDamageableBattleUnitsHPProgressBar->Hide();
}

void HUDLeftTopPanelV2::ShowImpact(ImpactType type) {
  _impactsPanel->ShowImpact(type);
}

void HUDLeftTopPanelV2::HideImpact(ImpactType type) {
  _impactsPanel->HideImpact(type);
}

void HUDLeftTopPanelV2::OnMenuButtonClick() {
  if (IBattleUI* const ui = IBattleUI::Current()) ui->ShowGameMenuPopup();
}
