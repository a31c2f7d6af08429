/*
 * Fills the part of an upgrade popup that shows either what a level costs or how far an upgrade
 * has come. Both state views take a BaseUpgrade and pass a running one on to a RunningUpgradeView,
 * which keeps a reference to it and reads it again twice a second while enabled. What the state
 * views set themselves is read once per Fill, so they must be filled again when the upgrade starts
 * or ends.
 */
#include "game/ui/menu/items/UpgradeStateViews.h"

#include "engine/text/Localisation.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "game/core/config/Configuration.h"
#include "game/core/config/TimeUtils.h"
#include "game/platform/ADSManager.h"
#include "game/profile/catalogue/ShopManager.h"
#include "game/uikit/controls/BlueprintProgressPanels.h"
#include "game/uikit/views/BigPriceViewV2.h"

using namespace engine;

// --- RunningUpgradeView

ENGINE_DESCRIBE(RunningUpgradeView) {
  using Self = RunningUpgradeView;
  is.Fields<&Self::_progressSlider, &Self::_leftTimeToUpgrade, &Self::_upgradePrice>();
}

// Refreshes at once, so that the values of the previous upgrade don't stay visible until the next
// round of RefreshRepeatedly.
void RunningUpgradeView::Fill(const BaseUpgrade& upg) {
  _upg = &upg;
  Refresh();
}

void RunningUpgradeView::Refresh() {
  if (!_upg) return;
  // The time left is never shown as negative. It is rounded up below, so 59.2 seconds appear as
  // one minute, and zero appears only when no time is left.
  const float left = std::max(_upg->UpgradeDelaySecLeft(), 0.0f),
              whole = static_cast<float>(_upg->DelaySecNeededToUpgrade);
  _leftTimeToUpgrade->SetText(TimeUtils::Get_HH_MM_SS_FormattedTime(static_cast<int64_t>(std::ceil(left))));
  _upgradePrice->FillWithInGameCurrency(_upg->ForceFinishUpgradeCost(), false, true);
  // With 30 of 120 seconds left, the bar is filled to 0.75. An upgrade without a duration leaves
  // the bar as it is, because the division needs a positive `whole`.
  if (_progressSlider && whole > 0) _progressSlider->SetFillAmount(Clamp01(1 - left / whole));
}

// Has no end of its own: OnDisable stops it, and OnEnable starts a new one.
Routine RunningUpgradeView::RefreshRepeatedly() {
  while (true) {
    Refresh();
    co_await WaitSeconds(0.5f);
  }
}

// --- NotBuyedOrInProgressStateViewV2

ENGINE_DESCRIBE(NotBuyedOrInProgressStateViewV2) {
  using Self = NotBuyedOrInProgressStateViewV2;
  is.Fields<&Self::_notBuyedState, &Self::_delayPanel, &Self::_upgradingDelay, &Self::_copies, &Self::_upgradePrice,
            &Self::_receiveBtn, &Self::_inProgressState, &Self::_reduceTimeForADSBtn,
            &Self::_reduceUpgradeDelayLocParams>();
}

void NotBuyedOrInProgressStateViewV2::Fill(const BaseUpgrade& upg) {
  const bool isRunning = upg.IsDelayedUpgrade() && upg.IsInProgress();
  _inProgressState->Owner().SetActive(isRunning);
  _notBuyedState->SetActive(!isRunning);
  if (!isRunning) return FillNotBuyed(upg);
  _inProgressState->Fill(upg);
  _reduceTimeForADSBtn->SetActive(ADSManager::HaveAds(ADSType::UpgradeKillstrike));
  _reduceUpgradeDelayLocParams->SetParameter("VALUE", ToText(Configuration::ADSUpgradeTimeDecreaseMinutes));
}

void NotBuyedOrInProgressStateViewV2::FillNotBuyed(const BaseUpgrade& upg) {
  _delayPanel->SetActive(upg.IsDelayedUpgrade());
  _upgradingDelay->SetText(TimeUtils::Get_HH_MM_SS_FormattedTime(upg.DelaySecNeededToUpgrade));

  // Only upgrades paid with blueprints and money need copies. A blueprint that isn't found counts
  // as 0 copies owned.
  const bool takesCopies = upg.Currency == BaseUpgrade::UpgradeCurrency::BlueprintsAndMoney;
  const Blueprint* const blueprint = takesCopies ? ShopManager::Instance().GetBlueprintByID(upg.BlueprintID) : nullptr;
  const int owned = blueprint ? blueprint->CurrentCount() : 0;
  const bool hasCopies = !takesCopies || owned >= upg.BlueprintCountToUpgrade;
  _copies->Owner().SetActive(takesCopies);
  _copies->Fill(owned, upg.BlueprintCountToUpgrade);
  _receiveBtn->SetActive(!hasCopies);
  // Without enough copies there is no price, and the receive button is active instead. With 3 of 5
  // copies the price is empty; with 5 it is the cost, or a default ShopCost if none is set.
  _upgradePrice->FillWithInGameCurrency(hasCopies ? std::optional(upg.Cost.value_or(ShopCost())) : std::nullopt, false,
                                        true);
}

// --- AnotherDelayedUpgradeIsActiveStateViewV2

ENGINE_DESCRIBE(AnotherDelayedUpgradeIsActiveStateViewV2) {
  using Self = AnotherDelayedUpgradeIsActiveStateViewV2;
  is.Fields<&Self::_warningTitleLocParams, &Self::_running>();
}

void AnotherDelayedUpgradeIsActiveStateViewV2::Fill(const BaseUpgrade& upg) {
  // `upg` is the upgrade that is running, not the one whose popup is open: the title and the
  // progress below both describe it.
  _warningTitleLocParams->SetParameter("NAME", Localisation::Translate(upg.SourceShopItem->Name));
  _warningTitleLocParams->SetParameter("LEVEL", ToText(upg.Rank + 1));
  _running->Fill(upg);
}
