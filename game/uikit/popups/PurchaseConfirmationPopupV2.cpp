#include "game/uikit/popups/PurchaseConfirmationPopupV2.h"

#include "engine/base/Format.h"
#include "engine/ui/Text.h"
#include "game/profile/items/CCItem.h"
#include "game/uikit/UIUtils.h"
#include "game/uikit/views/BigPriceViewV2.h"

using namespace engine;

ENGINE_DESCRIBE(PurchaseConfirmationPopupV2) {
  is.Base<MessagePopup>();
  is.Fields<&PurchaseConfirmationPopupV2::_priceView>();
  is.Methods<&PurchaseConfirmationPopupV2::OnBuyBtnClicked>();
}

void PurchaseConfirmationPopupV2::Fill(const std::optional<ShopCost>& shopCost, std::string_view nameTerm,
                                       ItemRarityType rt, bool isUpgrade, bool getTermTranslation) {
  LocalisedText& question = LocalisedText::Of(*_msgLabel);
  question.SetEnabled(true);
  ShowTerm(*_msgLabel,
           isUpgrade ? "Popups/txtConfirmationPurchasingUpgradeDesc" : "Popups/txtConfirmationPurchasingDesc");
  const std::string name = getTermTranslation ? Localisation::Translate(nameTerm) : Text::WithoutMarks(nameTerm);
  question.SetMarkedParameter("NAME",
                              Format("<color=#{0}>{1}</color>", UIUtils::GetColorByRarityType(rt).ToHex(), name));
  _priceView->FillWithInGameCurrency(shopCost, false, true);
}

void PurchaseConfirmationPopupV2::Fill(const CCItem& item) {
  Fill(item.ShopCost, item.Name, item.RarityType, false, true);
}

void PurchaseConfirmationPopupV2::FillWithText(std::string_view msg, const std::optional<ShopCost>& shopCost) {
  ShowText(*_msgLabel, msg);
  _priceView->FillWithInGameCurrency(shopCost, false, true);
}
