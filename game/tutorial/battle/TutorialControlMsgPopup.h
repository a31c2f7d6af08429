#pragma once

#include "game/uikit/PopupInfoV2.h"

// Shows all controls of a battle on one page, at the end of the battle tutorial.
class TutorialControlMsgPopup : public PopupInfoV2 {
 public:
  static constexpr PopupType kType = PopupType::TutorialControlMsgPopup;

  void ProceedPressed() { Destroy(); }
  void OnCloseBtnClicked() override { ProceedPressed(); }
  static void Describe(engine::ClassBuilder<TutorialControlMsgPopup>& is);

 protected:
  // While this popup is open, only its own controls are active, not those of the tutorial.
  void TryInitPopupInputActionMap() override;
  void TryCleanPopupInputActionMap() override;
};
