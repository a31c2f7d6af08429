/*
 * Reads one amount of a price through the member pointer in the currency's table row, so RCur
 * yields RCost, and prints all ten amounts.
 */
#include "game/core/types/ShopCost.h"

#include "engine/base/Format.h"
#include "game/core/types/Currencies.h"

uint32_t ShopCost::Amount(Currency currency) const {
  return this->*CurrencyInfo::Of(currency).amount;
}

std::string ShopCost::ToString() const {
  return engine::Format(
      "[ShopCost P] VCost={0} RCost={1} PCost={2} SCost={3} BCost={4} GCost={5} TCost={6} ACost={7} DCost={8} "
      "FCost={9}",
      VCost, RCost, PCost, SCost, BCost, GCost, TCost, ACost, DCost, FCost);
}
