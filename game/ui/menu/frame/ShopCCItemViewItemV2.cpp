/*
 * Shows one catalogue item as a card and reports clicks on it to the handler given to Fill. A test
 * passed to Init must be set before Fill, which works out the equipped mark.
 */
#include "game/ui/menu/frame/ShopCCItemViewItemV2.h"

#include "game/profile/items/CCItem.h"
#include "game/uikit/ItemPicture.h"
#include "game/uikit/views/ItemCardView.h"

using namespace engine;

ENGINE_DESCRIBE(ShopCCItemViewItemV2) {
  is.Fields<&ShopCCItemViewItemV2::_card, &ShopCCItemViewItemV2::_equippedState>();
  is.Methods<&ShopCCItemViewItemV2::OnItemClicked>();
}

void ShopCCItemViewItemV2::Fill(CCItem& itemData, bool isSelected, Callback<ShopCCItemViewItemV2&> onClickHandler) {
  _itemData = &itemData;
  _onClickHandler = std::move(onClickHandler);
  _card->Fill(itemData.Name, ItemPicture(itemData), itemData.RarityType);
  // An item that is already bought is never shown as locked. One that is not, and needs level 12,
  // passes 12.
  _card->SetLockedUntil(!itemData.IsBuyed && itemData.IsLocked() ? static_cast<int>(itemData.NeedLvl) : 0);
  _equippedState->SetActive(_isItemEquipped ? _isItemEquipped(itemData) : itemData.IsUsedByLocalUser());
  SetSelected(isSelected);
}

void ShopCCItemViewItemV2::SetSelected(bool isSelected) {
  // Kept here as well as on the card, because OnItemClicked tests it.
  _isSelected = isSelected;
  _card->SetSelected(isSelected);
}

CCItem* ShopCCItemViewItemV2::ItemData() const {
  return _itemData.Get();
}

void ShopCCItemViewItemV2::OnItemClicked() {
  // A copy, since the handler fills the card anew.
  if (!_isSelected) Callback<ShopCCItemViewItemV2&>{_onClickHandler}(*this);
}
