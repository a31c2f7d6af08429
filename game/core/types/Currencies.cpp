#include "game/core/types/Currencies.h"

#include <array>

#include "game/core/services/StaticAndConstItems.h"

namespace {

using namespace StaticAndConstItems;
using enum ShopCost::Currency;
using enum ItemRarityType;
using Source = CurrencyInfo::Source;

// The sprites' names are older than the currencies': "gold" is credits, "gems" are gold. A currency without sprites of
// its own shows those of the keys.
constexpr std::array<CurrencyInfo, ShopCost::kCurrencies> kCurrencies = {{
    {VCur, &ShopCost::VCost, "vcur", GoldSpriteName, PrevGoldSpriteName, SilverBuyBtnSpriteName, COMMON},
    {RCur, &ShopCost::RCost, "rcur", GemsSpriteName, PrevGemSpriteName, GoldBuyBtnSpriteName, EPIC},
    {PVPCur, &ShopCost::PCost, "pcur", KeySpriteName, PrevKeySpriteName, KeysBuyBtnSpriteName, RARE},
    {SCur, &ShopCost::SCost, "scur", SeasonPointsSpriteName, PrevSeasonPointsSpriteName, SeasonPointsBuyBtnSpriteName,
     COMMON},
    {BCur, &ShopCost::BCost, "bcur", FragmentBpSpriteName, PrevFragmentBpSpriteName, FragmentBpBuyBtnSpriteName, COMMON,
     Source::SellBlueprints},
    {GCur, &ShopCost::GCost, "gcur", GloryPointSpriteName, PrevGloryPointSpriteName, GloryBuyBtnSpriteName, EPIC,
     Source::GloryPointsPopup},
    {TCur, &ShopCost::TCost, "tcur", KeySpriteName, PrevKeySpriteName, KeysBuyBtnSpriteName, COMMON},
    {ACur, &ShopCost::ACost, "acur", ACurSpriteName, PrevACurSpriteName, ACurBuyBtnSpriteName, SUPREME},
    {DCur, &ShopCost::DCost, "dcur", KeySpriteName, PrevKeySpriteName, KeysBuyBtnSpriteName, COMMON},
    {FCur, &ShopCost::FCost, "fcur", KeySpriteName, PrevKeySpriteName, KeysBuyBtnSpriteName, COMMON},
}};

}  // namespace

const CurrencyInfo& CurrencyInfo::Of(ShopCost::Currency currency) {
  return kCurrencies.at(static_cast<size_t>(currency));
}

std::span<const CurrencyInfo> CurrencyInfo::All() {
  return kCurrencies;
}
