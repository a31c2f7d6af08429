#pragma once

#include "game/ui/menu/items/ItemStateViews.h"

class BigPriceViewV2;
class BlueprintProgressPanelV2;
class ItemInChestPanel;
class Blueprint;
class SaleOldPriceViewV2;
class SmallPriceViewV2;
namespace engine {
class Image;
}

// Shows how many copies of an item's blueprint the player has, with a button to craft the item or to get more copies.
class CraftItemPanelV2 : public engine::Component {
 public:
  void Fill(const CCItem& item);
  static void Describe(engine::ClassBuilder<CraftItemPanelV2>& is);

 private:
  static std::string_view CaptionFor(const CCItem& item);

  engine::Ref<BlueprintProgressPanelV2> _bpPanel;
  engine::Ref<engine::LocalisedText> _craftBtnLocLabel;
  engine::Ref<SmallPriceViewV2> _craftPrice;
};

// State view of an item that the player does not own. It can be bought, crafted, or found outside the shop.
class ItemNotBuyedStateViewV2 : public ItemViewStateBaseV2 {
 public:
  void Fill(CCItem& item) override;

  void OnBuyBtnClicked() { Do(&ItemCallbacks::onBuy); }
  void OnCraftBtnClicked() { Do(&ItemCallbacks::onCraft); }
  void OnSourceBtnClicked();
  void OnBuyByRealMoneyClicked();  // ignored while the store does not know the product
  static void Describe(engine::ClassBuilder<ItemNotBuyedStateViewV2>& is);

 private:
  // One of them is shown.
  engine::Ref<engine::SceneObject> _buyPanelGO, _craftPanelGO, _realMoneyPanelGO, _sourcePanelGO;
  engine::Ref<BigPriceViewV2> _buyBtnPriceView, _buyByRealMoney;
  engine::Ref<SaleOldPriceViewV2> _saleView;
  engine::Ref<CraftItemPanelV2> _craftPanel;
  engine::Ref<ItemInChestPanel> _itemInChestPanel;
  engine::Ref<engine::Image> _sourceSign;
  engine::Ref<engine::LocalisedText> _sourceHint, _sourceBtnLabel;
  engine::Ref<engine::LocalisedText> _storeNotice;
  std::string _productId;
};
