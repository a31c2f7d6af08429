#pragma once

#include "game/ui/menu/items/EquipmentBaseInfoViewV2.h"
#include "game/ui/menu/items/ItemsListWindowBaseV2.h"

class ItemShowcase;
struct BoughtUpgrade;

// A list of items with the panel and the 3D model of the selected one. When it opens, it selects the last selected
// item, or else the equipped one.
class EquipmentSelectWindowV2 : public ItemsListWindowBaseV2 {
 public:
  Card* FillItemsList(const std::vector<CCItem*>& items, engine::Callback<Card&> onItemClickedHandler) override;
  void SelectItem(Card& itemToSelect, bool firstSelection) override;
  // Sets the item that the next fill selects. Null: the equipped one.
  void Remember(CCItem* item);
  CCItem* LastSelected() const;

  void Preload() override;
  void OnEnable() override;
  void OnDisable() override;
  static void Describe(engine::ClassBuilder<EquipmentSelectWindowV2>& is);

 protected:
  // Fills the list. Called when the window is shown, after an upgrade, and when the inventory was reloaded.
  virtual void Fill() {}
  // Whether the window will select its entry for "no item" after filling the list. Otherwise an item is selected, which
  // then no longer counts as new.
  virtual bool StartsWithoutItem() const { return false; }
  virtual void ShowModel(CCItem& item);
  // To be called after a change of the owned or equipped items.
  void Refresh();

  // Handlers of the panel's buttons.
  virtual void OnBuyBtnClicked(CCItem&) {}
  virtual void OnUpgradeBtnClicked(CCItem&) {}
  virtual void OnEquipBtnClicked(CCItem& item);
  virtual void OnTakeOffBtnClicked() {}
  // These open the window in which the player can get the item. See ItemSources.
  virtual void OnCraftBtnClicked(CCItem& item);
  virtual void OnInChestsClicked(CCItem& item);
  virtual void OnInBankClicked(CCItem& item);
  virtual void OnInSeasonBtnClicked(CCItem& item);
  virtual void OnInEventBtnClicked(CCItem& item);
  virtual void OnInGachaBtnClicked(CCItem& item);
  virtual void OnBuyByRealMoneyClicked(const std::string& productId);

  engine::Ref<EquipmentBaseInfoViewV2> _infoView;
  engine::Ref<ItemShowcase> _showcase;  // may be null

 private:
  void Init();
  void OnUpgraded(const BoughtUpgrade& bought);
  Card* FindLastSelected() const;

  engine::Ref<CCItem> _lastSelectedItem;
  bool _isInited = false;
};
