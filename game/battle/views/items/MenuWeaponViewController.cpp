/*
 * Builds a display-only weapon view on a plain model and keeps its parts equal to a given set.
 * AddTo wires the renderers and slots. Fit then compares each slot with what Attached reports and
 * changes only those that differ.
 */
#include "game/battle/views/items/MenuWeaponViewController.h"

#include "engine/model/ModelInstance.h"
#include "game/assets/RenderController.h"
#include "game/core/types/LayersHelper.h"
#include "game/profile/items/WeaponPartSlot.h"

using namespace engine;

MenuWeaponViewController& MenuWeaponViewController::AddTo(ModelInstance& model) {
  auto& view = model.Owner().AddComponent<MenuWeaponViewController>();
  // A path without a slash also works: npos + 1 wraps to 0, so the whole path becomes the name.
  view.SystemName = model.ModelPath().substr(model.ModelPath().rfind('/') + 1);
  view.renderController = &model.Owner().AddComponent<RenderController>();
  view.renderController->DoFind();
  view.slotController = &model.Owner().AddComponent<WeaponSlotController>();
  view.slotController->FindSlots(model);
  return view;
}

int MenuWeaponViewController::GetWeaponLayer() const {
  return LayersHelper::WEAPON_CAMERA;
}

void MenuWeaponViewController::Fit(const WeaponPartSlot& parts) {
  // Part types are numbered from 1, so the loop includes SlotsCount.
  for (int number = 1; number <= WeaponPartSlot::SlotsCount; ++number) {
    const auto type = static_cast<WeaponPartType>(number);
    const std::string wanted = parts[type] ? parts[type]->SystemName : "";
    if (Attached(type) == wanted) continue;
    Dettach(type);
    // SKIN is passed on even with an empty name; any other empty slot just stays detached.
    if (!wanted.empty() || type == WeaponPartType::SKIN) Attach(wanted, type, Owner().Layer());
  }
}

std::string MenuWeaponViewController::Attached(WeaponPartType type) const {
  if (type == WeaponPartType::SKIN) return CurrentWeaponSkinSystemName();
  const WeaponPartViewController* const part = AttachedPart(type);
  return part ? part->SystemName : "";
}

ENGINE_DESCRIBE(MenuWeaponViewController) {
  is.Base<BaseWeaponViewController>();
}
