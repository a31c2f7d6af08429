#pragma once

#include <cstdint>
#include <string>

#include "engine/base/Enum.h"
#include "game/core/types/ItemTypes.h"

// The price of anything that can be bought, crafted, sold or upgraded: an amount in each of the game's currencies.
struct ShopCost {
  ENGINE_NESTED_ENUM(Currency, int32_t, VCur, RCur, PVPCur, SCur, BCur, GCur, TCur, ACur, DCur, FCur);
  static constexpr int kCurrencies = 10;

  uint32_t VCost = 0, RCost = 0, PCost = 0, SCost = 0, BCost = 0, GCost = 0, TCost = 0, ACost = 0, DCost = 0, FCost = 0;
  // Prices for a day, a week or a month are no longer used.
  static constexpr DurationType SelectedDuration = DurationType::PERMANENT;

  uint32_t Amount(Currency currency) const;
  bool operator==(const ShopCost&) const = default;
  std::string ToString() const;
};
