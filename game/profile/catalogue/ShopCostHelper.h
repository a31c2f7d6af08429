#pragma once

#include <optional>
#include <string_view>

#include "engine/base/Event.h"
#include "game/core/types/Currencies.h"

// Helpers for price tags and purchase buttons. Nearly every price is in one currency. If a price has several, most
// functions use only one of them, and not all functions choose the same one.
namespace ShopCostHelper {

using Currency = ShopCost::Currency;

// --- Displaying a price
Currency SelectedCurrency(const ShopCost& price);  // PVPCur (keys) for an empty price
uint32_t GetSelectedShopPrice(const ShopCost& price);
// The price of a grenade or a booster in credits (`getCoins`) or gold.
inline uint32_t GetShopPriceByDurationType(const ShopCost& price, DurationType, bool getCoins) {
  return getCoins ? price.VCost : price.RCost;
}
std::string_view GetSelectedShopCostSprite(const ShopCost& price);
std::string_view GetPrevSelectedShopSprite(const ShopCost& price);
std::string_view GetBuyBtnSelectedCostSprite(const ShopCost& price);
ItemRarityType GetCurrencyRarity(Currency currency);

// --- Paying a price
// The price of a pack of grenades or boosters: in credits if it has such a price, otherwise in gold.
inline ShopCost GetConsumablePrice(const ShopCost& price) {
  return price.VCost != 0 ? ShopCost{.VCost = price.VCost} : ShopCost{.RCost = price.RCost};
}
ENGINE_ENUM(NotEnoughMoneyBehaviourType, int32_t, None, ShowNoMoneyPopup, ShowAppropriateShopTab);
// Returns whether the player has enough of the selected currency. If not, raises OnShowNoMoneyPopup or
// OnShowAppropriateShopTab, depending on `behaviourType`.
bool CanBuyCheck(const ShopCost& price, NotEnoughMoneyBehaviourType behaviourType);
inline engine::Event<Currency> OnShowNoMoneyPopup;
// The argument is the currency that the player lacks. CurrencyInfo::source tells where to get more of it.
inline engine::Event<const CurrencyInfo&> OnShowAppropriateShopTab;
// The purchase that a confirmation popup describes.
struct PurchaseQuestion {
  std::string name;        // name of the item or offer
  bool isNameTerm = true;  // false: `name` is shown without translation
  ShopCost price;
  ItemRarityType rarity = ItemRarityType::COMMON;
};
// Raised to ask the player to confirm a purchase. The callback receives the answer.
inline engine::Event<const PurchaseQuestion&, const engine::Callback<bool>&> OnConfirmationWanted;

// These two functions check all currencies of the price except DCur and FCur, and show nothing to the player.
bool IsEnoughMoney(const std::optional<ShopCost>& price);  // false without a price
ShopCost GetMissingCost(const ShopCost& price);

// --- Arithmetic with prices. DCur and FCur are left out. Amounts saturate instead of overflowing.
std::optional<ShopCost> Add(const std::optional<ShopCost>& a, const std::optional<ShopCost>& b);
std::optional<ShopCost> Multiply(const std::optional<ShopCost>& price, uint32_t count);

}  // namespace ShopCostHelper

namespace BoostersHelper {

// The number of grenades or boosters in one purchase.
int GetBoosterOfferCount(DurationType durationType);

}  // namespace BoostersHelper
