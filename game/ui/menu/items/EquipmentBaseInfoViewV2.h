#pragma once

#include "game/ui/menu/items/ItemCharacteristics.h"
#include "game/ui/menu/items/ItemNotBuyedStateViewV2.h"

class UpgradePanelBase;
namespace engine {
class Text;
}

// The panel that tells about the selected item: its name and rarity, its figures, and one of four views with what the
// player can do. Its template is "Menu/ItemPanel".
//
// A kind of items derives from it and says which figures there are; it overrides ShowState where its states differ.
class EquipmentBaseInfoViewV2 : public engine::Component {
 public:
  virtual void InitCallbacks(ItemCallbacks callbacks);
  virtual void Fill(CCItem& item);
  void Refill();
  // For the choice of no item at all, which has this name. Whoever says whether there is one in its place lets the
  // player take that off here.
  void FillWithoutItem(std::string_view nameTerm, const std::function<bool()>& isAnyItemEquippedInSlot = {});
  CCItem* ItemModel() const;

  static void Describe(engine::ClassBuilder<EquipmentBaseInfoViewV2>& is);

 protected:
  virtual std::vector<ItemCharacteristic> Characteristics(CCItem& /*item*/) const { return {}; }
  virtual void ShowState(CCItem& item);
  // What is in use where the item would go, to be named beside it; null for none.
  virtual const CCItem* EquippedInPlaceOf(const CCItem& /*item*/) const { return nullptr; }

  bool IsEquipped(const CCItem& item) const;
  void SetStatesActive(bool locked, bool notBuyed, bool equipped, bool unequipped);
  void FillCharacteristics();
  // For the kinds whose figures may be hidden while they are locked.
  void ApplyLockedStatsTest(const CCItem& item);

  ItemCallbacks _callbacks;

  // Any of these may be missing.
  engine::Ref<ItemLockedStateViewV2> _lockedStateView;
  engine::Ref<ItemNotBuyedStateViewV2> _notBuyedStateView;
  engine::Ref<ItemEquippedStateViewV2> _equippedStateView;
  engine::Ref<ItemUnequippedStateViewV2> _unequippedStateView;
  engine::Ref<ItemEmptyStateViewV2> _emptyStateView;
  engine::Ref<UpgradePanelBase> _upgradePanelView;

 private:
  void FillText(CCItem& item);
  void ShowDescription(bool isShown);

  engine::Ref<engine::LocalisedText> _nameLoc, _descLoc, _subTypeLocLabel;
  engine::Ref<engine::Text> _subTypeLabel;
  engine::ListOf<CharacteristicValueV2> _characteristics;
  engine::ListOf<ItemAdditinalValue> _additionalValuesContainer;
  engine::Ref<engine::SceneObject> _unlockedPart, _lockedPart;  // the figures, and what stands in their place
  engine::Ref<CCItem> _itemModel;
};
