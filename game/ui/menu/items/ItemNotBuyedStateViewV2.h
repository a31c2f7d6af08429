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

// The copies of an item's blueprint, and what is to be done with them: to craft the item, or else to get more.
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

// The player could have it: for a price, by crafting it, or somewhere else than in the shop.
class ItemNotBuyedStateViewV2 : public ItemViewStateBaseV2 {
 public:
  void Fill(CCItem& item) override;

  void OnBuyBtnClicked() { Do(&ItemCallbacks::onBuy); }
  void OnCraftBtnClicked() { Do(&ItemCallbacks::onCraft); }
  void OnSourceBtnClicked();
  void OnBuyByRealMoneyClicked();  // nothing while the store does not know the product
  static void Describe(engine::ClassBuilder<ItemNotBuyedStateViewV2>& is);

 private:
  engine::Ref<engine::SceneObject> _buyPanelGO, _craftPanelGO, _realMoneyPanelGO, _sourcePanelGO;  // one is seen
  engine::Ref<BigPriceViewV2> _buyBtnPriceView, _buyByRealMoney;
  engine::Ref<SaleOldPriceViewV2> _saleView;
  engine::Ref<CraftItemPanelV2> _craftPanel;
  engine::Ref<ItemInChestPanel> _itemInChestPanel;
  engine::Ref<engine::Image> _sourceSign;
  engine::Ref<engine::LocalisedText> _sourceHint, _sourceBtnLabel;
  engine::Ref<engine::LocalisedText> _storeNotice;
  std::string _productId;
};
