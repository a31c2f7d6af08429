#pragma once

#include "game/uikit/PopupInfoV2.h"

// The choice between three ways to sign in on iOS. The player must pick one, so the back key does nothing.
class LogInIOSPopupV2 : public PopupInfoV2 {
 public:
  static constexpr PopupType kType = PopupType::LogInIOSPopup;
  static constexpr const char* GUEST_BTN_CLICKED = "GUEST_BTN_CLICKED";
  static constexpr const char* GAME_CENTER_BTN_CLICKED = "GAME_CENTER_BTN_CLICKED";
  static constexpr const char* APPLE_ID_BTN_CLICKED = "APPLE_ID_BTN_CLICKED";

  void OnLoginWithAppleIDBtnClicked() { Destroy(APPLE_ID_BTN_CLICKED); }
  void OnLoginAsGuestBtnClicked() { Destroy(GUEST_BTN_CLICKED); }
  void OnLoginWithGameCenterBtnClicked() { Destroy(GAME_CENTER_BTN_CLICKED); }

  static void Describe(engine::ClassBuilder<LogInIOSPopupV2>& is);
};
