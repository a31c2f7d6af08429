#pragma once

#include <string>
#include <string_view>

#include "engine/base/Format.h"
#include "engine/text/Localisation.h"

// The texts of the battle chat and of item descriptions.
class LanguageManager {
 public:
  static std::string GetText(std::string_view key) { return engine::Localisation::Translate(key); }
  // The text contains placeholders: "{0}", "{1}" and so on.
  template <class... Args>
  static std::string GetTextFormat(std::string_view key, const Args&... args) {
    return engine::Format(GetText(key), args...);
  }
};
