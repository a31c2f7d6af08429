/*
 * Keeps a constant table with one row per currency, from which prices, sprites and analytics names
 * are looked up. The row's position is the key, so the rows must stay in the order of
 * ShopCost::Currency. A missing row at the end still compiles, but leaves an entry of zeros whose
 * amount pointer is null.
 */
#include "game/core/types/Currencies.h"

#include <array>

#include "game/core/services/StaticAndConstItems.h"

namespace {

using namespace StaticAndConstItems;
using enum ShopCost::Currency;
using Rarity = ItemRarityType;
using Source = CurrencyInfo::Source;

// The sprite names are older than the currencies' names: "gold" means credits, and "gems" means gold. Currencies
// without sprites of their own use those of PVPCur (keys).
constexpr std::array<CurrencyInfo, ShopCost::kCurrencies> kCurrencies = {{
    {VCur, &ShopCost::VCost, "vcur", GoldSpriteName, PrevGoldSpriteName, SilverBuyBtnSpriteName, Rarity::COMMON},
    {RCur, &ShopCost::RCost, "rcur", GemsSpriteName, PrevGemSpriteName, GoldBuyBtnSpriteName, Rarity::EPIC},
    {PVPCur, &ShopCost::PCost, "pcur", KeySpriteName, PrevKeySpriteName, KeysBuyBtnSpriteName, Rarity::RARE},
    {SCur, &ShopCost::SCost, "scur", SeasonPointsSpriteName, PrevSeasonPointsSpriteName, SeasonPointsBuyBtnSpriteName,
     Rarity::COMMON},
    {BCur, &ShopCost::BCost, "bcur", FragmentBpSpriteName, PrevFragmentBpSpriteName, FragmentBpBuyBtnSpriteName,
     Rarity::COMMON, Source::SellBlueprints},
    {GCur, &ShopCost::GCost, "gcur", GloryPointSpriteName, PrevGloryPointSpriteName, GloryBuyBtnSpriteName,
     Rarity::EPIC, Source::GloryPointsPopup},
    {TCur, &ShopCost::TCost, "tcur", KeySpriteName, PrevKeySpriteName, KeysBuyBtnSpriteName, Rarity::COMMON},
    {ACur, &ShopCost::ACost, "acur", ACurSpriteName, PrevACurSpriteName, ACurBuyBtnSpriteName, Rarity::SUPREME},
    {DCur, &ShopCost::DCost, "dcur", KeySpriteName, PrevKeySpriteName, KeysBuyBtnSpriteName, Rarity::COMMON},
    {FCur, &ShopCost::FCost, "fcur", KeySpriteName, PrevKeySpriteName, KeysBuyBtnSpriteName, Rarity::COMMON},
}};

}  // namespace

const CurrencyInfo& CurrencyInfo::Of(ShopCost::Currency currency) {
  // The enum's number is the index: PVPCur is 2 and gets the third row. A number outside 0 to 9
  // makes at() throw; a negative one becomes a huge size_t and throws too.
  return kCurrencies.at(static_cast<size_t>(currency));
}

std::span<const CurrencyInfo> CurrencyInfo::All() {
  return kCurrencies;
}
