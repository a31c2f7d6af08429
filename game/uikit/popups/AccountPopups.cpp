#include "game/uikit/popups/AccountPopups.h"

#include "engine/ui/Button.h"
#include "engine/ui/Text.h"
#include "engine/ui/Toggle.h"

using namespace engine;

ENGINE_DESCRIBE(ConnectSwitchAccountPopupV2) {
  is.Base<PopupInfoV2>();
  is.Fields<&ConnectSwitchAccountPopupV2::_locParams>();
  is.Methods<&ConnectSwitchAccountPopupV2::OnConnectClicked>();
}
ENGINE_DESCRIBE(DisconnectSwitchAccountPopupV2) {
  is.Base<PopupInfoV2>();
  is.Methods<&DisconnectSwitchAccountPopupV2::OnConnectClicked>();
}
ENGINE_DESCRIBE(ConfirmPromptPopup) {
  is.Base<MessagePopup>();
  is.Fields<&ConfirmPromptPopup::_confirm, &ConfirmPromptPopup::_yesBtn, &ConfirmPromptPopup::_yesBtnLabel>();
  is.Methods<&ConfirmPromptPopup::OnYesBtnClicked>();
}

void ConnectSwitchAccountPopupV2::Fill(const std::string& userName, int level, Callback<bool> onAnswer) {
  _locParams->SetParameter("NAME", userName);
  _locParams->SetParameter("LVL", ToText(level));
  _onAnswer = std::move(onAnswer);
}

void ConnectSwitchAccountPopupV2::Answer(bool isWanted) {
  if (!std::exchange(_isAnswered, true)) StartRoutine(AnswerAtEndOfFrame(isWanted));
}

Routine ConnectSwitchAccountPopupV2::AnswerAtEndOfFrame(bool isWanted) {
  co_await EndOfFrame();
  if (_onAnswer) _onAnswer(isWanted);
  Destroy();
}

void DisconnectSwitchAccountPopupV2::OnConnectClicked() {
  StartRoutine(ConfirmAtEndOfFrame(std::exchange(_onConfirmed, {})));
}

Routine DisconnectSwitchAccountPopupV2::ConfirmAtEndOfFrame(Callback<> onConfirmed) {
  co_await EndOfFrame();
  if (onConfirmed) onConfirmed();
  Destroy();
}

void ConfirmPromptPopup::OnCreate() {
  _confirm->OnChanged.Add(this, &ConfirmPromptPopup::ShowConfirmed);
}

// Removes the tick also after another popup has covered this one: the player has to confirm again.
void ConfirmPromptPopup::OnEnable() {
  MessagePopup::OnEnable();
  _confirm->SetOnQuietly(false);
  ShowConfirmed(false);
}

void ConfirmPromptPopup::ShowConfirmed(bool isConfirmed) {
  _yesBtn->SetInteractable(isConfirmed);
}
