#include "game/uikit/views/ItemPanels.h"

#include "engine/ui/Text.h"
#include "game/core/utils/Utils.h"

using namespace engine;

ENGINE_DESCRIBE(MaxUpgradeRankPanelV2) {
  is.Fields<&MaxUpgradeRankPanelV2::_maxRankValueLabel>();
}

void MaxUpgradeRankPanelV2::Fill(int maxRank) {
  _maxRankValueLabel->SetText(ToText(maxRank));
}

ENGINE_DESCRIBE(CurrentItemPanel) {
  is.Fields<&CurrentItemPanel::_currentItemPanel, &CurrentItemPanel::_currentItemName>();
}

void CurrentItemPanel::Fill(std::string_view currentWeaponName) {
  const bool isShown = !currentWeaponName.empty() && _currentItemName;
  Utils::ChangeSceneObjectActiveState(_currentItemPanel, isShown);
  if (isShown) _currentItemName->SetTerm(currentWeaponName);
}
