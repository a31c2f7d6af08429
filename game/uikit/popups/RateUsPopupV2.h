#pragma once

#include "game/uikit/PopupInfoV2.h"

// Asks the player to rate the game.
class RateUsPopupV2 : public PopupInfoV2 {
 public:
  static constexpr PopupType kType = PopupType::RateUsPopup;

  // Opens the review prompt of the store, or its page if there is no prompt.
  void OnRateNowBtnClicked();
  void OnCloseBtnClicked() override;

  static void Describe(engine::ClassBuilder<RateUsPopupV2>& is);

 private:
  void OnNativePromptFailed();
};
