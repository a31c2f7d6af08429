#include "game/ui/battle/panels/HUDLeftTopPanelV2.h"

#include "game/battle/contracts/IBattle.h"
#include "game/battle/contracts/IFirstLookBattlePlayer.h"
#include "game/ui/battle/widgets/HUDHealthBarsV2.h"
#include "game/ui/battle/widgets/HUDImpactsPanelV2.h"
#include "game/ui/battle/widgets/IHUDManager.h"

using namespace engine;

ENGINE_DESCRIBE(HUDLeftTopPanelV2) {
  is.Fields<&HUDLeftTopPanelV2::_healthBars, &HUDLeftTopPanelV2::_impactsPanel>();
  is.Methods<&HUDLeftTopPanelV2::OnMenuButtonClick>();
}

void HUDLeftTopPanelV2::Init(IBattle& battle) {
  _healthBars->Init(*battle.LocalPlayer());
}

void HUDLeftTopPanelV2::Fill() {
  _healthBars->UpdateFully();
}

void HUDLeftTopPanelV2::ResetView() {
  _impactsPanel->ResetView();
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
