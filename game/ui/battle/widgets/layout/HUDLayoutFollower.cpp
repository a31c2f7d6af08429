#include "game/ui/battle/widgets/layout/HUDLayoutFollower.h"

#include "engine/render/Renderer.h"
#include "game/core/config/OptionsManager.h"
#include "game/ui/battle/widgets/layout/HUDLayoutDataManager.h"

using namespace engine;

ENGINE_DESCRIBE(HUDLayoutFollower) {
  is.Base<BaseHUDObjectV2>();
}

void HUDLayoutFollower::OnCreate() {
  _layout.emplace(Owner());
  HUDLayoutDataManager::Instance().OnLayoutHasBeenChangedEvent.Add(this, &HUDLayoutFollower::UpdateLayout);
  OptionsManager::OnOptionChanged.Add(this, [this](OptionFieldType type, const OptionValue&) {
    if (type == OptionFieldType::ControlLayout) UpdateLayout();
  });
  Renderer::OnResized.Add(this, [this](int, int) { UpdateLayout(); });
  UpdateLayout();
}

void HUDLayoutFollower::UpdateLayout() {
  _layout->RestoreOrDefault(OptionsManager::ControlLayoutIndex());
}
