#pragma once

#include <cstdint>
#include <optional>

#include "engine/describe/ClassInfo.h"
#include "game/core/types/ShopCost.h"

// A price in the format of the documents. The last letter of each field is its currency: `v` is VCur, `r` is RCur, and
// so on in the order of ShopCost::Currency.
struct JSON_ShopCost {
  uint32_t v = 0, r = 0, p = 0, s = 0, b = 0, g = 0, t = 0, a = 0, d = 0, f = 0;
  // Obsolete prices for renting an item: for a day, a week, a month, and permanently.
  uint32_t t1v = 0, t1r = 0, t1p = 0, t1s = 0, t1b = 0, t1g = 0, t1t = 0, t1a = 0, t1d = 0, t1f = 0;
  uint32_t t7v = 0, t7r = 0, t7p = 0, t7s = 0, t7b = 0, t7g = 0, t7t = 0, t7a = 0, t7d = 0, t7f = 0;
  uint32_t t30v = 0, t30r = 0, t30p = 0, t30s = 0, t30b = 0, t30g = 0, t30t = 0, t30a = 0, t30d = 0, t30f = 0;
  uint32_t tPv = 0, tPr = 0, tPp = 0, tPs = 0, tPb = 0, tPg = 0, tPt = 0, tPa = 0, tPd = 0, tPf = 0;

  // Returns the price in each currency. If the field without a duration (such as `v`) is 0, uses the obsolete price for
  // the longest duration.
  ShopCost ToShopCost() const;
  static void Describe(engine::ClassBuilder<JSON_ShopCost>& is);
};

// Returns nullopt if there is no price.
std::optional<ShopCost> ToShopCost(const std::optional<JSON_ShopCost>& json);
