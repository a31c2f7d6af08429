/*
 * A popup that closes through its close button, passing a result string of its own to Destroy for
 * whoever awaits the result.
 */
#pragma once

#include "game/uikit/PopupInfoV2.h"

// Says that the player's account is banned.
class BannedUserPopup : public PopupInfoV2 {
 public:
  static constexpr PopupType kType = PopupType::BannedUserPopup;
  static constexpr const char* CLOSE_BTN_CLICKED = "CLOSE_BTN_CLICKED";

  void OnCloseBtnClicked() override { Destroy(CLOSE_BTN_CLICKED); }
  static void Describe(engine::ClassBuilder<BannedUserPopup>& is);
};
