/*
 * Fills the cards of the shop's offers, with their price and their tags. Each OfferCard::Fill
 * overload reduces one kind of offer to the same parts: name, picture and amount through Show, the
 * tags, the price, and a `_buy` callback that a later click runs. Offers for real money go through
 * SellInStore, which asks the store for the price, while the others pass a ShopCost to
 * OfferPriceView::Fill. Cards can be filled again with another offer, so each Fill sets these
 * parts anew.
 */
#include "game/ui/menu/shop/OfferViews.h"

#include "engine/text/Localisation.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "engine/ui/Theme.h"
#include "game/core/utils/UtilsText.h"
#include "game/profile/catalogue/ShopCostHelper.h"
#include "game/profile/catalogue/ShopManager.h"
#include "game/profile/items/Blueprint.h"
#include "game/progression/tracks/SeasonsManager.h"
#include "game/records/Reward.h"
#include "game/shop/BankManager.h"
#include "game/shop/store/InAppPurchasesManager.h"
#include "game/ui/menu/items/StoreCheckout.h"
#include "game/uikit/PopupManagerV2.h"
#include "game/uikit/UIUtils.h"
#include "game/uikit/views/RewardLook.h"
#include "game/uikit/views/SmallPriceViewV2.h"
#include "game/uikit/views/UIGradient.h"

using namespace engine;
using OfferCard = BaseShopTabItemViewV2;

// --- OfferPriceView

ENGINE_DESCRIBE(OfferPriceView) {
  is.Fields<&OfferPriceView::_price, &OfferPriceView::_oldPrice>();
}

void OfferPriceView::OnCreate() {
  // The store can finish its initialisation after the view was filled. The handler then repeats
  // the fill with the remembered id and discount. An empty id means a price in in-game currency,
  // which must stay as it is.
  InAppPurchasesManager::Instance().OnInitializationCompletedEvent.Add(this, [this] {
    if (!_productId.empty()) FillFromStore(_productId, _realDiscount);
  });
}

void OfferPriceView::Fill(const std::optional<ShopCost>& cost, const std::optional<ShopCost>& prevCost) {
  // Without this, a view that showed a store product before would have its in-game price
  // overwritten when the store's event arrives.
  _productId.clear();
  _price->Fill(cost, false, true);
  // A missing previous cost counts as 0, and 0 hides the parent of the old price.
  const uint32_t before = prevCost ? ShopCostHelper::GetSelectedShopPrice(*prevCost) : 0;
  _oldPrice->Owner().Parent()->SetActive(before != 0);
  _oldPrice->SetText(Utils::GetMoneyFormattedStr(before));
}

bool OfferPriceView::FillFromStore(const std::string& productId, int realDiscount) {
  // Both values are kept before the price is looked up, so the handler in OnCreate can try again
  // even if this call returns false.
  _productId = productId;
  _realDiscount = realDiscount;
  const std::optional<std::string> price = StoreCheckout::PriceOf(productId);
  // The labels are still untouched here, so the caller has to deal with a false result.
  // SellInStore does it by hiding the whole card.
  if (!price) return false;
  _price->FillReal(*price);

  const InAppPurchasesManager& store = InAppPurchasesManager::Instance();
  // The price can be known while the product's details are not. The discount is then passed as 0,
  // because there is no amount to work out an old price from.
  const CommonProductDetails* const product = store.IsInitialized() ? store.GetProduct(productId) : nullptr;
  std::string currency;
  // The currency is taken from the formatted price if it can be parsed, so that both prices look
  // alike. The currency code is the fallback.
  if (product && !UIUtils::TryParseFormatedPriceForCurrency(product->FormattedPrice, currency))
    currency = product->PriceCurrencyCode;
  UIUtils::FillRealCurrencyDiscountLabelV2(*_oldPrice, product ? realDiscount : 0, currency,
                                           product ? product->PriceAmountMicros : 0);
  return true;
}

// --- DiscountOrHitViewV2

ENGINE_DESCRIBE(DiscountOrHitViewV2) {
  using Self = DiscountOrHitViewV2;
  is.Fields<&Self::_discount, &Self::_popularity, &Self::_discountTag, &Self::_popularityTag,
            &Self::_popularityColors>();
}

void DiscountOrHitViewV2::Fill(int discount, PopularityType popularity) {
  // The text below is set even for 0, but "-0%" is not seen because its tag is hidden.
  _discountTag->SetActive(discount > 0);
  _discount->SetText(Format("-{0}%", discount));
  const UIUtils::PopularityStyleData style = UIUtils::GetStyleData(popularity);
  // The style decides whether there is a tag: a popularity type without a localisation key has
  // none.
  _popularityTag->Owner().SetActive(!style.localizationKey.empty());
  _popularityColors->SetColors(style.gradientStartColor, style.gradientEndColor);
  _popularity->SetTerm(style.localizationKey);
  // White text is illegible on a bright tag.
  const Color ground = Lerp(style.gradientStartColor, style.gradientEndColor, 0.5f);
  // Weighs the channels by how bright they look to the eye, using the middle of the gradient. A
  // yellow of (1, 0.8, 0) gives 0.3 + 0.472 = 0.772 and gets the accent colour, while a red of
  // (0.8, 0.2, 0.2) gives 0.38 and keeps the style's own.
  const bool isBright = 0.3f * ground.r + 0.59f * ground.g + 0.11f * ground.b > 0.7f;
  _popularity->GetComponent<Text>()->SetColor(isBright ? Theme::Current().accentText : style.textColor);
}

// --- BaseShopTabItemViewV2

ENGINE_DESCRIBE(BaseShopTabItemViewV2) {
  is.Fields<&OfferCard::_nameLocLabel, &OfferCard::_icoTex, &OfferCard::_amount, &OfferCard::_bonus,
            &OfferCard::_buyBtnPriceView, &OfferCard::_discountOrHitView>();
  is.Methods<&OfferCard::OnItemClicked>();
}

void OfferCard::Show(std::string_view nameTerm, Sprite* picture, const std::string& amount, int bonus) {
  _nameLocLabel->SetTerm(nameTerm);
  _icoTex->SetSprite(picture);
  _amount->SetText(amount);
  _bonus->Owner().SetActive(bonus > 0);
  _bonus->SetText(Format("+{0}", Utils::GetMoneyFormattedStr(bonus)));
}

// Shows the number of season pass ranks that the points are worth.
void OfferCard::ShowSeasonRanks(int points) {
  // Replaces the name that Show has set, so it has to be called after Show.
  _nameLocLabel->SetTerm("Shop/txtSeasonRanks");
  // The integer division drops an unfinished rank: if a rank took 100 points, 250 points would be
  // shown as 2.
  _nameLocLabel->SetParameter("VALUE", ToText(points / SeasonsManager::NEEDED_SCUR_PER_LVL));
}

// Hides the card if the store has no price for the product.
void OfferCard::SellInStore(const std::string& productId, int realDiscount) {
  // This switches both ways, so a card hidden for one product comes back when it is filled with
  // one that has a price.
  Owner().SetActive(_buyBtnPriceView->FillFromStore(productId, realDiscount));
  // The id is copied into the callback because the click comes long after this call. `_onBought`
  // is read only when the purchase ends, so InitCallbacks may be called after Fill, as the popups
  // do.
  _buy = {this, [this, productId] {
            StoreCheckout::Buy(productId, {this, [this](bool isBought) {
                                             if (isBought) _onBought();
                                           }});
          }};
}

void OfferCard::Fill(BankPack& pack) {
  if (pack.IAP->Type == IAPItemType::Blueprint) {
    const RewardLook look = LookOf(*pack.IAP->Reward);
    Show(look.name, look.picture, look.amount);
  } else {
    // `Count` includes the bonus. With a PrevCount of 500 and a Count of 600 the card shows 500
    // and "+100". A PrevCount of 0 means no bonus, and the full count is shown.
    const int bonus = pack.PrevCount > 0 ? pack.Count - pack.PrevCount : 0;
    Show(pack.BankPackNameTerm, pack.Ico().Sprite(), Utils::GetMoneyFormattedStr(pack.Count - bonus), bonus);
    // The ranks are worked out from the full count, bonus included.
    if (pack.IAP->Type == IAPItemType::SCur) ShowSeasonRanks(pack.Count);
  }
  _discountOrHitView->Fill(pack.Discount, pack.Popularity);
  SellInStore(pack.SystemName, pack.IAP->RealDiscount);
}

void OfferCard::Fill(BankCurExchangePack& pack) {
  // The reward is stored as a ShopCost too, so the helper that reads prices also reads the amount
  // the player receives.
  const auto amount = static_cast<int>(ShopCostHelper::GetSelectedShopPrice(pack.RewardCost));
  const auto before = static_cast<int>(ShopCostHelper::GetSelectedShopPrice(pack.PrevRewardShopCost));
  const int bonus = before > 0 ? amount - before : 0;
  Show(pack.BankPackNameTerm, pack.Ico().Sprite(), Utils::GetMoneyFormattedStr(amount - bonus), bonus);
  _discountOrHitView->Fill(pack.Discount, pack.Popularity);
  _buyBtnPriceView->Fill(pack.ShopCost, pack.PrevShopCost);
  // The callback refers to the pack and does not copy it, so a click buys the pack as it is at
  // that moment.
  _buy = {&pack, [&pack] { BankManager::Instance().BuyShopMoneyItem(pack); }};
}

void OfferCard::Fill(BankCurExchangePack& rate, int count) {
  const ShopCost::Currency currency = ShopCostHelper::SelectedCurrency(rate.RewardCost);
  // A rate that gives 50 with a count of 5 makes 250, and the price is multiplied by the same
  // count.
  const auto amount = count * static_cast<int>(ShopCostHelper::GetSelectedShopPrice(rate.RewardCost));
  const std::optional<ShopCost> price = ShopCostHelper::Multiply(rate.ShopCost, static_cast<uint32_t>(count));
  // The name and picture come from the look of the currency, not from the pack, since the card
  // stands for a multiple of it.
  const RewardLook look = LookOf({.id = static_cast<int>(currency), .count = amount});
  Show(look.name, look.picture, look.amount);
  if (currency == ShopCost::Currency::SCur) ShowSeasonRanks(amount);
  _discountOrHitView->Fill(0);
  _buyBtnPriceView->Fill(price, std::nullopt);
  _buy = {&rate, [&rate, count] { Exchange(rate, count); }};
}

void OfferCard::Exchange(BankCurExchangePack& rate, int count) {
  // The price is worked out again from the rate, as this method is static and knows nothing of a
  // card. Without a price nothing happens.
  const std::optional<ShopCost> price = ShopCostHelper::Multiply(rate.ShopCost, static_cast<uint32_t>(count));
  // The balance is checked before the question, so the player is not asked to confirm a price they
  // cannot pay.
  if (!price ||
      !ShopCostHelper::CanBuyCheck(*price, ShopCostHelper::NotEnoughMoneyBehaviourType::ShowAppropriateShopTab))
    return;
  const auto onAnswer = [&rate, count](bool isAgreed) {
    if (isAgreed) BankManager::Instance().ExcahngeMoney(rate, count);
  };
  const auto amount = count * static_cast<int>(ShopCostHelper::GetSelectedShopPrice(rate.RewardCost));
  const std::string ranks = ToText(amount / SeasonsManager::NEEDED_SCUR_PER_LVL);
  // Season points are named by the ranks they give, as on the card. Other currencies get their
  // name and amount.
  const std::string name =
      rate.RewardCost.SCost > 0
          ? Localisation::Translate("Shop/txtSeasonRanks", {{"VALUE", ranks}})
          : Format("{0}: {1}", Localisation::Translate(rate.BankPackNameTerm), Utils::GetMoneyFormattedStr(amount));
  PopupManagerV2::Instance().ShowPurchaseConfirmationPopup(name, price, {&rate, onAnswer}, false);
}

void OfferCard::Fill(BankPremium& premium) {
  constexpr int kSecondsPerMinute = 60;
  // The reward counts premium in seconds: 1,440 minutes become 86,400.
  const Reward days{.kind = Reward::Kind::Premium, .count = premium.DurationInMinutes * kSecondsPerMinute};
  Show(premium.BankPackNameTerm, premium.Ico().Sprite(), LookOf(days).amount);
  _discountOrHitView->Fill(premium.Discount, premium.Popularity);
  // A premium with a store product is sold for real money only, and its in-game cost is not shown.
  if (premium.IAP) return SellInStore(premium.IAP->SystemName, premium.IAP->RealDiscount);
  _buyBtnPriceView->Fill(premium.Cost, premium.PrevCost);
  _buy = {&premium, [&premium] { BankManager::Instance().BuyPremium(premium); }};
}

void OfferCard::Fill(Blueprint& blueprint, int count) {
  const RewardLook look = LookOf({.kind = Reward::Kind::Blueprint, .id = blueprint.ID, .count = count});
  Show(look.name, look.picture, look.amount);
  _discountOrHitView->Fill(0);
  // `BuyCost` is for one copy, so it is multiplied by the count.
  _buyBtnPriceView->Fill(ShopCostHelper::Multiply(blueprint.BuyCost, static_cast<uint32_t>(count)), std::nullopt);
  _buy = {&blueprint, [&blueprint, count] { ShopManager::Instance().BuyBlueprints(blueprint, count); }};
}
