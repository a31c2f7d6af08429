#pragma once

#include <optional>
#include <string_view>

#include "engine/scene/SceneObject.h"
#include "game/core/types/ShopCost.h"

namespace engine {
class Image;
class Text;
}  // namespace engine

// The price on an item's card: "Kit/SmallPrice".
class SmallPriceViewV2 : public engine::Component {
 public:
  // Whether it shows: not without a price, nor for a price of nothing unless zeros are wanted.
  bool Fill(const std::optional<ShopCost>& sc, bool isPrev, bool showLabelsWithZeros);
  void FillReal(std::string_view price);  // as the store writes it
  void SetViewsState(bool active) { Owner().SetActive(active); }

  static void Describe(engine::ClassBuilder<SmallPriceViewV2>& is);

 private:
  void SetBtnBgSprite(std::string_view spriteName);

  engine::Ref<engine::Image> _background, _currencySprite;
  engine::Ref<engine::Text> _priceLabel;
  engine::Color _currencyLabelColor = engine::Color::FromBytes(0x29, 0x32, 0x3D), _realLabelColor;
};

// What an item cost before its sale, struck through: "Kit/OldPrice". Hidden where there is no sale.
class SaleOldPriceViewV2 : public engine::Component {
 public:
  void Fill(const std::optional<ShopCost>& prevCost);
  static void Describe(engine::ClassBuilder<SaleOldPriceViewV2>& is);

 private:
  engine::Ref<engine::Text> _saleOldPriceLabel;
};
