#pragma once

#include "game/ui/menu/items/ItemCharacteristics.h"
#include "game/ui/menu/items/ItemNotBuyedStateViewV2.h"

class CurrentItemPanel;
class UpgradePanelBase;
namespace engine {
class Text;
}

// The panel of the selected item (template "Menu/ItemPanel"). Shows its name, rarity and characteristics, and the view
// of the item's state, which has the buttons.
//
// The derived class of each kind of item returns the characteristics, and may override ShowState.
class EquipmentBaseInfoViewV2 : public engine::Component {
 public:
  virtual void InitCallbacks(ItemCallbacks callbacks);
  virtual void Fill(CCItem& item);
  void Refill();
  // Shows the entry "no item", whose name is `nameTerm`. If `isAnyItemEquippedInSlot` is given, the panel has a button
  // that takes off the equipped item.
  void FillWithoutItem(std::string_view nameTerm, const std::function<bool()>& isAnyItemEquippedInSlot = {});
  CCItem* ItemModel() const;

  static void Describe(engine::ClassBuilder<EquipmentBaseInfoViewV2>& is);

 protected:
  virtual std::vector<ItemCharacteristic> Characteristics(CCItem& /*item*/) const { return {}; }
  virtual void ShowState(CCItem& item);
  // Returns the equipped item that `item` would replace, or null. The panel shows its name.
  virtual const CCItem* EquippedInPlaceOf(const CCItem& /*item*/) const { return nullptr; }

  bool IsEquipped(const CCItem& item) const;
  void SetStatesActive(bool locked, bool notBuyed, bool equipped, bool unequipped);
  void FillCharacteristics();
  // Hides the characteristics of a locked item for the players of a test group. See LockedStatsDisplayTest.
  void ApplyLockedStatsTest(const CCItem& item);

  ItemCallbacks _callbacks;

  // Any of these may be null.
  engine::Ref<ItemLockedStateViewV2> _lockedStateView;
  engine::Ref<ItemNotBuyedStateViewV2> _notBuyedStateView;
  engine::Ref<ItemEquippedStateViewV2> _equippedStateView;
  engine::Ref<ItemUnequippedStateViewV2> _unequippedStateView;
  engine::Ref<ItemEmptyStateViewV2> _emptyStateView;
  engine::Ref<UpgradePanelBase> _upgradePanelView;
  engine::Ref<CurrentItemPanel> _currentItem;

 private:
  void FillText(CCItem& item);
  void ShowDescription(bool isShown);

  engine::Ref<engine::LocalisedText> _nameLoc, _descLoc, _subTypeLocLabel;
  engine::Ref<engine::Text> _subTypeLabel;
  engine::ListOf<CharacteristicValueV2> _characteristics;
  engine::ListOf<ItemAdditinalValue> _additionalValuesContainer;
  engine::Ref<engine::SceneObject> _unlockedPart, _lockedPart;  // ApplyLockedStatsTest shows one of them
  engine::Ref<CCItem> _itemModel;
};
