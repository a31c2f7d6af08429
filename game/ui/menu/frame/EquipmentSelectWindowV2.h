#pragma once

#include <functional>
#include <string>

#include "game/ui/menu/frame/ItemsListWindowBaseV2.h"

// Base of the panel that tells about the selected item, with the buttons that apply to it.
class EquipmentBaseInfoViewV2 : public engine::Component {
 public:
  struct Callbacks {
    engine::Callback<CCItem&> onBuy, onCraft, onUpgrade, onEquip, onInChests, onInBank, onInSeason, onInEvent,
        onInGacha;
    engine::Callback<const std::string&> onBuyByRealMoney;  // with the store's product id
    std::function<bool(const CCItem&)> isItemEquipped;
  };
  void InitCallbacks(Callbacks callbacks) { _callbacks = std::move(callbacks); }
  virtual void Fill(CCItem& item) = 0;

 protected:
  Callbacks _callbacks;
};

// An item list with such a panel. It opens at the item that is equipped, and comes back at the one selected last.
class EquipmentSelectWindowV2 : public ItemsListWindowBaseV2 {
 public:
  Card* FillItemsList(const std::vector<CCItem*>& items, engine::Callback<Card&> onItemClickedHandler) override;
  void SelectItem(Card& itemToSelect, bool firstSelection) override;

  void OnEnable() override;
  static void Describe(engine::ClassBuilder<EquipmentSelectWindowV2>& is);

 protected:
  // The panel's buttons.
  virtual void OnBuyBtnClicked(CCItem&) {}
  virtual void OnCraftBtnClicked(CCItem&) {}
  virtual void OnUpgradeBtnClicked(CCItem&) {}
  virtual void OnEquipBtnClicked(CCItem&) {}
  virtual void OnInChestsClicked(CCItem&) {}
  virtual void OnInBankClicked(CCItem&) {}
  virtual void OnInSeasonBtnClicked(CCItem&) {}
  virtual void OnInEventBtnClicked(CCItem&) {}
  virtual void OnInGachaBtnClicked(CCItem&) {}
  virtual void OnBuyByRealMoneyClicked(const std::string& /*productId*/) {}

  engine::Ref<EquipmentBaseInfoViewV2> _infoView;

 private:
  void Init();

  engine::Ref<Card> _lastSelectedItem;
  bool _isInited = false;
};
