#include "game/uikit/popups/PromptPopupV2.h"

#include "engine/ui/Button.h"
#include "engine/ui/Text.h"

using namespace engine;

ENGINE_DESCRIBE(PromptPopupV2) {
  is.Base<MessagePopup>();
  is.Fields<&PromptPopupV2::_yesBtnLabel, &PromptPopupV2::_noBtnLabel, &PromptPopupV2::_yesBtn,
            &PromptPopupV2::_noBtn>();
}

void PromptPopupV2::OnCreate() {
  _yesBtn->OnClick.Add(this, [this] { _isSwapped ? OnNoBtnClicked() : OnYesBtnClicked(); });
  _noBtn->OnClick.Add(this, [this] { _isSwapped ? OnYesBtnClicked() : OnNoBtnClicked(); });
}

void PromptPopupV2::FillButtonsWithLocalization(std::string_view yesBtnTerm, std::string_view noBtnTerm) {
  ShowTerm(*_yesBtnLabel, yesBtnTerm);
  ShowTerm(*_noBtnLabel, noBtnTerm);
}

void PromptPopupV2::FillButtonsWithText(std::string_view yesBtnText, std::string_view noBtnText) {
  ShowText(*_yesBtnLabel, yesBtnText);
  ShowText(*_noBtnLabel, noBtnText);
}

void PromptPopupV2::SwapButtons() {
  const LocalisedText &yes = LocalisedText::Of(*_yesBtnLabel), &no = LocalisedText::Of(*_noBtnLabel);
  if (yes.IsEnabled() && no.IsEnabled()) {
    FillButtonsWithLocalization(std::string(no.Term()), std::string(yes.Term()));
  } else {
    FillButtonsWithText(std::string(_noBtnLabel->GetText()), std::string(_yesBtnLabel->GetText()));
  }
  // Swap the labels as well, so that captions that are set later appear on the button with the matching answer.
  std::swap(_yesBtnLabel, _noBtnLabel);
  _isSwapped = !_isSwapped;
}
