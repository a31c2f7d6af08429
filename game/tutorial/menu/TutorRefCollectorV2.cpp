/*
 * Finds a marked button by searching the component tree of the menu on each call, so nothing is
 * cached that could go stale.
 */
#include "game/tutorial/menu/TutorRefCollectorV2.h"

#include "game/core/diagnostics/ExceptionAnalytic.h"

using namespace engine;

ENGINE_DESCRIBE(MenuTutorialButtonToCloneV2) {
  is.Fields<&MenuTutorialButtonToCloneV2::_type>();
}

ENGINE_DESCRIBE(TutorRefCollectorV2) {
  is.Fields<&TutorRefCollectorV2::_menu>();
}

MenuTutorialButtonToCloneV2* TutorRefCollectorV2::GetRef(TutorGOType type) const {
  // The argument true includes inactive objects, and so the buttons of closed windows.
  for (auto* const button : _menu->GetComponentsInChildren<MenuTutorialButtonToCloneV2>(true)) {
    if (button->Type() == type) return button;
  }
  ExceptionAnalytic::Instance().AddException("[TutorialReferencesCollector.GetRef(TutorGOType={0})] Cant find.", type);
  return nullptr;
}
