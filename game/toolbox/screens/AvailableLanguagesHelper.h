#pragma once

#include <string_view>

// The languages of the interface, in the order of the settings window.
class AvailableLanguagesHelper {
 public:
  static std::string_view GetLanguage(int index);  // empty if out of range
  static int GetIndex(std::string_view lang);      // -1 if unknown
};
