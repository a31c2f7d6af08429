#pragma once

#include "game/uikit/PopupInfoV2.h"

// The servers no longer speak with this version of the game. It leads to the store and stays: nobody can play on.
class UpdateGamePopupV2 : public PopupInfoV2 {
 public:
  static constexpr PopupType kType = PopupType::UpdateGamePopup;

  void ProceedPressed();

  static void Describe(engine::ClassBuilder<UpdateGamePopupV2>& is);
};
