/*
 * Passes the language choice on to Localisation, which holds the current name, and raises the
 * change event only when a new name is accepted.
 */
#include "game/core/services/CustomLanguageManager.h"

#include "engine/device/Device.h"
#include "engine/storage/Preferences.h"
#include "engine/text/Localisation.h"
#include "game/core/config/DeviceUtils.h"

using namespace engine;

const std::string& CustomLanguageManager::CurrentLanguage() {
  return Localisation::CurrentLanguage();
}

void CustomLanguageManager::SetCurrentLanguage(std::string_view name) {
  if (name == CurrentLanguage()) return;
  if (Localisation::SetCurrentLanguage(name)) OnCurrentLanguageCodeHasBeenChangedEvent();
}

void CustomLanguageManager::FollowDevice() {
  // This class does not write the preference itself.
  if (!Preferences::Has("Language")) SetCurrentLanguage(Utils::GetRelatedLanguage(Device().language));
}
