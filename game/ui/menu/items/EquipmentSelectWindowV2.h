#pragma once

#include "game/ui/menu/items/EquipmentBaseInfoViewV2.h"
#include "game/ui/menu/items/ItemsListWindowBaseV2.h"

class ItemShowcase;
struct BoughtUpgrade;

// An item list with a panel that tells about the selected item, and with its model. It opens at the item that was
// selected last, else at the one that is equipped.
class EquipmentSelectWindowV2 : public ItemsListWindowBaseV2 {
 public:
  Card* FillItemsList(const std::vector<CCItem*>& items, engine::Callback<Card&> onItemClickedHandler) override;
  void SelectItem(Card& itemToSelect, bool firstSelection) override;
  // What the next fill selects; null: what is equipped.
  void Remember(CCItem* item);
  CCItem* LastSelected() const;

  void Preload() override;
  void OnEnable() override;
  void OnDisable() override;
  static void Describe(engine::ClassBuilder<EquipmentSelectWindowV2>& is);

 protected:
  // Lists what the window is for: each time it shows, and when the player's things have come anew.
  virtual void Fill() {}
  virtual void ShowModel(CCItem& item);
  // After a change of what the player has or uses.
  void Refresh();

  // The panel's buttons.
  virtual void OnBuyBtnClicked(CCItem&) {}
  virtual void OnUpgradeBtnClicked(CCItem&) {}
  virtual void OnEquipBtnClicked(CCItem& item);
  virtual void OnTakeOffBtnClicked() {}
  // These lead to where the item may be had: see ItemSources.
  virtual void OnCraftBtnClicked(CCItem& item);
  virtual void OnInChestsClicked(CCItem& item);
  virtual void OnInBankClicked(CCItem& item);
  virtual void OnInSeasonBtnClicked(CCItem& item);
  virtual void OnInEventBtnClicked(CCItem& item);
  virtual void OnInGachaBtnClicked(CCItem& item);
  virtual void OnBuyByRealMoneyClicked(const std::string& productId);

  engine::Ref<EquipmentBaseInfoViewV2> _infoView;
  engine::Ref<ItemShowcase> _showcase;  // may be missing

 private:
  void Init();
  void OnUpgraded(const BoughtUpgrade& bought);
  Card* FindLastSelected() const;

  engine::Ref<CCItem> _lastSelectedItem;
  bool _isInited = false;
};
