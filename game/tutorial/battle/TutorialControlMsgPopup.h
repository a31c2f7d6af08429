#pragma once

#include "game/uikit/PopupInfoV2.h"

// All controls of a battle on one page, at the end of the training's.
class TutorialControlMsgPopup : public PopupInfoV2 {
 public:
  static constexpr PopupType kType = PopupType::TutorialControlMsgPopup;

  void ProceedPressed() { Destroy(); }
  void OnCloseBtnClicked() override { ProceedPressed(); }
  static void Describe(engine::ClassBuilder<TutorialControlMsgPopup>& is);

 protected:
  // The training's controls make way for this popup alone.
  void TryInitPopupInputActionMap() override;
  void TryCleanPopupInputActionMap() override;
};
