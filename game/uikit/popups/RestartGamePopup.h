#pragma once

#include "game/uikit/PopupInfoV2.h"

// Shown when joining a battle takes too long. The only option is to restart the game.
class RestartGamePopup : public PopupInfoV2 {
 public:
  static constexpr PopupType kType = PopupType::RestartGamePopup;

  void OnRestartBtnClicked();

  void OnEnable() override;
  static void Describe(engine::ClassBuilder<RestartGamePopup>& is);
};
