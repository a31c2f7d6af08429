#pragma once

#include "game/uikit/MessagePopup.h"

// A message with one button.
class InfoPopup : public MessagePopup {
 public:
  static constexpr PopupType kType = PopupType::InfoPopup;
  static constexpr const char* YES_BTN_CLICKED = "YES_BTN_CLICKED";
  static constexpr const char* NO_BTN_CLICKED = "NO_BTN_CLICKED";
  static constexpr const char* CLOSE_BTN_CLICKED = "CLOSE_BTN_CLICKED";

  void FillButtonsWithLocalization(std::string_view yesBtnTerm) { ShowTerm(*_yesBtnLabel, yesBtnTerm); }
  void FillButtonsWithText(std::string_view yesBtnText) { ShowText(*_yesBtnLabel, yesBtnText); }

  void OnYesBtnClicked() { Destroy(YES_BTN_CLICKED); }
  void OnNoBtnClicked() { Destroy(NO_BTN_CLICKED); }  // called by the second button, if the template has one
  void OnCloseBtnClicked() override { Destroy(CLOSE_BTN_CLICKED); }

  static void Describe(engine::ClassBuilder<InfoPopup>& is);

 private:
  engine::Ref<engine::Text> _yesBtnLabel;
};
