#include "game/ui/battle/popups/chat/ChatPopup.h"

#include "engine/input/Devices.h"
#include "engine/ui/InputField.h"
#include "game/input/actions/InputActionWrappers.h"
#include "game/input/battle/BattleInputController.h"
#include "game/ui/battle/panels/chat/BattleChatManager.h"
#include "game/ui/battle/panels/chat/BattleChatView.h"
#include "game/ui/battle/popups/chat/ChatPlayerItemViewController.h"

using namespace engine;

ENGINE_DESCRIBE(ChatPopup) {
  is.Base<PopupInfoV2>();
  is.Fields<&ChatPopup::_chat, &ChatPopup::_target, &ChatPopup::_chatPlayerPanel>();
}

void ChatPopup::OnCreate() {
  _target->OnChanged.Add(this, [this](bool isTeam) {
    _chatPlayerPanel->Fill(isTeam);
    FocusInput();
  });
  _chat->Input().OnSubmit.Add(this, &ChatPopup::OnLineSubmitted);
  // The popup does not receive its own keys while the input field has the keyboard, so check them here.
  _chat->Input().OnEndEdit.Add(this, [this](const std::string&) {
    if (Devices::WasKeyPressed("escape") || Devices::WasGamepadPressed("b")) OnCloseBtnClicked();
  });
}

// Focuses the input field, also when the popup becomes visible again, for example after the popup of the player's
// death.
void ChatPopup::OnEnable() {
  PopupInfoV2::OnEnable();
  StartRoutine(FocusInputInNextFrame());
}

Routine ChatPopup::FocusInputInNextFrame() {
  co_await NextFrame();
  FocusInput();
}

// A click anywhere takes the keyboard focus from the input field, so give it back.
void ChatPopup::OnFrame() {
  if (Devices::WasMouseReleased(MouseButton::Left)) FocusInput();
}

// The return key leads back into the fight, also after an empty line. Ignores one that is still held from opening the
// chat.
void ChatPopup::OnLineSubmitted(const std::string&) {
  const bool wasPressed = Devices::WasKeyPressed("return") || Devices::WasKeyPressed("keypad enter");
  wasPressed && !Devices::HasTouchScreen() ? OnCloseBtnClicked() : FocusInput();
}

void ChatPopup::Init(GameScore& gameScore, int localUserID) {
  _chatPlayerPanel->Init(gameScore, localUserID, {this, &ChatPopup::OnPlayerClicked});
  _chatPlayerPanel->Fill(BattleChatManager::SelectedBattleMsgTargetMode == BattleChatManager::MsgTargetMode::Team);
}

void ChatPopup::OnPlayerClicked(const std::string& name) {
  _chat->Input().SetText(name + " " + _chat->Input().GetText());
  FocusInput();
}

// Gives the keyboard to the input field. On touch screens the player opens the on-screen keyboard himself, because it
// covers the messages.
void ChatPopup::FocusInput() {
  if (!Devices::HasTouchScreen() && !IsDestroyed()) _chat->Input().Activate();
}

void ChatPopup::TryInitPopupInputActionMap() {
  IBattleInputUIController* const input = BattleInputController::CurrentInputCtrlForUI.Get();
  if (!input) return;
  _inputActionsWrapper = dynamic_cast<UI_ChatPopup_InputActionWrapper*>(
      &input->EnableUIActionMapForPopup(Owner().InstanceId(), CurrentType()));
  if (_inputActionsWrapper)
    _inputActionsWrapper->OnChatPopupCloseInputActionPerformedEvent.Add(this, &ChatPopup::OnCloseBtnClicked);
}

void ChatPopup::TryCleanPopupInputActionMap() {
  if (_inputActionsWrapper) _inputActionsWrapper->OnChatPopupCloseInputActionPerformedEvent.RemoveReceiver(*this);
  _inputActionsWrapper = nullptr;
  PopupInfoV2::TryCleanPopupInputActionMap();
}
