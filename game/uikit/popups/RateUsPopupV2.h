#pragma once

#include "game/uikit/PopupInfoV2.h"

// Asks the player to rate the game.
class RateUsPopupV2 : public PopupInfoV2 {
 public:
  static constexpr PopupType kType = PopupType::RateUsPopup;

  // The store's own prompt; where there is none, its page.
  void OnRateNowBtnClicked();
  void OnCloseBtnClicked() override;

  static void Describe(engine::ClassBuilder<RateUsPopupV2>& is);

 private:
  void OnNativePromptFailed();
};
