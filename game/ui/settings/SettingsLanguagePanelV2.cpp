/*
 * Shows a row for each available language and changes the game's language on a click. Fill gives
 * every row its callback and state and remembers the current language's row in _selectedItem. On a
 * click, the row calls the panel, which unmarks the former row and sets the language; then the row
 * marks itself.
 */
#include "game/ui/settings/SettingsLanguagePanelV2.h"

#include <algorithm>

#include "engine/base/Format.h"
#include "engine/text/Localisation.h"
#include "engine/ui/Text.h"
#include "game/core/diagnostics/ExceptionAnalytic.h"
#include "game/core/services/CustomLanguageManager.h"

using namespace engine;

namespace {

// The languages in their order on the panel, by their names in the localisation files.
constexpr std::string_view kLanguages[] = {
    "English",  "Russian",    "German", "French",          "Spanish", "Portuguese (Brazil)",   "Chinese (Simplified)",
    "Japanese", "Korean",     "Thai",   "Italian (Italy)", "Turkish", "Chinese (Traditional)", "Ukrainian",
    "Polish",   "Indonesian", "Hindi"};

// Keeps the panel's order, not that of the files: texts for Thai and English give English, Thai.
// Names must match exactly, and a language missing from kLanguages is left out. The result views
// the literals in kLanguages; views of `written` would dangle after the return.
std::vector<std::string_view> LanguagesWithTexts() {
  const std::vector<std::string> written = Localisation::Languages();
  std::vector<std::string_view> languages;
  std::ranges::copy_if(kLanguages, std::back_inserter(languages),
                       [&](std::string_view name) { return std::ranges::count(written, name) > 0; });
  return languages;
}

}  // namespace

ENGINE_DESCRIBE(SettingsLanguageTabItemV2) {
  using Item = SettingsLanguageTabItemV2;
  is.Fields<&Item::_langLoc, &Item::_activeBgGO, &Item::_inactiveBgGO>();
  is.Methods<&Item::OnItemClicked>();
}
ENGINE_DESCRIBE(SettingsLanguagePanelV2) {
  is.Fields<&SettingsLanguagePanelV2::_languageGrid>();
}

void SettingsLanguageTabItemV2::Fill(std::string_view lang, bool isSelected) {
  _language = lang;
  if (lang.empty()) {
    // An empty name is reported and the label keeps its text, but the row still gets its selected
    // state below.
    ExceptionAnalytic::Instance().AddException("[SettingLanguageTabItem] Language is null or empty");
  } else {
    _langLoc->SetTerm(Format("Lang/{0}", lang));
  }
  SetSelectedState(isSelected);
}

// Marks the selected language. Its row remains a button, because the focus would otherwise leave the panel with each
// selection.
void SettingsLanguageTabItemV2::SetSelectedState(bool isSelected) {
  _activeBgGO->SetActive(isSelected);
  _inactiveBgGO->SetActive(!isSelected);
}

void SettingsLanguageTabItemV2::OnItemClicked() {
  if (!_onClicked) return;
  // The callback must run first. If this row is already selected, the panel unmarks it as the
  // former one, and the next line marks it again.
  _onClicked(*this);
  SetSelectedState(true);
}

void SettingsLanguagePanelV2::Fill() {
  const std::vector<std::string_view> languages = LanguagesWithTexts();
  FillList(_languageGrid, static_cast<int>(languages.size()), [&](int index, SettingsLanguageTabItemV2& item) {
    const bool isSelected = languages[index] == CustomLanguageManager::CurrentLanguage();
    item.InitCallbacks({this, &SettingsLanguagePanelV2::OnLanguageItemClicked});
    item.Fill(languages[index], isSelected);
    // No row is marked if the current language is not listed, so OnLanguageItemClicked tests
    // _selectedItem before using it.
    if (isSelected) _selectedItem = &item;
  });
}

void SettingsLanguagePanelV2::OnLanguageItemClicked(SettingsLanguageTabItemV2& item) {
  if (_selectedItem) _selectedItem->SetSelectedState(false);
  _selectedItem = &item;
  CustomLanguageManager::SetCurrentLanguage(item.Language());
}
