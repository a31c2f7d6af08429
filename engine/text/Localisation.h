#pragma once

#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "engine/base/Event.h"

// This folder handles text: terms in the player's language, CSV, Unicode and Base64.

namespace engine {

// The game's visible texts. A term such as "Popups/ok" has a text in each language.
//
// Texts may have parameters: "{[VALUE]} coins". The sources are CSV files, "assets/localisation/*.csv":
//   Term,English [en],Russian [ru]
//   Popups/ok,OK,Хорошо
// Put cells with commas, quotes or line breaks in quotes, and double the quotes inside. Columns named Type and Desc are
// notes for translators.
class Localisation {
 public:
  // Returns the term itself if it is unknown, and the text of the first language if there is no translation.
  static std::string Translate(std::string_view term);
  static bool HasTerm(std::string_view term);
  using Parameters = std::vector<std::pair<std::string, std::string>>;
  static std::string Translate(std::string_view term, const Parameters& parameters);

  // The player's choice is stored in the preferences under "Language". The default is the first language.
  static const std::string& CurrentLanguage();            // the English name: "Russian"
  static const std::string& CurrentLanguageCode();        // "ru"
  static bool SetCurrentLanguage(std::string_view name);  // returns false if no source has this language
  static std::vector<std::string> Languages();
  static std::vector<std::string> Terms();  // sorted

  // Adds texts, with "category/" before their terms if there is a category. If isMerged is false, the category's
  // existing terms are removed first. Returns false and changes nothing if the data is invalid.
  static bool ImportCsv(std::string_view category, std::string_view csv, bool isMerged);
  // The version of the texts that are part of the game, an increasing number from "assets/Config/TextsVersion.txt".
  static std::string Version();

  // Raised when the language or the texts have changed. All visible texts are then updated.
  static Event<> OnChanged;
};

}  // namespace engine
