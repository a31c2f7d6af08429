#include "game/uikit/popups/LogInIOSPopupV2.h"

ENGINE_DESCRIBE(LogInIOSPopupV2) {
  is.Base<PopupInfoV2>();
  is.Methods<&LogInIOSPopupV2::OnLoginWithAppleIDBtnClicked, &LogInIOSPopupV2::OnLoginAsGuestBtnClicked,
             &LogInIOSPopupV2::OnLoginWithGameCenterBtnClicked>();
}
