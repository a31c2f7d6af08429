#include "game/uikit/slots/BuyConsumableCCItemPopupV2.h"

#include "engine/base/Format.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "game/profile/catalogue/ShopCostHelper.h"
#include "game/profile/items/ItemFamilies.h"
#include "game/uikit/ItemPicture.h"
#include "game/uikit/slots/BaseSlotViewV2.h"
#include "game/uikit/views/BigPriceViewV2.h"

using namespace engine;

ENGINE_DESCRIBE(BuyConsumableCCItemPopupV2) {
  using P = BuyConsumableCCItemPopupV2;
  is.Base<PopupInfoV2>();
  is.Fields<&P::_titleLocLabel, &P::_nameLocLabel, &P::_tex, &P::_countLabel, &P::_priceView, &P::_rarityView>();
  is.Methods<&P::OnBuyBtnClicked>();
}

void BuyConsumableCCItemPopupV2::Fill(IConsumableCCItem& item) {
  _titleLocLabel->SetTerm(Format("Popups/titlePurchase_{0}", item.TypeName()));
  _nameLocLabel->SetTerm(item.Name);
  _tex->SetSprite(ItemPicture(item));
  _countLabel->SetText(Format("x{0}", BoostersHelper::GetBoosterOfferCount(item.DefaultCountToBuy)));
  _rarityView->SetRarity(item.RarityType);
  _priceView->FillWithInGameCurrency(ShopCostHelper::GetConsumablePrice(item.ShopCost.value_or(ShopCost())), false,
                                     true);
}
