#pragma once

#include "engine/ui/List.h"
#include "game/core/types/ShopCost.h"
#include "game/ui/menu/shop/SellingPopup.h"

class BaseShopTabItemViewV2;
class Blueprint;

namespace engine {
class LocalisedText;
}

// Sells one currency: glory points, tickets, keys or season points. The template selects the currency. The popup fills
// itself when it is shown.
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

// Sells season points, and also shows the player's rank.
class ScurPurchasingPopupV2 : public CurrencyPurchasingPopup {
 public:
  void OnEnable() override;
  static void Describe(engine::ClassBuilder<ScurPurchasingPopupV2>& is);
};

// Sells copies of a blueprint in packs of up to three sizes. They cost real money if the store has such packs,
// otherwise fragments.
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
