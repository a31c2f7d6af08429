#include "game/uikit/popups/UpdateGamePopupV2.h"

#include "game/platform/RateUsManager.h"

ENGINE_DESCRIBE(UpdateGamePopupV2) {
  is.Base<PopupInfoV2>();
  is.Methods<&UpdateGamePopupV2::ProceedPressed>();
}

void UpdateGamePopupV2::ProceedPressed() {
  RateUsManager::Instance().RedirectToStore();
}
