/*
 * Shows one chest model at a time and turns its lid. ShowChest loads a model only when the type
 * changes, finds its lid, closes it and enables the view; SetLid can then be called repeatedly to
 * animate the opening.
 */
#include "game/ui/menu/viewer/ChestView3DContainer.h"

#include "engine/base/Log.h"
#include "engine/scene/Template.h"
#include "game/ui/menu/viewer/Viewer3DController.h"

using namespace engine;

ENGINE_DESCRIBE(ChestView3DContainer) {
  is.Base<View3DContainer>();
}

ChestView3DContainer* ChestView3DContainer::Instance() {
  Viewer3DController* const viewers = Viewer3DController::Instance();
  return viewers ? dynamic_cast<ChestView3DContainer*>(viewers->GetContainer(ContainedItemType::Chest)) : nullptr;
}

SceneObject* ChestView3DContainer::ShowChest(ChestType type) {
  const std::string name = EnumText(type);
  if (!IsCurrent(name)) {
    Clean();
    SceneObject* const model = Templates::Instantiate("Models/Chests/" + name, &Container());
    if (!model) {
      Log::Error("[ChestView3DContainer.ShowChest] No model of {0}", type);
      return nullptr;
    }
    Present(*model, name);
    _lid = Templates::FindPart(*model, "lid");
    _isSafe = type == ChestType::LEGENDARY || type == ChestType::LEGENDARY_X3;
  }
  // Also closes a reused chest that was left open.
  SetLid(0);
  EnableCurrent();
  return CurrentModel();
}

void ChestView3DContainer::SetLid(float openness) {
  constexpr float kMaxLidDegrees = 112;
  if (!_lid) return;
  // At 0.5, a safe's door turns 56 degrees about Y, and another lid -56 degrees about X.
  _lid->SetLocalEulerAngles(_isSafe ? Vec3{0, kMaxLidDegrees * openness, 0} : Vec3{-kMaxLidDegrees * openness, 0, 0});
}
