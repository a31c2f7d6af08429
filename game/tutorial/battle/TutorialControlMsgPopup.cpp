#include "game/tutorial/battle/TutorialControlMsgPopup.h"

#include "game/input/battle/BattleInputControllerTutorial.h"

ENGINE_DESCRIBE(TutorialControlMsgPopup) {
  is.Base<PopupInfoV2>();
  is.Methods<&TutorialControlMsgPopup::ProceedPressed>();
}

void TutorialControlMsgPopup::TryInitPopupInputActionMap() {
  if (auto* const controls = BattleInputControllerTutorial::CurrentInputCtrlForUI.Get()) {
    controls->EnableUIActionMapForPopup(Owner().InstanceId(), CurrentType());
  }
}

void TutorialControlMsgPopup::TryCleanPopupInputActionMap() {
  if (auto* const controls = BattleInputControllerTutorial::CurrentInputCtrlForUI.Get()) {
    controls->DisableUIActionMapForPopup(Owner().InstanceId(), CurrentType());
  }
}
