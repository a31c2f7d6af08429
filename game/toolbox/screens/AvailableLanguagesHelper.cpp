/*
 * Maps the position of a language to its name and back through one constant array, so both
 * directions agree. Unknown input does not throw: each method logs an error and returns a marker
 * that the caller has to check.
 */
#include "game/toolbox/screens/AvailableLanguagesHelper.h"

#include <algorithm>

#include "engine/base/Log.h"

using namespace engine;

namespace {
// The array position is the index, so reordering the names changes what an index kept elsewhere
// refers to.
constexpr std::string_view kLanguages[] = {
    "English",  "Russian", "German", "French", "Spanish", "Portuguese (Brazil)", "Chinese (Simplified)",
    "Japanese", "Korean"};
}

std::string_view AvailableLanguagesHelper::GetLanguage(int index) {
  if (index >= 0 && index < std::ssize(kLanguages)) return kLanguages[index];
  Log::Error("[AvailableLanguagesHelper.GetLanguage(int)] _indexToLangDict does not contain key {0}", index);
  return {};
}

int AvailableLanguagesHelper::GetIndex(std::string_view lang) {
  Log::Info("[AvailableLanguagesHelper.GetIndex(string)] lang={0}", lang);
  // The match is exact, including case. "German" gives 2, and an unknown name gives the end of the
  // array, which equals its size.
  const auto index = static_cast<int>(std::ranges::find(kLanguages, lang) - kLanguages);
  if (index == std::ssize(kLanguages)) {
    Log::Error("[AvailableLanguagesHelper.GetIndex(int)] _langToIndexDict does not contain key {0}", lang);
    return -1;
  }
  Log::Info("[AvailableLanguagesHelper.GetIndex(string)] Contains. lang={0}, index={1}", lang, index);
  return index;
}
