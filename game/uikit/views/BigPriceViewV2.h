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

// A button with a price (template "Kit/Price"). Its owner handles the click and makes the purchase.
class BigPriceViewV2 : public engine::Component {
 public:
  // Hidden if there is no price, or if it is 0 and `showLabelsWithZeros` is false. `isPrev`: shows the price before a
  // sale.
  virtual void FillWithInGameCurrency(const std::optional<ShopCost>& sc, bool isPrev, bool showLabelsWithZeros);
  // `realCurrencyPrice` is a text that the store has formatted.
  virtual void FillWithRealCurrency(std::string_view realCurrencyPrice);

  engine::Button* Btn() const;
  void SetButtonEnabled(bool enabled);
  void SetCurrencySpriteState(bool active);
  void SetViewsState(bool active) { Owner().SetActive(active); }

  static void Describe(engine::ClassBuilder<BigPriceViewV2>& is);

 protected:
  virtual uint32_t GetPrice(const ShopCost& sc) const;
  virtual void PrepareButtonView(const ShopCost& sc, bool isPrev);
  // An empty name hides the image.
  void ShowSprites(std::string_view currencySpriteName, std::string_view backgroundSpriteName);

 private:
  void ShowColors(ShopCost::Currency currency);

  // Each may be null.
  engine::Ref<engine::Button> _btn;
  engine::Ref<engine::Image> _currencySprite, _currencyBackgroundSprite, _priceGlow;
  engine::Ref<engine::Text> _priceLabel;
  bool _changeColor = false;  // tints the glow with the currency's colour
  bool _priceColor = false;   // tints the number with the currency's colour; otherwise it is white
  engine::Color _vcurColor = engine::Color::FromBytes(0xAD, 0xD9, 0xCD), _rcurColor;
  engine::Color _pcurColor = engine::Color::FromBytes(0x64, 0x3F, 0xA3),
                _bcurColor = engine::Color::FromBytes(0xFB, 0xC9, 0x00);
};

// The price of a pack of blueprints, in credits or gold.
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

// The price of grenades. Also shows how many of them the price includes.
class GrenadeBigPriceViewV2 : public BigPriceViewV2 {
 public:
  void FillWithInGameCurrency(const std::optional<ShopCost>& sc, bool isPrev, bool showLabelsWithZeros) override;
  static void Describe(engine::ClassBuilder<GrenadeBigPriceViewV2>& is);

 private:
  engine::Ref<engine::LocalisedText> _countToBuyParams;
};
