#pragma once

#include <span>
#include <string_view>

#include "game/core/types/ShopCost.h"

// The properties of a currency. Every rule that depends on the currency is a column of this table.
struct CurrencyInfo {
  // Where the game sends a player who has too little of the currency.
  enum class Source { Shop, SellBlueprints, GloryPointsPopup };

  ShopCost::Currency currency;
  uint32_t ShopCost::*amount;
  const char* key;  // name in analytics
  // Sprites: beside a price, beside a crossed-out price, and the background of the buy button.
  std::string_view icon, prevIcon, button;
  ItemRarityType rarity;  // a reward in this currency has the frame of this rarity
  Source source = Source::Shop;

  static const CurrencyInfo& Of(ShopCost::Currency currency);
  static std::span<const CurrencyInfo> All();  // in the order of ShopCost::Currency
};
