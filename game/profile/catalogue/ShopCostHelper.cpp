/*
 * Calculates with prices that can hold amounts in several currencies, and compares them with the
 * player's balances. FirstWithAmount picks a single currency by priority, for icons, displayed
 * amounts and CanBuyCheck. MakePrice treats each currency separately, for sums, multiples and
 * missing amounts. The balances are only read here.
 */
#include "game/profile/catalogue/ShopCostHelper.h"

#include <algorithm>
#include <initializer_list>

#include "game/profile/user/LocalUser.h"

namespace ShopCostHelper {

namespace {

using enum Currency;

constexpr Currency kPriceCurrencies[] = {VCur, RCur, PVPCur, SCur, BCur, GCur, TCur, ACur};

// The position in `order` is the priority. A price without an amount in any listed currency gives
// PVPCur.
Currency FirstWithAmount(const ShopCost& price, std::initializer_list<Currency> order) {
  const auto found = std::ranges::find_if(order, [&](Currency currency) { return price.Amount(currency) != 0; });
  return found == order.end() ? PVPCur : *found;
}

// Returns a price with the amount `amountOf(currency)` of each currency.
ShopCost MakePrice(const auto& amountOf) {
  ShopCost result;
  for (const Currency currency : kPriceCurrencies) {
    // Limits the amount instead of letting it wrap: 3,000,000,000 twice gives 4,294,967,295, not
    // 1,705,032,704.
    result.*CurrencyInfo::Of(currency).amount =
        static_cast<uint32_t>(std::min<uint64_t>(amountOf(currency), UINT32_MAX));
  }
  return result;
}

// Returns how much of the currency the player lacks. The balance may be negative until the next update from the server.
uint64_t Missing(const ShopCost& price, Currency currency) {
  const int64_t amount = price.Amount(currency);
  // A price of 100 with a balance of -20 lacks 120. An amount of 0 is tested first, because a
  // negative balance would otherwise make a free price look unaffordable.
  return amount == 0 ? 0 : std::max<int64_t>(amount - LocalUser::Balance(currency), 0);
}

}  // namespace

Currency SelectedCurrency(const ShopCost& price) {
  return FirstWithAmount(price, {VCur, RCur, SCur, BCur, GCur, ACur});
}

uint32_t GetSelectedShopPrice(const ShopCost& price) {
  return price.Amount(FirstWithAmount(price, {ACur, TCur, GCur, BCur, SCur, PVPCur, RCur, VCur}));
}

std::string_view GetSelectedShopCostSprite(const ShopCost& price) {
  return CurrencyInfo::Of(SelectedCurrency(price)).icon;
}

std::string_view GetPrevSelectedShopSprite(const ShopCost& price) {
  return CurrencyInfo::Of(FirstWithAmount(price, {VCur, RCur, BCur, SCur, GCur, ACur})).prevIcon;
}

std::string_view GetBuyBtnSelectedCostSprite(const ShopCost& price) {
  return CurrencyInfo::Of(SelectedCurrency(price)).button;
}

ItemRarityType GetCurrencyRarity(Currency currency) {
  // The range is checked first, so that CurrencyInfo::Of is not asked about other values.
  return currency >= VCur && currency <= FCur ? CurrencyInfo::Of(currency).rarity : ItemRarityType::COMMON;
}

bool CanBuyCheck(const ShopCost& price, NotEnoughMoneyBehaviourType behaviourType) {
  const Currency currency = SelectedCurrency(price);
  if (Missing(price, currency) == 0) return true;
  if (behaviourType == NotEnoughMoneyBehaviourType::ShowNoMoneyPopup) OnShowNoMoneyPopup(currency);
  if (behaviourType == NotEnoughMoneyBehaviourType::ShowAppropriateShopTab) {
    OnShowAppropriateShopTab(CurrencyInfo::Of(currency));
  }
  return false;
}

bool IsEnoughMoney(const std::optional<ShopCost>& price) {
  // No price at all counts as not affordable, but a price of zero is affordable.
  return price && GetMissingCost(*price) == ShopCost{};
}

ShopCost GetMissingCost(const ShopCost& price) {
  return MakePrice([&](Currency currency) { return Missing(price, currency); });
}

std::optional<ShopCost> Add(const std::optional<ShopCost>& a, const std::optional<ShopCost>& b) {
  // An empty price is left out of the sum. The result is empty only if both are.
  if (!a || !b) return a ? a : b;
  return MakePrice([&](Currency currency) { return uint64_t{a->Amount(currency)} + b->Amount(currency); });
}

std::optional<ShopCost> Multiply(const std::optional<ShopCost>& price, uint32_t count) {
  if (!price) return {};
  // Widened to 64 bits before multiplying, so that MakePrice sees the full product and can limit
  // it.
  return MakePrice([&](Currency currency) { return uint64_t{price->Amount(currency)} * count; });
}

}  // namespace ShopCostHelper

int BoostersHelper::GetBoosterOfferCount(DurationType durationType) {
  constexpr int kCounts[] = {0, 10, 30, 50, 100};  // index: DurationType
  // A negative value would become a huge index, so the one comparison below covers both ends. The
  // value 2 gives 30, and 5 gives 0.
  const auto index = static_cast<size_t>(durationType);
  return index < std::size(kCounts) ? kCounts[index] : 0;
}
