/*
 * Looks up terms in a table that is filled from CSV files on first use, and puts parameters into
 * the texts found. The static functions for terms and languages go through one shared object,
 * which holds the languages, the index of the current one and the texts of each term. An import
 * extends or replaces entries of this table. Listeners are told after a change of language or a
 * successful import, so they already see the new state.
 */
#include "engine/text/Localisation.h"

#include <map>

#include "engine/base/Log.h"
#include "engine/base/Parse.h"
#include "engine/storage/Preferences.h"
#include "engine/storage/Resources.h"
#include "engine/text/Csv.h"

namespace engine {

constinit Event<> Localisation::OnChanged;

namespace {

constexpr const char* kLanguageKey = "Language";

struct Language {
  std::string name, code;
};

// Reads the heading of a column, such as "English [en]".
Language ReadLanguage(const std::string& heading) {
  // For "English [en]", `bracket` is 7 and the size is 12, so the code has 12 - 7 - 3 = 2 letters.
  const size_t bracket = heading.find(" [");
  if (bracket == std::string::npos || !heading.ends_with(']')) return {heading, {}};
  return {heading.substr(0, bracket), heading.substr(bracket + 2, heading.size() - bracket - 3)};
}

class Texts {
 public:
  // Reads the game's texts on first use. Never destroyed, because static objects may use it at exit.
  static Texts& Get() {
    static Texts& texts = *new Texts;
    return texts;
  }

  const std::vector<Language>& Languages() const { return _languages; }
  const Language& Current() const { return _languages[_current]; }

  bool Choose(std::string_view language) {
    const auto found = std::ranges::find(_languages, language, &Language::name);
    if (found == _languages.end()) return false;
    _current = found - _languages.begin();
    return true;
  }

  // Returns null if the term is unknown.
  const std::string* Find(std::string_view term) const {
    const auto found = _terms.find(term);
    if (found == _terms.end()) return nullptr;
    const std::vector<std::string>& texts = found->second;
    // The first text exists, because Import gives each term at least one, though it may be empty.
    return _current < texts.size() && !texts[_current].empty() ? &texts[_current] : &texts[0];
  }

  bool Import(std::string_view category, std::string_view csv, bool isMerged) {
    const auto rows = ReadCsv(csv);
    if (!rows || rows->empty()) return false;
    const std::vector<std::string>& headings = rows->front();
    // Checked before the first change, so that invalid data leaves the table as it was. Shorter
    // rows are allowed.
    if (std::ranges::any_of(*rows, [&](const auto& row) { return row.size() > headings.size(); })) return false;
    const std::string prefix = category.empty() ? "" : std::string(category) + "/";
    // Without a category the prefix is empty, and all terms are removed.
    if (!isMerged) std::erase_if(_terms, [&](const auto& term) { return term.first.starts_with(prefix); });
    for (size_t column = 1; column < headings.size(); ++column) {
      if (headings[column] == "Type" || headings[column] == "Desc") continue;
      const size_t language = IndexOf(ReadLanguage(headings[column]));
      for (auto row = rows->begin() + 1; row != rows->end(); ++row) {
        std::vector<std::string>& texts = _terms[prefix + row->front()];
        if (texts.size() <= language) texts.resize(language + 1);
        // An empty cell keeps the text from an earlier import, but the term is known even so.
        if (column < row->size() && !(*row)[column].empty()) texts[language] = (*row)[column];
      }
    }
    return true;
  }

  std::vector<std::string> Terms() const {
    std::vector<std::string> names;
    for (const auto& [term, texts] : _terms) names.push_back(term);
    return names;
  }

 private:
  Texts() {
    for (TextAsset* source : Resources::LoadAll<TextAsset>("localisation")) {
      // Calls Import directly, because Localisation::ImportCsv would call Get again while this
      // object is still being made.
      if (!Import({}, source->text, true)) Log::Error("[Localisation] {0} is damaged", source->Path());
      Resources::Unload(source);
    }
    // Current needs at least one language.
    if (_languages.empty()) _languages.push_back({"English", "en"});
    // If no language has the stored name, the first one stays current.
    Choose(Preferences::GetString(kLanguageKey));
  }

  // Languages are only added at the end, so the indices used in _terms stay valid.
  size_t IndexOf(const Language& language) {
    const auto known = std::ranges::find(_languages, language.name, &Language::name);
    if (known != _languages.end()) return known - _languages.begin();
    _languages.push_back(language);
    return _languages.size() - 1;
  }

  std::vector<Language> _languages;
  size_t _current = 0;
  std::map<std::string, std::vector<std::string>, std::less<>> _terms;  // the texts of each term, by language
};

}  // namespace

std::string Localisation::Translate(std::string_view term) {
  const std::string* const text = Texts::Get().Find(term);
  return text ? *text : std::string(term);
}

std::string Localisation::Translate(std::string_view term, const Parameters& parameters) {
  std::string text = Translate(term);
  // In "{[VALUE]} coins", `at` is 0 and `end` is 7, so the name has five letters and nine
  // characters are replaced. The search goes on after the inserted value, so that a "{[" in it is
  // not expanded.
  for (size_t at = text.find("{["); at != std::string::npos; at = text.find("{[", at)) {
    const size_t end = text.find("]}", at);
    if (end == std::string::npos) break;
    const std::string_view name = std::string_view(text).substr(at + 2, end - at - 2);
    const auto given = std::ranges::find(parameters, name, &Parameters::value_type::first);
    if (given == parameters.end()) {
      // An unknown parameter stays visible in the text.
      at = end;
    } else {
      text.replace(at, end + 2 - at, given->second);
      at += given->second.size();
    }
  }
  return text;
}

bool Localisation::HasTerm(std::string_view term) {
  return Texts::Get().Find(term) != nullptr;
}

// The reference may become invalid when an import adds a language.
const std::string& Localisation::CurrentLanguage() {
  return Texts::Get().Current().name;
}
const std::string& Localisation::CurrentLanguageCode() {
  return Texts::Get().Current().code;
}

bool Localisation::SetCurrentLanguage(std::string_view name) {
  if (name == CurrentLanguage()) return true;
  if (!Texts::Get().Choose(name)) return false;
  Preferences::SetString(kLanguageKey, name);
  OnChanged();
  return true;
}

std::vector<std::string> Localisation::Languages() {
  std::vector<std::string> names;
  for (const Language& language : Texts::Get().Languages()) names.push_back(language.name);
  return names;
}

std::vector<std::string> Localisation::Terms() {
  return Texts::Get().Terms();
}

bool Localisation::ImportCsv(std::string_view category, std::string_view csv, bool isMerged) {
  if (!Texts::Get().Import(category, csv, isMerged)) return false;
  OnChanged();
  return true;
}

std::string Localisation::Version() {
  std::string version;
  Resources::ReadText("Config/TextsVersion", version);
  return std::string(Trim(version));
}

}  // namespace engine
