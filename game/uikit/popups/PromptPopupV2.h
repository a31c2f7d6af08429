#pragma once

#include "game/uikit/MessagePopup.h"

namespace engine {
class Button;
}

// A question with two answers. The caller acts on the closing result.
class PromptPopupV2 : public MessagePopup {
 public:
  static constexpr PopupType kType = PopupType::PromptPopup;
  static constexpr const char* YES_BTN_CLICKED = "YES_BTN_CLICKED";
  static constexpr const char* NO_BTN_CLICKED = "NO_BTN_CLICKED";
  static constexpr const char* CLOSE_BTN_CLICKED = "CLOSE_BTN_CLICKED";

  void FillButtonsWithLocalization(std::string_view yesBtnTerm, std::string_view noBtnTerm);
  void FillButtonsWithText(std::string_view yesBtnText, std::string_view noBtnText);
  // Puts "no" on the highlighted button and "yes" on the plain one, for actions that cannot be undone.
  void SwapButtons();

  void OnYesBtnClicked() { Destroy(YES_BTN_CLICKED); }
  void OnNoBtnClicked() { Destroy(NO_BTN_CLICKED); }
  void OnCloseBtnClicked() override { Destroy(CLOSE_BTN_CLICKED); }

  void OnCreate() override;
  static void Describe(engine::ClassBuilder<PromptPopupV2>& is);

 private:
  engine::Ref<engine::Text> _yesBtnLabel, _noBtnLabel;
  engine::Ref<engine::Button> _yesBtn, _noBtn;
  bool _isSwapped = false;
};
