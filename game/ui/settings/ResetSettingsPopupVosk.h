#pragma once

#include "game/uikit/PopupInfoV2.h"

// Asks whether to reset all options. The caller resets them.
class ResetSettingsPopupVosk : public PopupInfoV2 {
 public:
  static constexpr PopupType kType = PopupType::ResetSettingsPopup;
  static constexpr const char* OK_BTN_CLICKED = "OK_BTN_CLICKED";

  void OnOkBtnClicked() { Destroy(OK_BTN_CLICKED); }
  void OnCloseBtnClicked() override { Destroy(); }

  static void Describe(engine::ClassBuilder<ResetSettingsPopupVosk>& is);
};
