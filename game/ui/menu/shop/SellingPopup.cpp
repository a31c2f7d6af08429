/*
 * Closes a selling popup with an interruption result when the player is sent to the shop for a
 * missing currency.
 */
#include "game/ui/menu/shop/SellingPopup.h"

#include "game/profile/catalogue/ShopCostHelper.h"
#include "game/ui/menu/frame/MenuLinks.h"

using namespace engine;

ENGINE_DESCRIBE(SellingPopup) {
  is.Base<PopupInfoV2>();
  is.Fields<&SellingPopup::_storeNotice>();
}

void SellingPopup::OnEnable() {
  PopupInfoV2::OnEnable();
  ShopCostHelper::OnShowAppropriateShopTab.Add(this, [this](const CurrencyInfo& missing) {
    // If the menu has no offers of that currency, the popup stays open.
    if (MenuLinks::HasOffersOf(missing.currency)) Destroy(INTERRUPTION_CLOSING_RESULT);
  });
}

void SellingPopup::OnDisable() {
  PopupInfoV2::OnDisable();
  ShopCostHelper::OnShowAppropriateShopTab.RemoveReceiver(*this);
}
