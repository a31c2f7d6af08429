#pragma once

#include "game/uikit/PopupInfoV2.h"

// The way into a battle takes far too long. The one way out is to start the game anew.
class RestartGamePopup : public PopupInfoV2 {
 public:
  static constexpr PopupType kType = PopupType::RestartGamePopup;

  void OnRestartBtnClicked();

  void OnEnable() override;
  static void Describe(engine::ClassBuilder<RestartGamePopup>& is);
};
