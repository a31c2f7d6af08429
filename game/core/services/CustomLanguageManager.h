#pragma once

#include <string>
#include <string_view>

#include "engine/base/Event.h"

// The language of the game's texts, by its English name: "Portuguese (Brazil)".
class CustomLanguageManager {
 public:
  static const std::string& CurrentLanguage();
  static void SetCurrentLanguage(std::string_view name);
  // Until a language has been chosen, the game speaks the device's, or one that its speakers read.
  static void FollowDevice();
  // After a real change.
  static inline engine::Event<> OnCurrentLanguageCodeHasBeenChangedEvent;
};
