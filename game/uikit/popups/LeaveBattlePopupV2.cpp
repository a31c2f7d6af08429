#include "game/uikit/popups/LeaveBattlePopupV2.h"

ENGINE_DESCRIBE(LeaveBattlePopupV2) {
  is.Base<PopupInfoV2>();
  is.Methods<&LeaveBattlePopupV2::OnLeaveBtnClicked, &LeaveBattlePopupV2::OnFightBtnClicked>();
}
