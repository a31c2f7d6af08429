#pragma once

#include <optional>
#include <string_view>

#include "engine/scene/SceneObject.h"
#include "game/core/types/ShopCost.h"

namespace engine {
class Button;
class Image;
class LocalisedText;
class Text;
}  // namespace engine

// A price on the button that pays it: "Kit/Price". Whoever holds it hears the button, and asks the shop.
class BigPriceViewV2 : public engine::Component {
 public:
  // Hidden without a price, and for a price of nothing unless zeros are wanted. `isPrev`: it is the one from before a
  // sale.
  virtual void FillWithInGameCurrency(const std::optional<ShopCost>& sc, bool isPrev, bool showLabelsWithZeros);
  virtual void FillWithRealCurrency(std::string_view realCurrencyPrice);  // as the store writes it

  engine::Button* Btn() const;
  void SetButtonEnabled(bool enabled);
  void SetCurrencySpriteState(bool active);
  void SetViewsState(bool active) { Owner().SetActive(active); }

  static void Describe(engine::ClassBuilder<BigPriceViewV2>& is);

 protected:
  virtual uint32_t GetPrice(const ShopCost& sc) const;
  virtual void PrepareButtonView(const ShopCost& sc, bool isPrev);
  // An empty name hides its image.
  void ShowSprites(std::string_view currencySpriteName, std::string_view backgroundSpriteName);

 private:
  void ShowColors(ShopCost::Currency currency);

  // Each may be missing.
  engine::Ref<engine::Button> _btn;
  engine::Ref<engine::Image> _currencySprite, _currencyBackgroundSprite, _priceGlow;
  engine::Ref<engine::Text> _priceLabel;
  bool _changeColor = false;  // the glow has the currency's colour
  bool _priceColor = false;   // and so has the figure, which is else white
  engine::Color _vcurColor = engine::Color::FromBytes(0xAD, 0xD9, 0xCD), _rcurColor;
  engine::Color _pcurColor = engine::Color::FromBytes(0x64, 0x3F, 0xA3),
                _bcurColor = engine::Color::FromBytes(0xFB, 0xC9, 0x00);
};

// For packs of blueprints, which cost credits or else gold.
class BlueprintPurchaseBigPriceViewV2 : public BigPriceViewV2 {
 public:
  void InitDurationType(DurationType dt) { _dt = dt; }
  static void Describe(engine::ClassBuilder<BlueprintPurchaseBigPriceViewV2>& is);

 protected:
  uint32_t GetPrice(const ShopCost& sc) const override;
  void PrepareButtonView(const ShopCost& sc, bool isPrev) override;

 private:
  DurationType _dt = DurationType::NONE;
};

// For grenades: it also says how many the price buys.
class GrenadeBigPriceViewV2 : public BigPriceViewV2 {
 public:
  void FillWithInGameCurrency(const std::optional<ShopCost>& sc, bool isPrev, bool showLabelsWithZeros) override;
  static void Describe(engine::ClassBuilder<GrenadeBigPriceViewV2>& is);

 private:
  engine::Ref<engine::LocalisedText> _countToBuyParams;
};
