#include "engine/text/Localisation.h"
#include "engine/ui/Text.h"

namespace engine {

ENGINE_DESCRIBE(LocalisedText) {
  is.Fields<&LocalisedText::_term>();
}

void LocalisedText::SetTerm(std::string_view term) {
  const bool removesText = IsEnabled() && term.empty() && !_term.empty();
  _term = term;
  if (Text* const text = removesText ? GetComponent<Text>() : nullptr) text->SetText("");
  Refresh();
}

LocalisedText& LocalisedText::Of(Text& text) {
  LocalisedText* const found = text.GetComponent<LocalisedText>();
  return found ? *found : text.Owner().AddComponent<LocalisedText>();
}

void LocalisedText::SetParameter(std::string_view name, std::string_view value) {
  const Text* const text = GetComponent<Text>();
  SetMarkedParameter(name, text && text->IsRich() ? Text::WithoutMarks(value) : std::string(value));
}

void LocalisedText::SetMarkedParameter(std::string_view name, std::string_view value) {
  const auto known = std::ranges::find(_parameters, name, &std::pair<std::string, std::string>::first);
  if (known != _parameters.end()) {
    known->second = value;
  } else {
    _parameters.emplace_back(name, value);
  }
  Refresh();
}

void LocalisedText::Refresh() {
  if (!IsEnabled() || _term.empty()) return;
  if (Text* text = GetComponent<Text>()) text->SetText(Localisation::Translate(_term, _parameters));
}

void LocalisedText::OnEnable() {
  Localisation::OnChanged.Add(this, &LocalisedText::Refresh);
  Refresh();
}
void LocalisedText::OnDisable() {
  Localisation::OnChanged.Remove(this, &LocalisedText::Refresh);
}

}  // namespace engine
