#include "game/uikit/popups/StartTutorialPromptPopupV2.h"

ENGINE_DESCRIBE(StartTutorialPromptPopupV2) {
  is.Base<PopupInfoV2>();
  is.Methods<&StartTutorialPromptPopupV2::OnStartTutorialBtnClicked,
             &StartTutorialPromptPopupV2::OnSkipTutorialBtnClicked>();
}
