#pragma once

#include <string>
#include <string_view>

#include "engine/base/Event.h"

// The language of the game's texts, by its English name: "Portuguese (Brazil)".
class CustomLanguageManager {
 public:
  static const std::string& CurrentLanguage();
  static void SetCurrentLanguage(std::string_view name);
  // After a real change.
  static inline engine::Event<> OnCurrentLanguageCodeHasBeenChangedEvent;
};
