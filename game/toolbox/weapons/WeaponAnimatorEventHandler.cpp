/*
 * Turns the text argument of a clip event into a bool and raises OnStateChangedEvent with it.
 * Other text is logged and raises nothing.
 */
#include "game/toolbox/weapons/WeaponAnimatorEventHandler.h"

#include "engine/base/Log.h"
#include "engine/text/Unicode.h"

using namespace engine;

void WeaponAnimatorEventHandler::GlobalEvent(const std::string& boolDataString) {
  std::string word = ToLower(boolDataString);
  // Case and spaces don't matter: " True" becomes "true".
  std::erase(word, ' ');
  if (word == "true" || word == "false") {
    OnStateChangedEvent(word == "true");
  } else {
    Log::Error("[WeaponAnimatorEventHandler.GlobalEvent] \"{0}\" is neither true nor false", boolDataString);
  }
}

ENGINE_DESCRIBE(WeaponAnimatorEventHandler) {
  is.Methods<&WeaponAnimatorEventHandler::AnimationFrameEventHandler, &WeaponAnimatorEventHandler::GlobalEvent>();
}
