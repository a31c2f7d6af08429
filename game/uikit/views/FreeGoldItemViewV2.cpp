/*
 * Shows an offer of free gold, whose amount is read again whenever the component is enabled.
 * Clicks go to the callback, and the owner controls the button and the timer.
 */
#include "game/uikit/views/FreeGoldItemViewV2.h"

#include "engine/ui/Button.h"
#include "engine/ui/Text.h"
#include "game/profile/items/ChestInfoParser.h"
#include "game/uikit/views/TimerPanelV2.h"

using namespace engine;

ENGINE_DESCRIBE(FreeGoldItemViewV2) {
  is.Fields<&FreeGoldItemViewV2::_buyBtn, &FreeGoldItemViewV2::_buyBtnPanel, &FreeGoldItemViewV2::_timerPanel,
            &FreeGoldItemViewV2::_rewardCount>();
  is.Methods<&FreeGoldItemViewV2::OnBuyBtnClicked>();
}

void FreeGoldItemViewV2::OnEnable() {
  if (!_rewardCount) return;
  const auto drops = ChestInfoParser::Instance().GetChestItems(ChestType::FREE_GOLD);
  // Only the first drop is shown; without drops the label keeps its text.
  if (!drops.empty()) _rewardCount->SetText(drops.front().CountInfo);
}

ChestTimerPanelV2* FreeGoldItemViewV2::TimerPanel() const {
  return _timerPanel.Get();
}

void FreeGoldItemViewV2::SetButtonState(bool enabled) {
  _buyBtn->SetInteractable(enabled);
}

void FreeGoldItemViewV2::SetFreeGoldState(bool isInCooldown) {
  // Equal values mean that the panel does not reflect the cooldown yet: a panel still visible
  // during it gets a disabled button.
  if (_buyBtnPanel->IsActiveSelf() == isInCooldown) SetButtonState(!isInCooldown);
}
