#pragma once

#include "game/uikit/PopupInfoV2.h"

// Offers a guest on iOS to connect the game to an account. The caller acts on the closing result.
class ConnectIOSAccountPopup : public PopupInfoV2 {
 public:
  static constexpr PopupType kType = PopupType::ConnectIOSAccountPopup;
  static constexpr const char* CLOSE_BTN_CLICKED = "CLOSE_BTN_CLICKED";
  static constexpr const char* GAME_CENTER_BTN_CLICKED = "GAME_CENTER_BTN_CLICKED";
  static constexpr const char* APPLE_ID_BTN_CLICKED = "APPLE_ID_BTN_CLICKED";

  void OnCloseBtnClicked() override { Destroy(CLOSE_BTN_CLICKED); }
  void OnLoginWithGameCenterBtnClicked() { Destroy(GAME_CENTER_BTN_CLICKED); }
  void OnLoginWithAppleIDBtnClicked() { Destroy(APPLE_ID_BTN_CLICKED); }

  static void Describe(engine::ClassBuilder<ConnectIOSAccountPopup>& is);
};
