#pragma once

#include "game/uikit/PopupInfoV2.h"

// This folder has the battle's chat as a popup.

class BattleChatView;
class ChatPlayerItemViewController;
class ChatTargetToggles;
class GameScore;
struct UI_ChatPopup_InputActionWrapper;

// The chat with the list of its recipients. On devices with a keyboard the player can type at once, and the return key
// sends the line and closes the chat.
class ChatPopup : public PopupInfoV2 {
 public:
  static constexpr PopupType kType = PopupType::ChatPopup;

  void Init(GameScore& gameScore, int localUserID);
  void OnCloseBtnClicked() override { Destroy(); }

  void OnCreate() override;
  void OnEnable() override;
  void OnFrame() override;
  static void Describe(engine::ClassBuilder<ChatPopup>& is);

 private:
  void TryInitPopupInputActionMap() override;
  void TryCleanPopupInputActionMap() override;
  void OnPlayerClicked(const std::string& name);
  void OnLineSubmitted(const std::string& line);
  void FocusInput();
  engine::Routine FocusInputInNextFrame();

  engine::Ref<BattleChatView> _chat;
  engine::Ref<ChatTargetToggles> _target;
  engine::Ref<ChatPlayerItemViewController> _chatPlayerPanel;
  engine::Ref<UI_ChatPopup_InputActionWrapper> _inputActionsWrapper;
};
