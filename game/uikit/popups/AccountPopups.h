#pragma once

#include "engine/base/Callback.h"
#include "game/uikit/MessagePopup.h"

// The questions around the player's account. None of them does anything itself: the answer goes to who has asked.

namespace engine {
class Button;
class LocalisedText;
class Toggle;
}  // namespace engine

// The platform's account that he has signed in with opens another player's profile. Shall it be this one from now on?
class ConnectSwitchAccountPopupV2 : public PopupInfoV2 {
 public:
  static constexpr PopupType kType = PopupType::ConnectSwitchAccountPopup;

  // The answer may restart the game: it comes when the frame is over, and before the popup goes.
  void Fill(const std::string& userName, int level, engine::Callback<bool> onAnswer);
  void OnConnectClicked() { Answer(true); }
  void OnCloseBtnClicked() override { Answer(false); }

  static void Describe(engine::ClassBuilder<ConnectSwitchAccountPopupV2>& is);

 private:
  void Answer(bool isWanted);
  engine::Routine WaitAnswered(bool isWanted);

  engine::Ref<engine::LocalisedText> _locParams;
  engine::Callback<bool> _onAnswer;
  bool _isAnswered = false;
};

// Whether to part with the platform's account. Who has asked hears of a yes alone.
class DisconnectSwitchAccountPopupV2 : public PopupInfoV2 {
 public:
  static constexpr PopupType kType = PopupType::DisconnectAccountPopup;

  void SetupPopup(engine::Callback<> onConfirmed) { _onConfirmed = std::move(onConfirmed); }
  void OnConnectClicked();
  void OnCloseBtnClicked() override { Destroy(); }

  static void Describe(engine::ClassBuilder<DisconnectSwitchAccountPopupV2>& is);

 private:
  engine::Routine WaitConfirmed(engine::Callback<> onConfirmed);

  engine::Callback<> _onConfirmed;
};

// The last step before what cannot be undone: "yes" answers only once the player has ticked the box.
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
  static void Describe(engine::ClassBuilder<ConfirmPromptPopup>& is);

 private:
  void ShowConfirmed(bool isConfirmed);

  engine::Ref<engine::Toggle> _confirm;
  engine::Ref<engine::Button> _yesBtn;
  engine::Ref<engine::Text> _yesBtnLabel;
};
