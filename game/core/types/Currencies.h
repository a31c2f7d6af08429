#pragma once

#include <span>
#include <string_view>

#include "game/core/types/ShopCost.h"

// What the game knows of one currency. Every rule about currencies is a column of this table.
struct CurrencyInfo {
  // Where a player who is short of it is sent.
  enum class Source { Shop, SellBlueprints, GloryPointsPopup };

  ShopCost::Currency currency;
  uint32_t ShopCost::*amount;
  const char* key;  // in analytics
  // Sprites: beside a price, beside one that is struck through, and behind the button that buys.
  std::string_view icon, prevIcon, button;
  ItemRarityType rarity;  // of its frame as a reward
  Source source = Source::Shop;

  static const CurrencyInfo& Of(ShopCost::Currency currency);
  static std::span<const CurrencyInfo> All();  // in the order of ShopCost::Currency
};
