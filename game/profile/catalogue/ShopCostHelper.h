#pragma once

#include <optional>
#include <string_view>

#include "engine/base/Event.h"
#include "game/core/types/Currencies.h"

// What price tags and purchase buttons ask of a price. Nearly every price is in one currency; for the others, each
// question has its own order in which the currencies count.
namespace ShopCostHelper {

using Currency = ShopCost::Currency;

// --- Showing it
Currency SelectedCurrency(const ShopCost& price);  // keys for a price of nothing
uint32_t GetSelectedShopPrice(const ShopCost& price);
// Of a grenade or a booster, which may be paid in either.
inline uint32_t GetShopPriceByDurationType(const ShopCost& price, DurationType, bool getCoins) {
  return getCoins ? price.VCost : price.RCost;
}
std::string_view GetSelectedShopCostSprite(const ShopCost& price);
std::string_view GetPrevSelectedShopSprite(const ShopCost& price);
std::string_view GetBuyBtnSelectedCostSprite(const ShopCost& price);
ItemRarityType GetCurrencyRarity(Currency currency);

// --- Paying it
// A pack of grenades or boosters is paid in credits where it has such a price, and else in gold.
inline ShopCost GetConsumablePrice(const ShopCost& price) {
  return price.VCost != 0 ? ShopCost{.VCost = price.VCost} : ShopCost{.RCost = price.RCost};
}
ENGINE_ENUM(NotEnoughMoneyBehaviourType, int32_t, None, ShowNoMoneyPopup, ShowAppropriateShopTab);
// Whether the player has enough of the selected currency; if not, the menu hears of it as the caller wants.
bool CanBuyCheck(const ShopCost& price, NotEnoughMoneyBehaviourType behaviourType);
inline engine::Event<Currency> OnShowNoMoneyPopup;
inline engine::Event<const CurrencyInfo&> OnShowAppropriateShopTab;  // `source` says where to go
// The player is to be asked whether he pays the price; the callback hears his answer.
struct PurchaseQuestion {
  std::string name;        // of what he buys
  bool isNameTerm = true;  // or it is shown as it is
  ShopCost price;
  ItemRarityType rarity = ItemRarityType::COMMON;
};
inline engine::Event<const PurchaseQuestion&, const engine::Callback<bool>&> OnConfirmationWanted;

// These go by every currency that is for sale, and show nothing.
bool IsEnoughMoney(const std::optional<ShopCost>& price);  // false without a price
ShopCost GetMissingCost(const ShopCost& price);

// --- Reckoning, in the same currencies. An amount that would be too large stays at the largest.
std::optional<ShopCost> Add(const std::optional<ShopCost>& a, const std::optional<ShopCost>& b);
std::optional<ShopCost> Multiply(const std::optional<ShopCost>& price, uint32_t count);

}  // namespace ShopCostHelper

namespace BoostersHelper {

// How many grenades or boosters one purchase gives.
int GetBoosterOfferCount(DurationType durationType);

}  // namespace BoostersHelper
