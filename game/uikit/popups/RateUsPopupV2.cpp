#include "game/uikit/popups/RateUsPopupV2.h"

#include "game/platform/Analytic.h"
#include "game/platform/RateUsManager.h"

ENGINE_DESCRIBE(RateUsPopupV2) {
  is.Base<PopupInfoV2>();
  is.Methods<&RateUsPopupV2::OnRateNowBtnClicked>();
}

void RateUsPopupV2::OnRateNowBtnClicked() {
  Analytic::RateUs("yes");
  RateUsManager::Instance().RequestRateUsNativePopup({this, [this] { Destroy(); }},
                                                     {this, &RateUsPopupV2::OnNativePromptFailed});
}

void RateUsPopupV2::OnNativePromptFailed() {
  RateUsManager::Instance().RedirectToStore();
  Destroy();
}

void RateUsPopupV2::OnCloseBtnClicked() {
  Analytic::RateUs("no");
  Destroy();
}
