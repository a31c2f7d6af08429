#include "game/ui/menu/armory/SpecializationWindow.h"

#include "game/profile/catalogue/ShopManager.h"
#include "game/profile/items/Wear.h"

using namespace engine;

ENGINE_DESCRIBE(SpecializationWindow) {
  is.Base<WearSelectWindowV2>();
}

void SpecializationWindow::OnEnable() {
  _kit.emplace(Callback<>{this, [this] { Refresh(); }});
  WearSelectWindowV2::OnEnable();
}

void SpecializationWindow::OnDisable() {
  WearSelectWindowV2::OnDisable();
  _kit.reset();
}

void SpecializationWindow::Fill() {
  std::vector<CCItem*> listed;
  for (const CCWearType type : {CCWearType::Gloves, CCWearType::Boots, CCWearType::Heads}) {
    for (Wear* wear : ShopManager::Instance().GetWearsListByType(type)) listed.push_back(wear);
  }
  FillItemsList(listed, {});
}
