/*
 * Shows a price either in a game currency, with its icon, or as a finished text in real money, and
 * separately the price before a sale. Fill and FillReal each set text, colour, icon and
 * background, so one view can switch between the two in any order.
 */
#include "game/uikit/views/SmallPriceViewV2.h"

#include "engine/base/Log.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "game/core/utils/UtilsText.h"
#include "game/profile/catalogue/ShopCostHelper.h"
#include "game/uikit/SpriteAtlasCache.h"

using namespace engine;

ENGINE_DESCRIBE(SmallPriceViewV2) {
  is.Fields<&SmallPriceViewV2::_background, &SmallPriceViewV2::_currencySprite, &SmallPriceViewV2::_priceLabel,
            &SmallPriceViewV2::_currencyLabelColor, &SmallPriceViewV2::_realLabelColor>();
}

bool SmallPriceViewV2::Fill(const std::optional<ShopCost>& sc, bool isPrev, bool showLabelsWithZeros) {
  const uint32_t amount = sc ? ShopCostHelper::GetSelectedShopPrice(*sc) : 0;
  // `sc` is checked in addition to the amount: with `showLabelsWithZeros`, an empty cost would
  // otherwise be shown and dereferenced below.
  const bool isShown = sc && (amount != 0 || showLabelsWithZeros);
  SetViewsState(isShown);
  if (!isShown) return false;
  _priceLabel->SetText(Utils::GetMoneyFormattedStr(amount));
  _priceLabel->SetColor(_currencyLabelColor);
  // Needed after FillReal, which disables the icon.
  _currencySprite->SetEnabled(true);
  // `isPrev` only affects the icon. Amount and background are chosen in the same way for both.
  _currencySprite->SetSprite(SpriteAtlasCache::Sign(isPrev ? ShopCostHelper::GetPrevSelectedShopSprite(*sc)
                                                           : ShopCostHelper::GetSelectedShopCostSprite(*sc)));
  SetBtnBgSprite(ShopCostHelper::GetBuyBtnSelectedCostSprite(*sc));
  return true;
}

void SmallPriceViewV2::FillReal(std::string_view price) {
  _priceLabel->SetText(price);
  _priceLabel->SetColor(_realLabelColor);
  _currencySprite->SetEnabled(false);
  SetBtnBgSprite("BgInfoTableLime");
  SetViewsState(true);
}

void SmallPriceViewV2::SetBtnBgSprite(std::string_view spriteName) {
  // Without a background or a sprite, the error is logged and the rest of the price is still
  // shown, with the background unchanged.
  if (!_background) return Log::Error("Missing _background component");
  Sprite* const sprite = SpriteAtlasCache::Sign(spriteName);
  if (!sprite) return Log::Error("Sprite {0} not found", spriteName);
  _background->SetSprite(sprite);
}

ENGINE_DESCRIBE(SaleOldPriceViewV2) {
  is.Fields<&SaleOldPriceViewV2::_saleOldPriceLabel>();
}

void SaleOldPriceViewV2::Fill(const std::optional<ShopCost>& prevCost) {
  // A missing cost is treated as a price of 0, and both hide the view.
  const uint32_t amount = prevCost ? ShopCostHelper::GetSelectedShopPrice(*prevCost) : 0;
  Owner().SetActive(amount != 0);
  if (amount != 0) _saleOldPriceLabel->SetText(Utils::GetMoneyFormattedStr(amount));
}
