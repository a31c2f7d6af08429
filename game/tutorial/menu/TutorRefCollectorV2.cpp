#include "game/tutorial/menu/TutorRefCollectorV2.h"

#include <algorithm>

#include "game/core/diagnostics/ExceptionAnalytic.h"

using namespace engine;

ENGINE_DESCRIBE(MenuTutorialButtonToCloneV2) {
  is.Fields<&MenuTutorialButtonToCloneV2::_type>();
}

ENGINE_DESCRIBE(TutorRefCollectorV2) {
  is.Fields<&TutorRefCollectorV2::_tutorialObjects>();
}

MenuTutorialButtonToCloneV2* TutorRefCollectorV2::GetRef(TutorGOType type) const {
  const auto found =
      std::ranges::find_if(_tutorialObjects, [type](const auto& object) { return object && object->Type() == type; });
  if (found != _tutorialObjects.end()) return found->Get();
  ExceptionAnalytic::Instance().AddException("[TutorialReferencesCollector.GetRef(TutorGOType={0})] Cant find.", type);
  return nullptr;
}
