/*
 * Fills the card of an item in a list and derives from the profile how it looks. Fill stores the
 * click handler, hands the item to the base class, turns the result of DetermineState into visible
 * parts and applies the selection last. The state is worked out during a fill, so a purchase or a
 * change of equipment shows up when the card is filled again. A click on an unselected card
 * reaches the handler of the latest fill.
 */
#include "game/ui/menu/items/ShopCCItemViewItemV2.h"

#include "engine/ui/Image.h"
#include "game/core/utils/Utils.h"
#include "game/profile/items/BaseUpgrade.h"
#include "game/ui/menu/items/ItemSources.h"
#include "game/ui/menu/items/UpgradePanelViews.h"
#include "game/uikit/NewlyAddedItemsManager.h"
#include "game/uikit/SpriteAtlasCache.h"
#include "game/uikit/UpgradesNotificationsManager.h"
#include "game/uikit/views/ItemCardView.h"
#include "game/uikit/views/SmallPriceViewV2.h"

using namespace engine;

// --- ShopItemNotBuyedStateViewV2

ENGINE_DESCRIBE(ShopItemNotBuyedStateViewV2) {
  is.Fields<&ShopItemNotBuyedStateViewV2::_priceView, &ShopItemNotBuyedStateViewV2::_marker>();
}

void ShopItemNotBuyedStateViewV2::Fill(const CCItem& item) {
  // The first match wins: a store offer, then a source, then a blueprint, and ShopCost last. An
  // item with a blueprint and a ShopCost but no offer or source therefore shows the blueprint sign
  // and no price.
  const std::optional<ItemSources::StoreOffer> offer = ItemSources::StoreOfferOf(item);
  const ItemSources::Source* const source = offer ? nullptr : ItemSources::SourceOf(item);
  const bool isCrafted = !source && item.BlueprintRel;
  _marker->Owner().SetActive(!offer && (source || isCrafted));
  if (offer) return _priceView->FillReal(offer->price);
  if (source || isCrafted) _marker->SetSprite(SpriteAtlasCache::Sign(source ? source->sign : "IconBlueprint"));
  _priceView->Fill(source || isCrafted ? std::nullopt : item.ShopCost, false, false);
}

// --- ShopCCItemViewItemV2

ENGINE_DESCRIBE(ShopCCItemViewItemV2) {
  using Self = ShopCCItemViewItemV2;
  is.Base<BaseCCItemViewItemV2>();
  is.Fields<&Self::_equippedState, &Self::_notBuyedState, &Self::_ranks>();
}

void ShopCCItemViewItemV2::Fill(CCItem& itemData, bool isSelected, Callback<ShopCCItemViewItemV2&> onClickHandler) {
  _onClickHandler = std::move(onClickHandler);
  // The item must be set before SetState, which dereferences ItemModel() without a check.
  Fill(itemData);
  SetUpgradeItemState(UpgradesNotificationsManager::ExistUpgrade(itemData));
  SetState(DetermineState(itemData));
  SetSelected(isSelected);
}

bool ShopCCItemViewItemV2::IsEquipped(const CCItem& item) const {
  return _isItemEquipped ? _isItemEquipped(item) : item.IsUsedByLocalUser();
}

ShopCCItemViewItemV2::ViewState ShopCCItemViewItemV2::DetermineState(const CCItem& item) const {
  // Equipment is tested before ownership, so an item that counts as equipped is shown as such even
  // if IsBuyed is false.
  if (IsEquipped(item)) return ViewState::Equipped;
  if (item.IsBuyed) return ViewState::Unequipped;
  return item.IsLocked() ? ViewState::Locked : ViewState::NotBuyed;
}

void ShopCCItemViewItemV2::SetState(ViewState state) {
  using enum ViewState;
  CCItem& item = *ItemModel();
  // Cards are reused, so each state must also undo the previous one: 0 replaces the level unless
  // the item is locked.
  _card->SetLockedUntil(state == Locked ? static_cast<int>(item.NeedLvl) : 0);
  Utils::ChangeSceneObjectActiveState(_equippedState, state == Equipped);
  if (_notBuyedState) {
    _notBuyedState->SetActiveState(state == NotBuyed);
    if (state == NotBuyed) _notBuyedState->Fill(item);
  }
  if (_ranks) {
    const auto* const upgradable = dynamic_cast<const IUpgradableCCItem*>(&item);
    const bool isOwned = state == Equipped || state == Unequipped;
    // Fill can show the row again after an earlier item hid it, and hides it itself for an item
    // with a single rank.
    isOwned&& upgradable ? _ranks->Fill(*upgradable) : _ranks->Owner().SetActive(false);
  }
  if (state == Equipped) OnItemInspected();  // an equipped item no longer counts as new
}

void ShopCCItemViewItemV2::SetSelected(bool isSelected) {
  _isSelected = isSelected;
  _card->SetSelected(isSelected);
  // The player sees the item now. Its badge remains until the list is filled again.
  if (isSelected && ItemModel()) NewlyAddedItemsManager::OnNewItemInspected(*ItemModel());
  OnSelectedStateChanged(isSelected);
}

void ShopCCItemViewItemV2::OnItemClicked() {
  // Runs before the check for selection, so a click on the selected card still clears its upgrade
  // notice.
  if (ItemModel()) UpgradesNotificationsManager::RemoveInspectedUpgrade(*ItemModel());
  SetUpgradeItemState(false);
  if (_isSelected) return;
  BaseCCItemViewItemV2::OnItemClicked();
  Callback<ShopCCItemViewItemV2&>{_onClickHandler}(*this);  // a copy, because the handler may fill the card again
}

// --- CCUpgradableItemViewV2

ENGINE_DESCRIBE(CCUpgradableItemViewV2) {
  is.Base<ShopCCItemViewItemV2>();
}

ShopCCItemViewItemV2::ViewState CCUpgradableItemViewV2::DetermineState(const CCItem& item) const {
  const auto* const upgradable = dynamic_cast<const IUpgradableCCItem*>(&item);
  const bool isLevelOwned = upgradable && upgradable->Upgrade && upgradable->Upgrade->IsAnyUpLevelAlreadyBought();
  const ViewState state = ShopCCItemViewItemV2::DetermineState(item);
  // Owning a level lifts both NotBuyed and Locked to Unequipped, so the card shows the ranks
  // instead of a price or a lock.
  return isLevelOwned && state != ViewState::Equipped ? ViewState::Unequipped : state;
}
