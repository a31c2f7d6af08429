/*
 * Loads the controller stored under `path` when the component is created and hands it to the
 * animator of the same object; if loading yields null, it reports the file and sets no controller.
 */
#include "game/animation/states/ControllerLoader.h"

#include "engine/animation/Animator.h"
#include "engine/animation/AnimatorController.h"
#include "engine/storage/FileErrors.h"
#include "engine/storage/Resources.h"

using namespace engine;

void ControllerLoader::OnCreate() {
  AnimatorController* const controller = Resources::Load<AnimatorController>(path);
  if (!controller) {
    return FileErrors::Report(Owner().Name(), Format("[ControllerLoader] {0} cannot be read", path),
                              FileErrors::NameOfData(path));
  }
  GetComponent<Animator>()->SetController(controller);
}

ENGINE_DESCRIBE(ControllerLoader) {
  is.Fields<&ControllerLoader::path>();
}
