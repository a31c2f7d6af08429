/*
 * Fills an item card from a CCItem and keeps a reference to the item, so that a later click can
 * report it as seen. Fill sets the marker for new items from the item's own flag, whereas the
 * upgrade marker changes only through SetUpgradeItemState.
 */
#include "game/uikit/views/BaseCCItemViewItemV2.h"

#include "game/core/utils/Utils.h"
#include "game/uikit/ItemPicture.h"
#include "game/uikit/NewlyAddedItemsManager.h"
#include "game/uikit/views/ItemCardView.h"
#include "game/uikit/views/RewardLook.h"

using namespace engine;

ENGINE_DESCRIBE(BaseCCItemViewItemV2) {
  using Self = BaseCCItemViewItemV2;
  is.Fields<&Self::_card, &Self::_newItemMarkerPanel, &Self::_upgradeItemMarkerPanel>();
  is.Methods<&Self::OnItemClicked>();
}

void BaseCCItemViewItemV2::Fill(CCItem& itemData) {
  _itemData = &itemData;
  _card->Fill(itemData.Name, ItemPicture(itemData), itemData.RarityType, TeamOfUniform(itemData));
  SetNewItemState(itemData.IsNewlyAdded);
}

CCItem* BaseCCItemViewItemV2::ItemModel() const {
  return _itemData.Get();
}

void BaseCCItemViewItemV2::SetNewItemState(bool isActive) {
  Utils::ChangeSceneObjectActiveState(_newItemMarkerPanel, isActive);
}

void BaseCCItemViewItemV2::SetUpgradeItemState(bool isActive) {
  Utils::ChangeSceneObjectActiveState(_upgradeItemMarkerPanel, isActive);
}

void BaseCCItemViewItemV2::OnItemInspected() {
  // Before the first Fill there is no item to report, but the marker is hidden all the same.
  if (_itemData) NewlyAddedItemsManager::OnNewItemInspected(*_itemData);
  SetNewItemState(false);
}
