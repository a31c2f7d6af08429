/*
 * Fills a title and a message label either with localisation terms or with fixed text. Both ways
 * use the LocalisedText of the label: ShowTerm gives it a term, and ShowText switches it off so
 * that it cannot replace the text.
 */
#include "game/uikit/MessagePopup.h"

#include "engine/ui/Text.h"

using namespace engine;

ENGINE_DESCRIBE(MessagePopup) {
  is.Base<PopupInfoV2>();
  is.Fields<&MessagePopup::_titleLabel, &MessagePopup::_msgLabel>();
}

void MessagePopup::FillWithLocalization(std::string_view titleTerm, std::string_view msgTerm,
                                        const Localisation::Parameters& parameters) {
  ShowTerm(*_titleLabel, titleTerm, parameters);
  ShowTerm(*_msgLabel, msgTerm, parameters);
}

void MessagePopup::FillWithText(std::string_view title, std::string_view msg) {
  ShowText(*_titleLabel, title);
  ShowText(*_msgLabel, msg);
}

// Reads the text from the label, so after FillWithLocalization this is not necessarily the term
// that was passed.
const std::string& MessagePopup::Title() const {
  return _titleLabel->GetText();
}
const std::string& MessagePopup::Message() const {
  return _msgLabel->GetText();
}

void MessagePopup::ShowTerm(Text& label, std::string_view term, const Localisation::Parameters& parameters) {
  LocalisedText& localised = LocalisedText::Of(label);
  // A string that is not a term is shown unchanged. It may come from a server, so its markup is ignored.
  if (localised.IsEnabled()) label.SetRich(Localisation::HasTerm(term));
  localised.SetTerm(term);
  for (const auto& [name, value] : parameters) localised.SetParameter(name, value);
}

void MessagePopup::ShowText(Text& label, std::string_view text) {
  // ShowTerm checks this state too: on a label that is switched off, it leaves the markup setting
  // alone.
  LocalisedText::Of(label).SetEnabled(false);
  label.SetRich(false);
  label.SetText(text);
}
