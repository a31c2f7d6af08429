/*
 * Fills the popups that sell a currency or copies of a blueprint. Each one builds a single list of
 * cards, with packs for real money first and offers for in-game currency after them. A purchase
 * for real money closes the popup through the card's callback, and one for in-game currency
 * through an event of BankManager or ShopManager. SellCopies also lets other menus ask for a
 * blueprint through ItemSources.
 */
#include "game/ui/menu/shop/PurchasingPopups.h"

#include <functional>

#include "engine/ui/Text.h"
#include "game/core/utils/UtilsText.h"
#include "game/profile/catalogue/ShopCostHelper.h"
#include "game/profile/catalogue/ShopManager.h"
#include "game/profile/items/Blueprint.h"
#include "game/profile/items/ItemFamilies.h"
#include "game/profile/user/LocalUser.h"
#include "game/progression/tracks/GroupedSeasonPass.h"
#include "game/records/Reward.h"
#include "game/shop/BankManager.h"
#include "game/ui/menu/items/ItemSources.h"
#include "game/ui/menu/items/StoreCheckout.h"
#include "game/ui/menu/shop/OfferViews.h"
#include "game/uikit/PopupManagerV2.h"
#include "game/uikit/popups/ItemRewardPopups.h"

using namespace engine;

namespace {

// The exchange rate from gold, or null if gold does not buy the currency.
BankCurExchangePack* RateOf(ShopCost::Currency currency) {
  const BankManager& bank = BankManager::Instance();
  // The address matters as well: CurrencyPurchasingPopup compares it with the pack of a finished
  // exchange to recognise its own.
  return currency == ShopCost::Currency::GCur   ? bank.GetCurrecnyExchangeRatePack(CurrencyExchangeGroup::GCur)
         : currency == ShopCost::Currency::SCur ? bank.GetCurrecnyExchangeRatePack(CurrencyExchangeGroup::SCur)
                                                : nullptr;
}

// Whether the player can use this amount. Season points beyond the last rank are worth nothing.
bool IsUseful(ShopCost::Currency currency, int amount) {
  // For other currencies, or without a current pass, the pass stays empty and any amount is
  // useful. In a pass of 50 ranks a player at rank 47 can use up to 3 ranks' worth of points, and
  // larger offers are left out.
  const auto pass = currency == ShopCost::Currency::SCur ? SeasonsManager::Instance().CurrentPass() : std::nullopt;
  return !pass || amount <= (pass->RanksCount() - pass->CurrentRank()) * SeasonsManager::NEEDED_SCUR_PER_LVL;
}

// Opens the popup if the blueprint can be bought, otherwise shows the chests for the item it
// contains. If it has neither, nothing happens.
void SellCopies(Blueprint& blueprint) {
  if (BlueprintsPurchasePopupV2::IsForSale(blueprint)) {
    if (auto* const popup = PopupManagerV2::Instance().Show<BlueprintsPurchasePopupV2>()) popup->Fill(blueprint);
  } else if (blueprint.ContainedItem) {
    ItemSources::ShowChests(*blueprint.ContainedItem);
  }
}
// Being at namespace scope, this subscribes during static initialisation, before any popup exists.
// Nothing reads the variable, hence the attribute.
[[maybe_unused]] const Subscription sellsCopies = ItemSources::OnBlueprintWanted.Add(&SellCopies);

}  // namespace

// --- CurrencyPurchasingPopup and ScurPurchasingPopupV2

ENGINE_DESCRIBE(CurrencyPurchasingPopup) {
  using Self = CurrencyPurchasingPopup;
  is.Base<SellingPopup>();
  is.Fields<&Self::_currency, &Self::_balance, &Self::_grid>();
}

void CurrencyPurchasingPopup::OnEnable() {
  SellingPopup::OnEnable();
  _balance->SetParameter("value", Utils::GetMoneyFormattedStr(LocalUser::Balance(_currency)));
  BankManager& bank = BankManager::Instance();
  // The two kinds of offer need different Fill overloads, and the list needs the total count
  // first. So each offer is collected as a function that fills a card.
  std::vector<std::function<void(BaseShopTabItemViewV2&)>> offers;
  for (const auto& pack : bank.PacksOf(_currency)) {
    if (pack->Enabled && IsUseful(_currency, pack->Count))
      offers.push_back([&pack](BaseShopTabItemViewV2& card) { card.Fill(*pack); });
  }
  // This has to come before the exchange offers are added, while the list still holds only packs
  // for real money.
  _storeNotice->SetActive(!offers.empty());
  if (BankCurExchangePack* const rate = RateOf(_currency)) {
    // Offers the rate once and five times. Each is checked alone, so near the last rank the single
    // one can remain while the fivefold one is dropped.
    for (const int count : {1, 5}) {
      if (!IsUseful(_currency, count * static_cast<int>(ShopCostHelper::GetSelectedShopPrice(rate->RewardCost))))
        continue;
      offers.push_back([rate, count](BaseShopTabItemViewV2& card) { card.Fill(*rate, count); });
    }
  }
  FillList(_grid, static_cast<int>(offers.size()), [&](int index, BaseShopTabItemViewV2& card) {
    offers[index](card);
    card.InitCallbacks({this, &PopupInfoV2::OnCloseBtnClicked});
  });
  // The popup can be enabled more than once, and a second handler would otherwise be added each
  // time.
  bank.OnExcahngeMoneyRequestDone.RemoveReceiver(*this);
  bank.OnExcahngeMoneyRequestDone.Add(this, [this](BankCurExchangePack& pack, bool isBought) {
    // The event also reports exchanges of other packs. Only a successful one at this popup's own
    // rate closes it.
    if (isBought && &pack == RateOf(_currency)) Destroy();
  });
}

ENGINE_DESCRIBE(ScurPurchasingPopupV2) {
  is.Base<CurrencyPurchasingPopup>();
}

void ScurPurchasingPopupV2::OnEnable() {
  CurrencyPurchasingPopup::OnEnable();
  const auto pass = SeasonsManager::Instance().CurrentPass();
  // The rank is one more parameter of the text that the base class has just filled. Without a pass
  // the player counts as rank 1.
  _balance->SetParameter("RANK", pass && pass->IsMaxRanked() ? "MAX" : ToText(pass ? pass->CurrentRank() : 1));
}

// --- BlueprintsPurchasePopupV2

ENGINE_DESCRIBE(BlueprintsPurchasePopupV2) {
  using Self = BlueprintsPurchasePopupV2;
  is.Base<SellingPopup>();
  is.Fields<&Self::_bpProgressParams, &Self::_offers>();
}

bool BlueprintsPurchasePopupV2::IsForSale(const Blueprint& bp) {
  // These are the two sources that Fill draws its cards from, so a blueprint that passes here gets
  // at least one card.
  return BankManager::FindPack(BankManager::Instance().Blueprints, bp.ID) ||
         ShopCostHelper::GetSelectedShopPrice(bp.BuyCost) != 0;
}

void BlueprintsPurchasePopupV2::Fill(Blueprint& bp) {
  // Remembers the number of copies at this moment, so that the reward popup can show the
  // difference: 12 before and 20 after gives 8. Purchases of other blueprints are ignored.
  const auto onEnd = [this, wanted = &bp, before = bp.CurrentCount()](Blueprint& bought, bool isBought) {
    if (!isBought || &bought != wanted) return;
    const int count = bought.CurrentCount() - before;
    // The count is taken before this, and the code after it uses nothing of the closed popup.
    Destroy();
    auto* const popup = PopupManagerV2::Instance().Show<BuyedItemRewardPopup>();
    if (popup) popup->Fill({.kind = Reward::Kind::Blueprint, .id = bought.ID, .count = count});
  };
  ShopManager::Instance().OnBlueprintsPurchaseRequestDone.Add(this, onEnd);

  std::vector<BankPack*> packs;
  for (const auto& pack : BankManager::Instance().Blueprints) {
    if (pack->ID == bp.ID) packs.push_back(pack.get());
  }
  _storeNotice->SetActive(!packs.empty());
  constexpr DurationType kSizes[] = {DurationType::DAY, DurationType::WEEK, DurationType::MONTH};
  const bool isSoldInGame = ShopCostHelper::GetSelectedShopPrice(bp.BuyCost) != 0;
  // With an in-game price there are always three cards, and store packs take the first places. One
  // pack gives one card for real money, then the week and month sizes for in-game currency.
  // Without such a price there are only as many cards as packs, up to three.
  const auto count = isSoldInGame ? std::size(kSizes) : std::min(packs.size(), std::size(kSizes));
  // Fewer packs than cards means that some cards cost fragments, so the text then mentions the
  // player's fragments too.
  _bpProgressParams->SetTerm(packs.size() < count ? "Shop/txtCopiesAndFragments" : "Shop/txtCopiesOwned");
  _bpProgressParams->SetParameter("value", ToText(bp.CurrentCount()));
  _bpProgressParams->SetParameter("value2", ToText(bp.BlueprintsNeededCountToNextNotBuyedUpgrade()));
  _bpProgressParams->SetParameter("FRAGMENTS",
                                  Utils::GetMoneyFormattedStr(LocalUser::Balance(ShopCost::Currency::BCur)));
  FillList(_offers, static_cast<int>(count), [&](size_t index, BaseShopTabItemViewV2& card) {
    if (index < packs.size()) {
      card.Fill(*packs[index]);
    } else {
      card.Fill(bp, ShopManager::GetBlueprintsCountByDurationType(kSizes[index]));
    }
    card.InitCallbacks({this, &PopupInfoV2::OnCloseBtnClicked});
  });
}
