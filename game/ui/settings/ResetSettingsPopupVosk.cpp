/*
 * Registers the popup's base class and its OK handler.
 */
#include "game/ui/settings/ResetSettingsPopupVosk.h"

ENGINE_DESCRIBE(ResetSettingsPopupVosk) {
  is.Base<PopupInfoV2>();
  is.Methods<&ResetSettingsPopupVosk::OnOkBtnClicked>();
}
