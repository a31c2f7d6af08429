#pragma once

#include "engine/base/Callback.h"
#include "game/uikit/MessagePopup.h"

// Questions about the player's account. The popups only report the answer to the caller.

namespace engine {
class Button;
class LocalisedText;
class Toggle;
}  // namespace engine

// The player has signed in to a platform account that belongs to another profile. Asks whether to switch to that
// profile.
class ConnectSwitchAccountPopupV2 : public PopupInfoV2 {
 public:
  static constexpr PopupType kType = PopupType::ConnectSwitchAccountPopup;

  // `onAnswer` is called at the end of the frame and before the popup closes, because it may restart the game.
  void Fill(const std::string& userName, int level, engine::Callback<bool> onAnswer);
  void OnConnectClicked() { Answer(true); }
  void OnCloseBtnClicked() override { Answer(false); }

  static void Describe(engine::ClassBuilder<ConnectSwitchAccountPopupV2>& is);

 private:
  void Answer(bool isWanted);
  engine::Routine AnswerAtEndOfFrame(bool isWanted);

  engine::Ref<engine::LocalisedText> _locParams;
  engine::Callback<bool> _onAnswer;
  bool _isAnswered = false;
};

// Asks whether to disconnect the platform account. `onConfirmed` is only called if the player agrees.
class DisconnectSwitchAccountPopupV2 : public PopupInfoV2 {
 public:
  static constexpr PopupType kType = PopupType::DisconnectAccountPopup;

  void SetupPopup(engine::Callback<> onConfirmed) { _onConfirmed = std::move(onConfirmed); }
  void OnConnectClicked();
  void OnCloseBtnClicked() override { Destroy(); }

  static void Describe(engine::ClassBuilder<DisconnectSwitchAccountPopupV2>& is);

 private:
  engine::Routine ConfirmAtEndOfFrame(engine::Callback<> onConfirmed);

  engine::Callback<> _onConfirmed;
};

// The confirmation of an action that cannot be undone. The confirm button is only enabled after the player has ticked a
// box.
class ConfirmPromptPopup : public MessagePopup {
 public:
  static constexpr PopupType kType = PopupType::ConfirmPromptPopup;
  static constexpr const char* YES_BTN_CLICKED = "YES_BTN_CLICKED";
  static constexpr const char* CLOSE_BTN_CLICKED = "CLOE_BTN_CLICKED";

  void FillButtonsWithLocalization(std::string_view yesBtnTerm) { ShowTerm(*_yesBtnLabel, yesBtnTerm); }
  void FillButtonsWithText(std::string_view yesBtnText) { ShowText(*_yesBtnLabel, yesBtnText); }
  void OnYesBtnClicked() { Destroy(YES_BTN_CLICKED); }
  void OnCloseBtnClicked() override { Destroy(CLOSE_BTN_CLICKED); }

  void OnCreate() override;
  void OnEnable() override;
  static void Describe(engine::ClassBuilder<ConfirmPromptPopup>& is);

 private:
  void ShowConfirmed(bool isConfirmed);

  engine::Ref<engine::Toggle> _confirm;
  engine::Ref<engine::Button> _yesBtn;
  engine::Ref<engine::Text> _yesBtnLabel;
};
