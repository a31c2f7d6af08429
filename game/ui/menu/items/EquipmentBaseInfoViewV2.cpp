/*
 * Fills an item's panel with texts, characteristics, an upgrade section and the view for the
 * item's state. InitCallbacks hands the caller's handlers to the nested views. Fill stores the
 * item and updates each part, and Refill repeats this for the stored item. FillWithoutItem resets
 * the panel for a slot with no item selected. A layout may leave out the state views and many
 * labels, hence the null checks.
 */
#include "game/ui/menu/items/EquipmentBaseInfoViewV2.h"

#include "engine/ui/Text.h"
#include "game/profile/items/ItemFamilies.h"
#include "game/profile/user/LocalUser.h"
#include "game/startup/services/LockedStatsDisplayTest.h"
#include "game/ui/menu/items/UpgradePanelViews.h"
#include "game/uikit/UIUtils.h"
#include "game/uikit/views/ItemPanels.h"

using namespace engine;
using Panel = EquipmentBaseInfoViewV2;

ENGINE_DESCRIBE(EquipmentBaseInfoViewV2) {
  is.Fields<&Panel::_lockedStateView, &Panel::_notBuyedStateView, &Panel::_equippedStateView,
            &Panel::_unequippedStateView, &Panel::_emptyStateView, &Panel::_upgradePanelView, &Panel::_currentItem,
            &Panel::_nameLoc, &Panel::_descLoc, &Panel::_subTypeLocLabel, &Panel::_subTypeLabel,
            &Panel::_characteristics, &Panel::_additionalValuesContainer, &Panel::_unlockedPart, &Panel::_lockedPart>();
}

void Panel::InitCallbacks(ItemCallbacks callbacks) {
  _callbacks = std::move(callbacks);
  for (ItemViewStateBaseV2* const state : std::initializer_list<ItemViewStateBaseV2*>{
           _lockedStateView.Get(), _notBuyedStateView.Get(), _equippedStateView.Get(), _unequippedStateView.Get()}) {
    if (state) state->InitCallbacks(_callbacks);
  }
  if (_emptyStateView) _emptyStateView->InitCallbacks(_callbacks.onTakeOff);
  if (_upgradePanelView) {
    // Reads `_itemModel` at the time of the click, so one registration works for whichever item is
    // shown then.
    _upgradePanelView->InitCallbacks({this, [this] {
                                        if (_itemModel) _callbacks.onUpgrade(*_itemModel);
                                      }});
  }
}

void Panel::Fill(CCItem& item) {
  // Must be set first, because FillCharacteristics reads the stored item instead of taking a
  // parameter.
  _itemModel = &item;
  FillText(item);
  FillCharacteristics();
  if (_upgradePanelView) {
    const auto* const upgradable = dynamic_cast<const IUpgradableCCItem*>(&item);
    upgradable ? _upgradePanelView->Fill(*upgradable) : _upgradePanelView->Owner().SetActive(false);
  }
  ShowState(item);
}

CCItem* Panel::ItemModel() const {
  return _itemModel.Get();
}

void Panel::Refill() {
  if (_itemModel) return Fill(*_itemModel);
  if (_emptyStateView) _emptyStateView->Refill();
}

void Panel::FillWithoutItem(std::string_view nameTerm, const std::function<bool()>& isAnyItemEquippedInSlot) {
  // From here on, Refill updates the empty view instead of bringing back the previous item, and a
  // click on upgrade does nothing.
  _itemModel = nullptr;
  if (_nameLoc) _nameLoc->SetTerm(nameTerm);
  ShowDescription(false);
  ItemCharacteristics::Fill(_characteristics, {});
  FillList(_additionalValuesContainer, 0, [](int, ItemAdditinalValue&) {});
  if (_upgradePanelView) _upgradePanelView->Owner().SetActive(false);
  if (_lockedPart) _lockedPart->SetActive(false);  // the previous item may have been locked
  if (_currentItem) _currentItem->Fill({});
  // This also switches off the empty view, so it must come before the SetState(true) below.
  SetStatesActive(false, false, false, false);
  // Without the predicate, the empty view stays hidden too.
  if (!_emptyStateView || !isAnyItemEquippedInSlot) return;
  _emptyStateView->SetState(true);
  _emptyStateView->Fill(isAnyItemEquippedInSlot);
}

void Panel::ShowDescription(bool isShown) {
  if (_descLoc) _descLoc->Owner().SetActive(isShown);
  if (_subTypeLocLabel) _subTypeLocLabel->Owner().SetActive(isShown);
}

void Panel::FillText(CCItem& item) {
  ShowDescription(true);
  if (_nameLoc) _nameLoc->SetTerm(item.Name);
  if (_descLoc) _descLoc->SetTerm(item.Desc);
  if (_subTypeLocLabel) _subTypeLocLabel->SetTerm(UIUtils::GetLocalizationTerm(item.RarityType));
  UIUtils::SetLabelColorByRarityTypeV2(_subTypeLabel.Get(), item.RarityType);
}

void Panel::FillCharacteristics() {
  if (!_itemModel) return;
  ItemCharacteristics::Fill(_characteristics, Characteristics(*_itemModel));
  ItemCharacteristics::FillAdditionalValues(_additionalValuesContainer, *_itemModel);
}

void Panel::ApplyLockedStatsTest(const CCItem& item) {
  // The same condition as for the locked view in ShowState: an item that is bought or equipped
  // does not count as locked, even if IsLocked returns true.
  const bool isLocked = item.IsLocked() && !item.IsBuyed && !IsEquipped(item);
  LockedStatsDisplayTest::TryApply(LocalUser::UserID(), isLocked, _unlockedPart.Get(), _lockedPart.Get());
}

bool Panel::IsEquipped(const CCItem& item) const {
  // The caller's predicate takes precedence over the item's own flag. InitCallbacks must therefore
  // run before Fill, or the state shown follows the flag.
  return _callbacks.isItemEquipped ? _callbacks.isItemEquipped(item) : item.IsUsedByLocalUser();
}

void Panel::ShowState(CCItem& item) {
  const bool isEquipped = IsEquipped(item), isToGet = !item.IsBuyed && !isEquipped;
  // Exactly one of the four is true. Being equipped comes first, so an item in use that was not
  // bought still gets the equipped view. Next comes ownership: an item that is bought but locked
  // gets the unequipped view. The lock only matters for an item that is neither.
  SetStatesActive(isToGet && item.IsLocked(), isToGet && !item.IsLocked(), isEquipped, item.IsBuyed && !isEquipped);
  if (_currentItem) {
    const CCItem* const inUse = EquippedInPlaceOf(item);
    _currentItem->Fill(inUse ? std::string_view(inUse->Name) : "");
  }
  if (_lockedStateView) _lockedStateView->Fill(item);
  if (_notBuyedStateView) _notBuyedStateView->Fill(item);
  if (_equippedStateView) _equippedStateView->Fill(item);
  if (_unequippedStateView) _unequippedStateView->Fill(item);
}

void Panel::SetStatesActive(bool locked, bool notBuyed, bool equipped, bool unequipped) {
  if (_lockedStateView) _lockedStateView->SetState(locked);
  if (_notBuyedStateView) _notBuyedStateView->SetState(notBuyed);
  if (_equippedStateView) _equippedStateView->SetState(equipped);
  if (_unequippedStateView) _unequippedStateView->SetState(unequipped);
  // An item's state and the empty view exclude each other. Only FillWithoutItem switches the empty
  // view on, after this call.
  if (_emptyStateView) _emptyStateView->SetState(false);
}
