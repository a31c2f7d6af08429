/*
 * Shows how far an item is upgraded and what the player can do next. The rank row asks the upgrade
 * manager for the item's rank and for the top rank of its chain. The panel's base class reduces
 * the item to one state and passes it with the next level to UpdatePanelView, which switches the
 * buttons and the timer. Neither subscribes to changes here, so the owner must call Fill again
 * after an upgrade.
 */
#include "game/ui/menu/items/UpgradePanelViews.h"

#include "engine/ui/Text.h"
#include "game/profile/catalogue/ShopManager.h"
#include "game/uikit/slots/SlotViews.h"
#include "game/uikit/views/TimerPanelV2.h"

using namespace engine;

namespace {

int MaxRankOf(const IUpgradableCCItem& item) {
  // Uses level 0 of the item's chain to learn the top rank. If there is no such level, the result
  // is 0, which hides both the rank row and the panel.
  const BaseUpgrade* const level =
      ShopManager::Instance().UpgradesManager.GetUpgrade(item.ItemType(), item.UpgradeID, 0);
  return level ? level->GetLastRankIndex(true) : 0;
}

int RankOf(const IUpgradableCCItem& item) {
  return ShopManager::Instance().UpgradesManager.GetUpgradeRank(item);
}

}  // namespace

// --- UpgradeRankPanelV2

ENGINE_DESCRIBE(UpgradeRankPanelV2) {
  is.Fields<&UpgradeRankPanelV2::_stars>();
}

void UpgradeRankPanelV2::Fill(const IUpgradableCCItem& item) {
  Fill(RankOf(item), MaxRankOf(item));
}

void UpgradeRankPanelV2::Fill(int rank, int maxRank) {
  Owner().SetActive(maxRank > 1);
  // A star gets true if it is not reached yet: rank 2 of 4 gives false, false, true, true.
  FillList(_stars, maxRank, [&](int index, WeaponLevelItemV2& star) { star.Fill(index >= rank); });
}

// --- UpgradePanelBase

ENGINE_DESCRIBE(UpgradePanelBase) {
  is.Methods<&UpgradePanelBase::OnUpgradeBtnClicked>();
}

void UpgradePanelBase::Fill(const IUpgradableCCItem& item) {
  using enum UpgradeState;
  const int maxRank = MaxRankOf(item);
  Owner().SetActive(item.IsBuyed && maxRank > 1);
  // A disabled next level counts as none, so the state is Max. Progress is tested before the lock,
  // so a running upgrade stays InProgress even if it is locked.
  BaseUpgrade* const next = item.Upgrade && item.Upgrade->IsEnabled ? item.Upgrade.Get() : nullptr;
  const UpgradeState state = !next                                              ? Max
                             : next->IsDelayedUpgrade() && next->IsInProgress() ? InProgress
                             : next->IsLocked()                                 ? Locked
                                                                                : Unlocked;
  UpdatePanelView(state, item, next);
}

// --- UpgradePanelView

ENGINE_DESCRIBE(UpgradePanelView) {
  using Self = UpgradePanelView;
  is.Base<UpgradePanelBase>();
  is.Fields<&Self::_ranks, &Self::_upgradeBtnObj, &Self::_upgradeLockBtnObj, &Self::_maxRankBtnObj,
            &Self::_inProgressState, &Self::_upgNeedLvlLocParams, &Self::_upgradeProgressTimer>();
}

void UpgradePanelView::UpdatePanelView(UpgradeState state, const IUpgradableCCItem& item, BaseUpgrade* upgrade) {
  using enum UpgradeState;
  _ranks->Fill(item);
  _upgradeBtnObj->SetActive(state == Unlocked);
  _upgradeLockBtnObj->SetActive(state == Locked);
  _maxRankBtnObj->SetActive(state == Max);
  _inProgressState->SetActive(state == InProgress);
  // Outside InProgress the timer gets null in place of the upgrade from an earlier fill.
  _upgradeProgressTimer->Init(state == InProgress ? upgrade : nullptr);
  _upgradeProgressTimer->UpdateTimer();
  if (upgrade) _upgNeedLvlLocParams->SetParameter("LEVEL", ToText(upgrade->NeedLvl));
}
