#pragma once

#include <string>
#include <string_view>

#include "engine/base/Event.h"

// The language of the game's texts, identified by its English name: "Portuguese (Brazil)".
class CustomLanguageManager {
 public:
  static const std::string& CurrentLanguage();
  static void SetCurrentLanguage(std::string_view name);
  // Until the player has chosen a language, uses the device's language, or a related one that its speakers can read.
  static void FollowDevice();
  // Raised only if the language has really changed.
  static inline engine::Event<> OnCurrentLanguageCodeHasBeenChangedEvent;
};
