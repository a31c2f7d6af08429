/*
 * Describes the labels and the button handler of the popup to the engine, and fills the labels
 * with localisation terms, not with finished text.
 */
#include "game/tutorial/menu/TutorialMessagePopupV2.h"

#include "engine/ui/Text.h"

using namespace engine;

ENGINE_DESCRIBE(TutorialMessagePopupV2) {
  using Self = TutorialMessagePopupV2;
  is.Base<PopupInfoV2>();
  is.Fields<&Self::_titleLocLabel, &Self::_descLocLabel, &Self::_okBtnLocLabel>();
  is.Methods<&Self::OnOkBtnClicked>();
}

void TutorialMessagePopupV2::Fill(std::string_view titleTerm, std::string_view textTerm, std::string_view btnTerm) {
  _okBtnLocLabel->SetTerm(btnTerm);
  _titleLocLabel->SetTerm(titleTerm);
  _descLocLabel->SetTerm(textTerm);
}
