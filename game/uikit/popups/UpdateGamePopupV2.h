#pragma once

#include "game/uikit/PopupInfoV2.h"

// The servers no longer support this version of the game. The popup opens the store and cannot be closed.
class UpdateGamePopupV2 : public PopupInfoV2 {
 public:
  static constexpr PopupType kType = PopupType::UpdateGamePopup;

  void ProceedPressed();

  static void Describe(engine::ClassBuilder<UpdateGamePopupV2>& is);
};
