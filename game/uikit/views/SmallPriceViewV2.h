#pragma once

#include <optional>
#include <string_view>

#include "engine/scene/SceneObject.h"
#include "game/core/types/ShopCost.h"

namespace engine {
class Image;
class Text;
}  // namespace engine

// The price on an item's card (template "Kit/SmallPrice").
class SmallPriceViewV2 : public engine::Component {
 public:
  // Returns whether the price is visible. It is hidden if `sc` is empty, and for a price of 0 unless
  // `showLabelsWithZeros` is true.
  bool Fill(const std::optional<ShopCost>& sc, bool isPrev, bool showLabelsWithZeros);
  void FillReal(std::string_view price);  // `price` is a text that the store has formatted
  void SetViewsState(bool active) { Owner().SetActive(active); }

  static void Describe(engine::ClassBuilder<SmallPriceViewV2>& is);

 private:
  void SetBtnBgSprite(std::string_view spriteName);

  engine::Ref<engine::Image> _background, _currencySprite;
  engine::Ref<engine::Text> _priceLabel;
  engine::Color _currencyLabelColor = engine::Color::FromBytes(0x29, 0x32, 0x3D), _realLabelColor;
};

// The price before a sale, struck through (template "Kit/OldPrice"). Hidden if there is no sale.
class SaleOldPriceViewV2 : public engine::Component {
 public:
  void Fill(const std::optional<ShopCost>& prevCost);
  static void Describe(engine::ClassBuilder<SaleOldPriceViewV2>& is);

 private:
  engine::Ref<engine::Text> _saleOldPriceLabel;
};
