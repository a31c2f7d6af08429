/*
 * Drives the popups that show, sell and finish item upgrades. Fill picks one of two views: the
 * upgrade itself with its level panel, or a notice that another delayed upgrade is running. The
 * base class handles the buttons and the manager's events, while subclasses supply the comparison
 * of levels and the purchase through Characteristics and Buy. Results of purchases arrive in
 * OnBought, which fills the popup again or closes it. Handlers that use `_upg` check it first,
 * because it is empty until Fill has run.
 */
#include "game/ui/menu/items/UpgradePopupV2.h"

#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "engine/ui/Theme.h"
#include "game/core/diagnostics/ExceptionAnalytic.h"
#include "game/platform/ADSManager.h"
#include "game/profile/catalogue/Purchase.h"
#include "game/profile/catalogue/ShopManager.h"
#include "game/profile/items/KillStreak.h"
#include "game/profile/items/Weapon.h"
#include "game/profile/items/Wear.h"
#include "game/profile/kits/UserKitsController.h"
#include "game/profile/user/LocalUser.h"
#include "game/ui/menu/frame/WindowsManagerV2.h"
#include "game/ui/menu/items/GearCharacteristics.h"
#include "game/ui/menu/items/UpgradePanelViews.h"
#include "game/ui/menu/items/UpgradeStateViews.h"
#include "game/ui/menu/items/WeaponCharacteristics.h"
#include "game/uikit/ItemPicture.h"
#include "game/uikit/views/ItemCardView.h"

using namespace engine;

namespace {

ShopUpgradesManager& Upgrades() {
  return ShopManager::Instance().UpgradesManager;
}

// Calls `visit` with the purchase event of each kind of item.
void ForEachPurchaseEvent(auto visit) {
  // The braces form one list, so the events in it must have the same type. An event of another
  // type would need its own subscription.
  for (auto* event : {&Upgrades().OnBuyWeaponUpgradeRequestDone, &Upgrades().OnBuyWearUpgradeRequestDone,
                      &Upgrades().OnBuyKillStreakUpgradeRequestDone}) {
    visit(*event);
  }
}

// The slot of the selected kit that contains the killstreak, or `otherwise`.
int KitSlotOf(const BaseUpgrade& upg, int otherwise) {
  const UserKit* const kit = LocalUser::KitsCtrl().SelectedKit();
  const auto* const source = dynamic_cast<const KillStreak*>(upg.SourceShopItem.Get());
  // IsSet yields the slot, or 0 if the kit lacks the killstreak. No selected kit and a source that
  // is not a killstreak also give 0. Slot 2 in the kit thus beats an `otherwise` of 1, and a 0
  // gives way to it.
  const int slot = kit && source ? kit->KillStreakSlot.IsSet(source) : 0;
  return slot != 0 ? slot : otherwise;
}

}  // namespace

ENGINE_DESCRIBE(UpgradePopupV2) {
  using Self = UpgradePopupV2;
  is.Base<PopupInfoV2>();
  is.Fields<&Self::_notBuyedOrInProgressState, &Self::_anotherDelayedUpgradeIsActiveState, &Self::_levelPanel,
            &Self::_closeBtnGO, &Self::_card, &Self::_currentRank, &Self::_targetRank, &Self::_characteristics,
            &Self::_additionalValuesContainer>();
  is.Methods<&Self::OnBuyUpgradeProcessBtnClicked, &Self::OnFinishUpgradingProcessBtnClicked,
             &Self::OnFinishUpgradingProcessForFreeBtnClicked, &Self::OnFinishCurrentDelayedUpgradeBtnClicked,
             &Self::OnInBlackMarketBtnClicked>();
}

void UpgradePopupV2::OnCreate() {
  // The manager is shared, so these events also report purchases of other items. OnBought tells
  // them apart.
  ForEachPurchaseEvent([this](auto& event) { event.Add(this, &UpgradePopupV2::OnBought); });
  Upgrades().OnUpgradeTimeReductionDone.Add(this, [this](BaseUpgrade& upg, bool isDone) {
    if (isDone && _upg == &upg) Fill(&upg);
  });
  ADSManager::OnAdsLoaded.Add(this, [this] {
    if (_upg && _upg->IsInProgress()) Fill(_upg.Get());  // an advert can shorten the delay
  });
}

void UpgradePopupV2::Fill(BaseUpgrade* upg) {
  _upg = upg;
  if (!upg) {
    ExceptionAnalytic::Instance().AddException("[UpgradePopup.Fill] _upg is null!");
    return Destroy();
  }
  // `running` stays null for an upgrade without a delay, so nothing blocks it. While delayed
  // upgrade A is in progress, a popup for delayed upgrade B has to wait, but a popup for A itself
  // shows the normal view.
  const BaseUpgrade* const running = upg->IsDelayedUpgrade() ? Upgrades().CurrentActiveDelayedUpgrade() : nullptr;
  const bool mustWait = running && running != upg;
  _levelPanel->SetActive(!mustWait);
  _notBuyedOrInProgressState->SetVisibility(!mustWait);
  _anotherDelayedUpgradeIsActiveState->SetVisibility(mustWait);
  // Returns before FillLevel, so the hidden level panel keeps its old contents until a later Fill
  // finds nothing in the way.
  if (mustWait) return _anotherDelayedUpgradeIsActiveState->Fill(*running);
  _notBuyedOrInProgressState->Fill(*upg);
  FillLevel(*upg);
}

void UpgradePopupV2::FillLevel(const BaseUpgrade& upg) {
  // `upg` is the step to the next level: SourceShopItem is the item before it and RewardShopItem
  // the item after it. Both are dereferenced here and must be set.
  CCItem& reward = *upg.RewardShopItem;
  const int maxRank = upg.GetLastRankIndex(true);
  _card->Fill(reward.Name, ItemPicture(*upg.SourceShopItem), reward.RarityType);
  // The step with Rank 1 leads from rank 1 to rank 2. With a maxRank of 5, the first row shows one
  // of five stars as reached and the second row two.
  _currentRank->Fill(upg.Rank, maxRank);
  _targetRank->Fill(upg.Rank + 1, maxRank);
  ItemCharacteristics::Fill(_characteristics, Characteristics(*upg.SourceShopItem, reward));
  ItemCharacteristics::FillAdditionalValues(_additionalValuesContainer, reward);
}

// For its own chain the popup moves on to `bought.level`, which may be another level than the one
// shown. For another item it is filled with `_upg` again, which repeats the check for a running
// upgrade in Fill.
void UpgradePopupV2::OnBought(const BoughtUpgrade& bought) {
  if (!bought.success || !_upg) return;
  // Compares the levels and not the ids of their chains, which are only unique within a type of item.
  const bool isOwn = bought.level && &bought.level->GetLastLevel() == &_upg->GetLastLevel();
  // The popup closes when its own upgrade is complete. It stays open while this upgrade is in progress, and after the
  // upgrade of another item, which may have blocked this one.
  if (!isOwn || (bought.level->IsDelayedUpgrade() && bought.level->IsInProgress()))
    return Fill(isOwn ? bought.level : _upg.Get());
  Destroy();
}

// --- buttons

void UpgradePopupV2::OnBuyUpgradeProcessBtnClicked() {
  // Takes a reference first, so the purchase does not depend on `_upg` once the popup is closing.
  const Ref<BaseUpgrade> upg = _upg;
  Destroy(UPG_BTN_HAS_BEEN_CLICKED);
  if (upg) Buy(*upg);
}

void UpgradePopupV2::OnFinishUpgradingProcessBtnClicked() {
  // A slot found in the selected kit takes precedence over the one that the popup was given.
  if (_upg) Upgrades().ForceFinishKillstreakUpgrade(*_upg, KitSlotOf(*_upg, KitSlot()));
  Destroy(UPG_BTN_HAS_BEEN_CLICKED);
}

void UpgradePopupV2::OnFinishCurrentDelayedUpgradeBtnClicked() {
  // A second click must neither pay again nor close the popup.
  BaseUpgrade* const running = Purchase::IsAnyPending() ? nullptr : Upgrades().CurrentActiveDelayedUpgrade();
  // A null `running` makes the click do nothing, whether a purchase is pending or no upgrade is in
  // progress. If the finish is refused, the popup closes. If it is accepted, the popup stays open,
  // so that OnBought can show its own upgrade afterwards.
  if (running && !Upgrades().ForceFinishKillstreakUpgrade(*running, KitSlotOf(*running, KitSlot()))) Destroy();
}

void UpgradePopupV2::OnFinishUpgradingProcessForFreeBtnClicked() {
  if (!_upg) return;
  // The advert counts even if the popup was closed meanwhile.
  const auto onShown = [popup = Ref(this), upg = _upg.Get()](ShowResult result, const std::string& zone,
                                                             const std::string& source) {
    // An advert that was not watched to the end leaves both the delay and the popup as they are.
    if (result != ShowResult::Finished) return;
    Upgrades().ReduceUpgradeDelayByADS(*upg, zone, source);
    if (popup) popup->Destroy();
  };
  // The callback is registered with the upgrade as its owner and not with the popup, so closing
  // the popup does not cancel the reduction. This is also why `onShown` tests `popup` before it
  // uses it.
  ADSManager::Show(ADSType::UpgradeKillstrike, {_upg.Get(), onShown});
}

void UpgradePopupV2::OnInBlackMarketBtnClicked() {
  if (WindowsManagerV2* const windows = WindowsManagerV2::Instance()) windows->Show(WindowType::BlackMarket);
  Destroy();
}

// --- the popups for each type of item

ENGINE_DESCRIBE(UpgradePopup_WeaponV2) {
  is.Base<UpgradePopupV2>();
}

// Both levels are shown with the parts of the player's weapon, because the next level keeps them.
std::vector<ItemCharacteristic> UpgradePopup_WeaponV2::Characteristics(const CCItem& source,
                                                                       const CCItem& reward) const {
  // A cast to a reference throws std::bad_cast for an item of another type, so this popup must be
  // filled with upgrades of weapons.
  const auto& before = dynamic_cast<const Weapon&>(source);
  const auto& after = dynamic_cast<const Weapon&>(reward);
  // If the player owns no weapon of this chain, the lower level lends its parts. The same `parts`
  // go into both sets of stats, so the rows compare the levels and not different parts.
  const auto* const owned = dynamic_cast<const Weapon*>(Upgrades().OwnedOfChain(before));
  const WeaponPartSlot& parts = WeaponCharacteristics::PartsOf(owned ? *owned : before);
  const DisplayedWeaponStats other(before, parts);
  return WeaponCharacteristics::Rows(after, DisplayedWeaponStats(after, parts), &other,
                                     WeaponCharacteristics::Reachable(after));
}

void UpgradePopup_WeaponV2::Buy(BaseUpgrade& upg) {
  Upgrades().BuyWeaponUpgrade(upg);
}

ENGINE_DESCRIBE(RewardUpgradeItemView) {
  using Self = RewardUpgradeItemView;
  is.Fields<&Self::_level, &Self::_doneCheckmark, &Self::_rankImage>();
}

void RewardUpgradeItemView::Fill(int lvl, bool done) {
  _level->SetText(ToText(lvl));
  _doneCheckmark->SetActive(done);
  _rankImage->SetColor(done ? Theme::Current().accent : Theme::Current().button);
}

ENGINE_DESCRIBE(UpgradePopup_WeaponVosk) {
  is.Base<UpgradePopup_WeaponV2>();
  is.Fields<&UpgradePopup_WeaponVosk::_levelSlider, &UpgradePopup_WeaponVosk::_content>();
}

// Also fills the list of levels. It starts at level 2, because level 1 is the weapon without upgrades.
void UpgradePopup_WeaponVosk::FillLevel(const BaseUpgrade& upg) {
  UpgradePopup_WeaponV2::FillLevel(upg);
  const int top = upg.GetLastLevel().Rank;
  const BaseUpgrade* const bought = upg.GetLastBuyedLevel();
  const int reached = bought ? bought->Rank : 0;
  // With a top of 4 and 2 levels reached, the slider is at 0.5 and the rows show levels 2 to 5, of
  // which 2 and 3 are done. The lower bound of 1 avoids a division by zero if the top is 0.
  _levelSlider->SetFillAmount(static_cast<float>(reached) / static_cast<float>(std::max(top, 1)));
  FillList(_content, top, [&](int index, RewardUpgradeItemView& row) { row.Fill(index + 2, index < reached); });
}

ENGINE_DESCRIBE(UpgradePopup_WearV2) {
  is.Base<UpgradePopupV2>();
}

std::vector<ItemCharacteristic> UpgradePopup_WearV2::Characteristics(const CCItem& source, const CCItem& reward) const {
  // The level after the upgrade comes first, then the one to compare it with. The second cast is
  // to a reference as well, so a wrong type throws instead of passing null.
  return GearCharacteristics::Rows(dynamic_cast<const Wear&>(reward), &dynamic_cast<const Wear&>(source));
}

void UpgradePopup_WearV2::Buy(BaseUpgrade& upg) {
  Upgrades().BuyWearUpgrade(upg);
}

ENGINE_DESCRIBE(UpgradePopup_KillstreakV2) {
  is.Base<UpgradePopupV2>();
}

void UpgradePopup_KillstreakV2::Fill(BaseUpgrade* upg, int killStreakSlot) {
  // Calling Fill with the upgrade alone leaves the slot unchanged, which means 0 in a new popup.
  _killStreakSlot = killStreakSlot;
  Fill(upg);
}

std::vector<ItemCharacteristic> UpgradePopup_KillstreakV2::Characteristics(const CCItem& source,
                                                                           const CCItem& reward) const {
  return GearCharacteristics::Rows(dynamic_cast<const KillStreak&>(reward), &dynamic_cast<const KillStreak&>(source));
}

void UpgradePopup_KillstreakV2::Buy(BaseUpgrade& upg) {
  // Buying uses the slot that was given to Fill, whereas finishing an upgrade searches the
  // selected kit first.
  Upgrades().BuyKillStreakUpgrade(upg, _killStreakSlot);
}
