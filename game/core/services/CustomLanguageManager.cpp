#include "game/core/services/CustomLanguageManager.h"

#include "engine/text/Localisation.h"

using namespace engine;

const std::string& CustomLanguageManager::CurrentLanguage() {
  return Localisation::CurrentLanguage();
}

void CustomLanguageManager::SetCurrentLanguage(std::string_view name) {
  if (name == CurrentLanguage()) return;
  if (Localisation::SetCurrentLanguage(name)) OnCurrentLanguageCodeHasBeenChangedEvent();
}
