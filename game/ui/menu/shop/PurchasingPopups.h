#pragma once

#include "engine/ui/List.h"
#include "game/core/types/ShopCost.h"
#include "game/ui/menu/shop/SellingPopup.h"

class BaseShopTabItemViewV2;
class Blueprint;

namespace engine {
class LocalisedText;
}

// Sells one currency that has no tab in the shop, or that a screen wants at hand. Its template says which: glory
// points, tickets, keys, season points. It fills itself.
class CurrencyPurchasingPopup : public SellingPopup {
 public:
  void OnEnable() override;
  static void Describe(engine::ClassBuilder<CurrencyPurchasingPopup>& is);

 protected:
  engine::Ref<engine::LocalisedText> _balance;

 private:
  ShopCost::Currency _currency = ShopCost::Currency::GCur;
  engine::ListOf<BaseShopTabItemViewV2> _grid;
};

// Season points. It tells the player's rank, too.
class ScurPurchasingPopupV2 : public CurrencyPurchasingPopup {
 public:
  void OnEnable() override;
  static void Describe(engine::ClassBuilder<ScurPurchasingPopupV2>& is);
};

// Sells copies of a blueprint, in three sizes: in the store where it has such packs, and else in the game.
class BlueprintsPurchasePopupV2 : public SellingPopup {
 public:
  static constexpr PopupType kType = PopupType::BlueprintsPurchasePopup;
  static bool IsForSale(const Blueprint& bp);

  void Fill(Blueprint& bp);
  static void Describe(engine::ClassBuilder<BlueprintsPurchasePopupV2>& is);

 private:
  engine::Ref<engine::LocalisedText> _bpProgressParams;
  engine::ListOf<BaseShopTabItemViewV2> _offers;
};
