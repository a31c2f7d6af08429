/*
 * Shows a price with its currency icon and button background, or hides the whole object if there
 * is nothing to show. FillWithInGameCurrency runs a fixed sequence: visibility, number, colours,
 * images. It takes the amount from GetPrice and leaves the images to PrepareButtonView; both are
 * virtual, so the blueprint variant replaces them and keeps the sequence. The grenade variant
 * extends the sequence with a count.
 */
#include "game/uikit/views/BigPriceViewV2.h"

#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "game/core/utils/UtilsText.h"
#include "game/profile/catalogue/ShopCostHelper.h"
#include "game/uikit/SpriteAtlasCache.h"

using namespace engine;

ENGINE_DESCRIBE(BigPriceViewV2) {
  is.Fields<&BigPriceViewV2::_btn, &BigPriceViewV2::_currencySprite, &BigPriceViewV2::_currencyBackgroundSprite,
            &BigPriceViewV2::_priceGlow, &BigPriceViewV2::_priceLabel, &BigPriceViewV2::_changeColor,
            &BigPriceViewV2::_priceColor, &BigPriceViewV2::_vcurColor, &BigPriceViewV2::_rcurColor,
            &BigPriceViewV2::_pcurColor, &BigPriceViewV2::_bcurColor>();
}

void BigPriceViewV2::FillWithInGameCurrency(const std::optional<ShopCost>& sc, bool isPrev, bool showLabelsWithZeros) {
  // The optional is tested first because GetPrice needs a value. An overridden GetPrice also
  // decides here whether the price counts as 0.
  const bool isShown = sc && (showLabelsWithZeros || GetPrice(*sc) != 0);
  SetViewsState(isShown);
  if (!isShown) return;
  if (_priceLabel) _priceLabel->SetText(Utils::GetMoneyFormattedStr(GetPrice(*sc)));
  if (_priceLabel && _changeColor) ShowColors(ShopCostHelper::SelectedCurrency(*sc));
  PrepareButtonView(*sc, isPrev);
}

void BigPriceViewV2::FillWithRealCurrency(std::string_view realCurrencyPrice) {
  SetViewsState(true);
  if (_priceLabel) _priceLabel->SetText(realCurrencyPrice);
  // The empty name switches the currency icon off, so only the text and the background remain.
  ShowSprites({}, "BgInfoTableLime");
}

// Requires `_priceLabel`, which the caller has checked.
void BigPriceViewV2::ShowColors(ShopCost::Currency currency) {
  using enum ShopCost::Currency;
  // A currency that is not in the table below keeps this default colour.
  Color color;
  for (const auto& [known, own] :
       {std::pair{VCur, _vcurColor}, {RCur, _rcurColor}, {PVPCur, _pcurColor}, {BCur, _bcurColor}}) {
    if (known == currency) color = own;
  }
  _priceLabel->SetColor(_priceColor ? color : Color{});
  // The glow is tinted even if `_priceColor` is false. For RCur it takes a fixed colour instead of
  // `_rcurColor`, which then affects only the number.
  if (_priceGlow) _priceGlow->SetColor(currency == RCur ? Color::FromBytes(0x00, 0xAD, 0x5D) : color);
}

uint32_t BigPriceViewV2::GetPrice(const ShopCost& sc) const {
  return ShopCostHelper::GetSelectedShopPrice(sc);
}

void BigPriceViewV2::PrepareButtonView(const ShopCost& sc, bool isPrev) {
  ShowSprites(isPrev ? ShopCostHelper::GetPrevSelectedShopSprite(sc) : ShopCostHelper::GetSelectedShopCostSprite(sc),
              ShopCostHelper::GetBuyBtnSelectedCostSprite(sc));
}

void BigPriceViewV2::ShowSprites(std::string_view currencySpriteName, std::string_view backgroundSpriteName) {
  const auto show = [](Image* image, std::string_view name) {
    if (!image) return;
    // Set in both cases, so that an image hidden by an earlier fill comes back when a name is
    // given.
    image->SetEnabled(!name.empty());
    if (!name.empty()) image->SetSprite(SpriteAtlasCache::Sign(name));
  };
  show(_currencySprite.Get(), currencySpriteName);
  show(_currencyBackgroundSprite.Get(), backgroundSpriteName);
}

Button* BigPriceViewV2::Btn() const {
  return _btn.Get();
}

void BigPriceViewV2::SetButtonEnabled(bool enabled) {
  if (_btn) _btn->SetInteractable(enabled);
}

void BigPriceViewV2::SetCurrencySpriteState(bool active) {
  if (_currencySprite) _currencySprite->SetEnabled(active);
}

// --- BlueprintPurchaseBigPriceViewV2

ENGINE_DESCRIBE(BlueprintPurchaseBigPriceViewV2) {
  is.Base<BigPriceViewV2>();
}

uint32_t BlueprintPurchaseBigPriceViewV2::GetPrice(const ShopCost& sc) const {
  // A price of 0 counts as absent. Prices of 500 and 20 give 500, 0 and 20 give 20, and 0 and 0
  // give 0, which hides the view unless zeros are to be shown.
  const uint32_t coins = ShopCostHelper::GetShopPriceByDurationType(sc, _dt, true);
  return coins ? coins : ShopCostHelper::GetShopPriceByDurationType(sc, _dt, false);
}

void BlueprintPurchaseBigPriceViewV2::PrepareButtonView(const ShopCost& sc, bool) {
  // Tests the prices in the same order as GetPrice, so that the icon matches the number. Change
  // both together.
  if (ShopCostHelper::GetShopPriceByDurationType(sc, _dt, true)) return ShowSprites("IconMoney", "BgInfoTableGold");
  // The first price is 0 here, so GetPrice returns the second. If that is 0 too, the images stay
  // as they are.
  if (GetPrice(sc)) ShowSprites("IconGold", "BgRewardItemGold");
}

// --- GrenadeBigPriceViewV2

ENGINE_DESCRIBE(GrenadeBigPriceViewV2) {
  is.Base<BigPriceViewV2>();
  is.Fields<&GrenadeBigPriceViewV2::_countToBuyParams>();
}

void GrenadeBigPriceViewV2::FillWithInGameCurrency(const std::optional<ShopCost>& sc, bool isPrev,
                                                   bool showLabelsWithZeros) {
  // The base call may hide the object. The count below is set regardless, and does not depend on
  // `sc`.
  BigPriceViewV2::FillWithInGameCurrency(sc, isPrev, showLabelsWithZeros);
  _countToBuyParams->SetParameter("value", ToText(BoostersHelper::GetBoosterOfferCount(DurationType::DAY)));
}
