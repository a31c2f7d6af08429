#pragma once

#include <optional>
#include <string>

#include "engine/scene/SceneObject.h"
#include "game/core/types/ItemTypes.h"
#include "game/core/types/ShopCost.h"

// This folder has the shop's window, set packs, the popups that sell currencies and blueprints, and subscriptions.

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

// The price of an offer in real money or in-game currency, with the previous price if it is reduced (template
// "Menu/OfferPrice").
class OfferPriceView : public engine::Component {
 public:
  void Fill(const std::optional<ShopCost>& cost, const std::optional<ShopCost>& prevCost);
  // Returns false if the store has no price for the product. `realDiscount` is in percent.
  bool FillFromStore(const std::string& productId, int realDiscount);

  void OnCreate() override;
  static void Describe(engine::ClassBuilder<OfferPriceView>& is);

 private:
  engine::Ref<SmallPriceViewV2> _price;
  engine::Ref<engine::Text> _oldPrice;  // its parent is hidden if the price is not reduced

  std::string _productId;  // id in the store, whose price may arrive later; empty for in-game currency
  int _realDiscount = 0;
};

// The tags for the discount and for popular offers (template "Menu/OfferMarks").
class DiscountOrHitViewV2 : public engine::Component {
 public:
  void Fill(int discount, PopularityType popularity = PopularityType::Simple);
  static void Describe(engine::ClassBuilder<DiscountOrHitViewV2>& is);

 private:
  engine::Ref<engine::Text> _discount;
  engine::Ref<engine::LocalisedText> _popularity;
  engine::Ref<engine::SceneObject> _discountTag;
  engine::Ref<engine::Image> _popularityTag;
  engine::Ref<UIGradient> _popularityColors;  // the colours of `_popularityTag`
};

// The card of an offer of currency, premium or blueprint copies (template "Menu/Offer"). A click buys it.
class BaseShopTabItemViewV2 : public engine::Component {
 public:
  void Fill(BankPack& pack);  // for real money
  void Fill(BankCurExchangePack& pack);
  void Fill(BankPremium& premium);
  void Fill(BankCurExchangePack& rate, int count);  // `count` times the pack
  void Fill(Blueprint& blueprint, int count);       // `count` copies, for in-game currency
  // `onBought` is called after each successful purchase for real money.
  void InitCallbacks(engine::Callback<> onBought) { _onBought = std::move(onBought); }

  void OnItemClicked() { _buy(); }
  // Buys `count` times the pack after the player has confirmed the price.
  static void Exchange(BankCurExchangePack& rate, int count);
  static void Describe(engine::ClassBuilder<BaseShopTabItemViewV2>& is);

 private:
  void ShowSeasonRanks(int points);
  void SellInStore(const std::string& productId, int realDiscount);
  // `bonus` is displayed beside the amount as "+{bonus}".
  void Show(std::string_view nameTerm, engine::Sprite* picture, const std::string& amount, int bonus = 0);

  engine::Ref<engine::LocalisedText> _nameLocLabel;
  engine::Ref<engine::Image> _icoTex;
  engine::Ref<engine::Text> _amount, _bonus;
  engine::Ref<OfferPriceView> _buyBtnPriceView;
  engine::Ref<DiscountOrHitViewV2> _discountOrHitView;
  engine::Callback<> _buy, _onBought;
};
