#pragma once

#include <string_view>

// The languages of the interface in the order in which the settings list them.
class AvailableLanguagesHelper {
 public:
  static std::string_view GetLanguage(int index);  // empty for an index that none has
  static int GetIndex(std::string_view lang);      // -1 for any other name
};
