/*
 * Implements the views for the states of an item: owned, equipped, locked and the empty slot. The
 * base class remembers the item in Fill and hands it to a callback when a button is clicked.
 * Overrides call the Fill of their base first, then set their own elements. The view of the empty
 * slot has no item and asks a function whether the slot is taken.
 */
#include "game/ui/menu/items/ItemStateViews.h"

#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "game/profile/catalogue/ShopCostHelper.h"
#include "game/profile/items/ItemFamilies.h"
#include "game/ui/menu/items/ItemSources.h"
#include "game/uikit/SpriteAtlasCache.h"
#include "game/uikit/UIUtils.h"
#include "game/uikit/controls/BlueprintProgressPanels.h"
#include "game/uikit/views/TimerPanelV2.h"

using namespace engine;

ENGINE_DESCRIBE(ItemViewStateBaseV2) {}

void ItemViewStateBaseV2::Fill(CCItem& item) {
  _itemModel = &item;
}

CCItem* ItemViewStateBaseV2::ItemModel() const {
  return _itemModel.Get();
}

// The action is a pointer to a member of ItemCallbacks, so one method serves the buttons of the
// derived views. Without an item, a click is ignored.
void ItemViewStateBaseV2::Do(Action action) const {
  if (_itemModel) (_callbacks.*action)(*_itemModel);
}

// --- ItemUnequippedStateViewV2

ENGINE_DESCRIBE(ItemUnequippedStateViewV2) {
  is.Base<ItemViewStateBaseV2>();
  is.Fields<&ItemUnequippedStateViewV2::_timerPanel>();
  is.Methods<&ItemUnequippedStateViewV2::OnEquipBtnClicked>();
}

void ItemUnequippedStateViewV2::Fill(CCItem& item) {
  ItemViewStateBaseV2::Fill(item);
  if (!_timerPanel) return;
  auto* const rented = dynamic_cast<CCRentableItem*>(&item);
  _timerPanel->Owner().SetActive(rented && rented->IsRentActive());
  // For an item that cannot be rented, `rented` is null and the panel is already hidden, but Init
  // and UpdateTimer still run.
  _timerPanel->Init(rented);
  _timerPanel->UpdateTimer();
}

ENGINE_DESCRIBE(ItemEquippedStateViewV2) {
  is.Base<ItemUnequippedStateViewV2>();
}

// --- ItemLockedStateViewV2

ENGINE_DESCRIBE(ItemLockedStateViewV2) {
  is.Base<ItemViewStateBaseV2>();
  using Self = ItemLockedStateViewV2;
  is.Fields<&Self::_rankIcon, &Self::_needLvlLocParams, &Self::_bpPanel>();
}

void ItemLockedStateViewV2::Fill(CCItem& item) {
  ItemViewStateBaseV2::Fill(item);
  if (_needLvlLocParams) _needLvlLocParams->SetParameter("LEVEL", ToText(item.NeedLvl));
  if (_rankIcon) {
    _rankIcon->SetSprite(SpriteAtlasCache::Sign(UIUtils::GetUserRankIconSpriteName(static_cast<int>(item.NeedLvl))));
  }
  if (!_bpPanel) return;
  // An item with a source, such as OnlyInChest, is not crafted, so the progress stays hidden even
  // if it has a blueprint. This matches the choice in ItemNotBuyedStateViewV2::Fill.
  const bool isCrafted = item.BlueprintRel && !ItemSources::SourceOf(item);
  _bpPanel->Owner().SetActive(isCrafted);
  if (isCrafted) _bpPanel->Fill(*item.BlueprintRel);
}

ENGINE_DESCRIBE(ItemLockedAndExistStateView) {
  is.Base<ItemLockedStateViewV2>();
  is.Fields<&ItemLockedAndExistStateView::_countToBuyParams>();
}

void ItemLockedAndExistStateView::Fill(CCItem& item) {
  ItemLockedStateViewV2::Fill(item);
  _countToBuyParams->SetParameter("value", ToText(BoostersHelper::GetBoosterOfferCount(DurationType::DAY)));
}

// --- ItemEmptyStateViewV2

ENGINE_DESCRIBE(ItemEmptyStateViewV2) {
  using Self = ItemEmptyStateViewV2;
  is.Base<ItemViewStateBaseV2>();
  is.Fields<&Self::_equippedPanel, &Self::_equipBtn>();
  is.Methods<&Self::OnEquipBtnClicked>();
}

void ItemEmptyStateViewV2::Fill(std::function<bool()> isAnyItemEquippedInSlot) {
  // The function is kept rather than its result, so Refill can ask again after the equipment has
  // changed.
  _isAnyItemEquippedInSlot = std::move(isAnyItemEquippedInSlot);
  Refill();
}

void ItemEmptyStateViewV2::Refill() {
  // A missing function counts as an empty slot, so Refill also works before the first Fill. The
  // button to equip "no item" appears only while something can be taken off.
  const bool isTaken = _isAnyItemEquippedInSlot && _isAnyItemEquippedInSlot();
  _equipBtn->SetActive(isTaken);
  _equippedPanel->SetActive(!isTaken);
}
