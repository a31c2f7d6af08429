/*
 * Shows a popup that sells a pack and another that presents a purchased one. Each static Show
 * opens the popup and then fills it, and the drawing and buying are left to BankSetView.
 */
#include "game/ui/menu/shop/BankSetPopups.h"

#include "engine/ui/Text.h"
#include "game/shop/BankManager.h"
#include "game/ui/menu/shop/BankSetView.h"
#include "game/uikit/PopupManagerV2.h"
#include "game/uikit/views/ItemCardView.h"

using namespace engine;

ENGINE_DESCRIBE(BankSetPopupV2) {
  is.Base<SellingPopup>();
  is.Fields<&BankSetPopupV2::_view>();
  is.Methods<&BankSetPopupV2::OnBuyBtnClicked>();
}

BankSetPopupV2* BankSetPopupV2::Show(PopupType type, BankSetPack& pack) {
  // The result is null if no popup was opened or if the type belongs to another class.
  auto* const popup = dynamic_cast<BankSetPopupV2*>(PopupManagerV2::Instance().ShowPopup(type));
  if (popup) popup->_view->Fill(pack);
  return popup;
}

void BankSetPopupV2::OnCreate() {
  // Close the popup when the pack has been bought or has expired.
  BankManager& bank = BankManager::Instance();
  bank.OnUniqueSetPacksListChangedEvent.Add(this, [this, &bank] {
    const BankSetPack* const pack = _view->Pack();
    // The pack may still be null, since Show fills the view after the popup opens. A purchase and
    // an expiry close with different results, so the two can be told apart.
    if (pack && !bank.IsOnOffer(*pack)) Destroy(bank.IsPackBuyied(*pack) ? INTERRUPTION_CLOSING_RESULT : "");
  });
}

void BankSetPopupV2::OnBuyBtnClicked() {
  _view->OnBuyBtnClicked();
}

ENGINE_DESCRIBE(BankSetPurchasedPopup) {
  is.Base<PopupInfoV2>();
  is.Fields<&BankSetPurchasedPopup::_setPackTitle, &BankSetPurchasedPopup::_content>();
}

BankSetPurchasedPopup* BankSetPurchasedPopup::Show(const BankSetPack& pack) {
  auto* const popup = PopupManagerV2::Instance().Show<BankSetPurchasedPopup>();
  if (popup) popup->Fill(pack);
  return popup;
}

void BankSetPurchasedPopup::Fill(const BankSetPack& pack) {
  BankSetView::ShowName(pack, *_setPackTitle);
  BankSetView::ShowContents(pack, _content);
}
