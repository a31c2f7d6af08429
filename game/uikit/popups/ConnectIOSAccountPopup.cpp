#include "game/uikit/popups/ConnectIOSAccountPopup.h"

ENGINE_DESCRIBE(ConnectIOSAccountPopup) {
  is.Base<PopupInfoV2>();
  is.Methods<&ConnectIOSAccountPopup::OnLoginWithGameCenterBtnClicked,
             &ConnectIOSAccountPopup::OnLoginWithAppleIDBtnClicked>();
}
