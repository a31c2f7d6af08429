#include "game/animation/states/ControllerLoader.h"

#include "engine/animation/Animator.h"
#include "engine/animation/AnimatorController.h"
#include "engine/storage/FileFaults.h"
#include "engine/storage/Resources.h"

using namespace engine;

void ControllerLoader::OnCreate() {
  AnimatorController* const controller = Resources::Load<AnimatorController>(path);
  if (!controller) {
    return FileFaults::Tell(Owner().Name(), Format("[ControllerLoader] {0} cannot be read", path),
                            FileFaults::NameOfData(path));
  }
  GetComponent<Animator>()->SetController(controller);
}

ENGINE_DESCRIBE(ControllerLoader) {
  is.Fields<&ControllerLoader::path>();
}
