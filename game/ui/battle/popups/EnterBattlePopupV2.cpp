#include "game/ui/battle/popups/EnterBattlePopupV2.h"

#include "engine/base/Time.h"
#include "game/battle/connection/BattleServerConnectionController.h"

using namespace engine;

ENGINE_DESCRIBE(EnterBattlePopupV2) {
  is.Base<PopupInfoV2>();
  is.Fields<&EnterBattlePopupV2::_cancelBtnGO>();
  is.Methods<&EnterBattlePopupV2::OnCancelBtnClicked>();
}

// Shows the button to leave after some time. A routine could not do this: it would stop if another popup covered this
// one, and the button would never appear.
void EnterBattlePopupV2::OnFrame() {
  _waitedSeconds += Time::Delta();
  _cancelBtnGO->SetActive(_waitedSeconds >= DELAY_FOR_SHOW_CANCEL_BTN_SEC);
}

void EnterBattlePopupV2::OnCancelBtnClicked() {
  BattleServerConnectionController::Instance().LeaveRoomFromWaitingForAnotherPlayersStucking();
}

void EnterBattlePopupV2::OnCloseBtnClicked() {
  if (_cancelBtnGO->IsActiveSelf()) OnCancelBtnClicked();
}
