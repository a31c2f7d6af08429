/*
 * Keeps the player's balances in one array indexed by Currency and adds or subtracts prices. A
 * price reaches the array through SetBalance, which stores the amount and then raises that
 * currency's event, whereas ParseBalances replaces the whole array without an event. The overloads
 * without a count check the whole price before the first balance changes, so a price that is too
 * large throws and leaves the balances as they were.
 */
#include <limits>
#include <stdexcept>

#include "game/profile/user/LocalUser.h"

using namespace engine;

namespace {

using Currency = ShopCost::Currency;

// The order in which the balances are changed and their events raised.
constexpr Currency kPriceOrder[] = {Currency::VCur, Currency::RCur, Currency::PVPCur, Currency::TCur, Currency::BCur,
                                    Currency::GCur, Currency::ACur, Currency::DCur,   Currency::FCur, Currency::SCur};

void CheckRange(const ShopCost& cost) {
  for (const Currency currency : kPriceOrder) {
    if (cost.Amount(currency) > static_cast<uint32_t>(std::numeric_limits<int>::max()))
      throw std::overflow_error("[LocalUser] No balance can hold this price: " + cost.ToString());
  }
}

// Subtracts amounts of credits, gold, keys and BCur, in this order. The last ones may be left out.
void SubFirst(std::initializer_list<uint32_t> amounts) {
  // Has four entries, which is the largest number of amounts a caller may pass, because the loop
  // below advances through both lists together.
  static constexpr Currency kOrder[] = {Currency::VCur, Currency::RCur, Currency::PVPCur, Currency::BCur};
  for (const uint32_t amount : amounts) CheckRange({.VCost = amount});
  const Currency* currency = kOrder;
  for (const uint32_t amount : amounts) {
    // Unsigned, because signed overflow would be undefined: a balance of 5 minus 7 gives
    // 4294967294, which is stored as -2.
    LocalUser::SetBalance(*currency, static_cast<int>(static_cast<uint32_t>(LocalUser::Balance(*currency)) - amount));
    ++currency;
  }
}

}  // namespace

void LocalUser::ParseBalances(const Document::JSON_BaseInfo& info) {
  // This order must match the numeric values of Currency, because SetBalance uses them as the
  // index.
  _balances = {info.vcur, info.rcur, info.pcur, info.scur, info.bcur,
               info.gcur, info.tcur, info.acur, info.dcur, info.fcur};
}

void LocalUser::SetBalance(Currency currency, int amount) {
  static constexpr const Event<>* kEvents[ShopCost::kCurrencies] = {
      &OnVCurAmountChangedEvent,         &OnRCurAmountChangedEvent, &OnPVPCurAmountChangedEvent,
      &OnSeasonPointsAmountChangedEvent, &OnBCurAmountChangedEvent, &OnGCurAmountChangedEvent,
      &OnTCurAmountChangedEvent,         &OnACurAmountChangedEvent, &OnDCurAmountChangedEvent,
      &OnFCurAmountChangedEvent};
  _balances[static_cast<int>(currency)] = amount;
  // Raised after the store, so that handlers read the new amount. For a price in several
  // currencies, the later balances are still the old ones at this moment.
  kEvents[static_cast<int>(currency)]->Raise();
}

void LocalUser::SubShopCost(const ShopCost& cost) {
  CheckRange(cost);
  SubShopCost(cost, 1);
}

void LocalUser::GaveShopCost(const ShopCost& cost) {
  CheckRange(cost);
  GaveShopCost(cost, 1);
}

void LocalUser::SubShopCost(uint32_t money, uint32_t gem) {
  SubFirst({money, gem});
}

void LocalUser::SubShopCost(uint32_t money, uint32_t gem, uint32_t keys) {
  SubFirst({money, gem, keys});
}

void LocalUser::SubShopCost(uint32_t money, uint32_t gem, uint32_t keys, uint32_t bcur) {
  SubFirst({money, gem, keys, bcur});
}

void LocalUser::SubShopCost(const ShopCost& cost, int count) {
  GaveShopCost(cost, -count);
}

void LocalUser::GaveShopCost(const ShopCost& cost, int count) {
  // Unsigned, so that a balance that exceeds its range wraps around, as on the server.
  for (const Currency currency : kPriceOrder) {
    // With a balance of 100, a price of 30 and a count of -2, the product wraps to 4294967236 and
    // the sum to 40.
    const uint32_t amount =
        static_cast<uint32_t>(Balance(currency)) + cost.Amount(currency) * static_cast<uint32_t>(count);
    // Also runs for currencies that the price does not contain, so their events are raised with an
    // unchanged balance.
    SetBalance(currency, static_cast<int>(amount));
  }
}
