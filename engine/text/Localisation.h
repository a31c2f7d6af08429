#pragma once

#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "engine/base/Event.h"

// This folder handles text: terms in the player's language, CSV, Unicode and Base64.

namespace engine {

// The game's visible texts: terms such as "Popups/ok" and what they read in each language.
//
// A text may hold parameters: "{[VALUE]} coins". Sources are CSV files, "assets/localisation/*.csv":
//   Term,English [en],Russian [ru]
//   Popups/ok,OK,Хорошо
// A cell with commas, quotes or line breaks stands in quotes, a quote in it twice. Columns named Type and Desc are for
// those who write the texts.
class Localisation {
 public:
  // A term that no source has reads as itself; one without a text in the current language, as in the first language.
  static std::string Translate(std::string_view term);
  static bool HasTerm(std::string_view term);
  using Parameters = std::vector<std::pair<std::string, std::string>>;
  static std::string Translate(std::string_view term, const Parameters& parameters);

  // The player's choice is kept among the preferences, under "Language"; before one is made, it is the first language.
  static const std::string& CurrentLanguage();            // by its English name: "Russian"
  static const std::string& CurrentLanguageCode();        // "ru"
  static bool SetCurrentLanguage(std::string_view name);  // false when no source has it
  static std::vector<std::string> Languages();
  static std::vector<std::string> Terms();  // sorted

  // Adds a source's texts under "category/" (or as they are, without one); false for a damaged text, which changes
  // nothing. Merging keeps terms that the text lacks.
  static bool ImportCsv(std::string_view category, std::string_view csv, bool isMerged);
  // The version of the texts that come with the game, from "assets/Config/TextsVersion.txt": a number that grows.
  static std::string Version();

  // The language or the texts changed: every live text reads anew.
  static Event<> OnChanged;
};

}  // namespace engine
