#pragma once

#include <optional>
#include <string>

#include "engine/scene/SceneObject.h"
#include "game/core/types/ItemTypes.h"
#include "game/core/types/ShopCost.h"

// This folder is the shop: its window, the packs, what sells a currency or copies of a blueprint, and subscriptions.

class BankCurExchangePack;
class BankPack;
class BankPremium;
class Blueprint;
class SmallPriceViewV2;
class UIGradient;

namespace engine {
class Image;
class LocalisedText;
class Sprite;
class Text;
}  // namespace engine

// What an offer costs, in the store or in the game, and what it cost before its sale: "Menu/OfferPrice".
class OfferPriceView : public engine::Component {
 public:
  void Fill(const std::optional<ShopCost>& cost, const std::optional<ShopCost>& prevCost);
  // False for what the store sells without a price. `realDiscount`: the percent by which it is cheaper than usual.
  bool FillFromStore(const std::string& productId, int realDiscount);

  void OnCreate() override;
  static void Describe(engine::ClassBuilder<OfferPriceView>& is);

 private:
  engine::Ref<SmallPriceViewV2> _price;
  engine::Ref<engine::Text> _oldPrice;  // hides with its parent

  std::string _productId;  // of the store; it may not know its price yet
  int _realDiscount = 0;
};

// The discount, the one red thing in the shop, and the word that recommends an offer: "Menu/OfferMarks".
class DiscountOrHitViewV2 : public engine::Component {
 public:
  void Fill(int discount, PopularityType popularity = PopularityType::Simple);
  static void Describe(engine::ClassBuilder<DiscountOrHitViewV2>& is);

 private:
  engine::Ref<engine::Text> _discount;
  engine::Ref<engine::LocalisedText> _popularity;
  engine::Ref<engine::SceneObject> _discountTag;
  engine::Ref<engine::Image> _popularityTag;
  engine::Ref<UIGradient> _popularityColors;  // of the tag
};

// One offer of a currency or of premium: a tall card, whose heap grows with the amount. A click buys: "Menu/Offer".
class BaseShopTabItemViewV2 : public engine::Component {
 public:
  void Fill(BankPack& pack);  // for real money
  void Fill(BankCurExchangePack& pack);
  void Fill(BankPremium& premium);
  void Fill(BankCurExchangePack& rate, int count);  // so many times the pack
  void Fill(Blueprint& blueprint, int count);       // copies, in the game
  // Hears of each purchase in the store that this card has made.
  void InitCallbacks(engine::Callback<> onBought) { _onBought = std::move(onBought); }

  void OnItemClicked() { _buy(); }
  // So many times the pack, once the player has agreed to the price.
  static void Exchange(BankCurExchangePack& rate, int count);
  static void Describe(engine::ClassBuilder<BaseShopTabItemViewV2>& is);

 private:
  void ShowSeasonRanks(int points);
  void SellInStore(const std::string& productId, int realDiscount);
  // `bonus` is added to the amount.
  void Show(std::string_view nameTerm, engine::Sprite* picture, const std::string& amount, int bonus = 0);

  engine::Ref<engine::LocalisedText> _nameLocLabel;
  engine::Ref<engine::Image> _icoTex;
  engine::Ref<engine::Text> _amount, _bonus;
  engine::Ref<OfferPriceView> _buyBtnPriceView;
  engine::Ref<DiscountOrHitViewV2> _discountOrHitView;
  engine::Callback<> _buy, _onBought;
};
