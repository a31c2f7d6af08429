#include "game/uikit/popups/InfoPopup.h"

#include "engine/ui/Text.h"

ENGINE_DESCRIBE(InfoPopup) {
  is.Base<MessagePopup>();
  is.Fields<&InfoPopup::_yesBtnLabel>();
  is.Methods<&InfoPopup::OnYesBtnClicked, &InfoPopup::OnNoBtnClicked>();
}
