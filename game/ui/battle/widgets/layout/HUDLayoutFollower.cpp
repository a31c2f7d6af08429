#include "game/ui/battle/widgets/layout/HUDLayoutFollower.h"

#include "game/core/config/OptionsManager.h"
#include "game/ui/battle/widgets/layout/HUDLayoutDataManager.h"
#include "game/ui/battle/widgets/layout/HUDLayoutV2.h"

using namespace engine;

ENGINE_DESCRIBE(HUDLayoutFollower) {
  is.Base<BaseHUDObjectV2>();
}

void HUDLayoutFollower::OnCreate() {
  HUDLayoutDataManager::Instance().OnLayoutHasBeenChangedEvent.Add(this, &HUDLayoutFollower::UpdateLayout);
  OptionsManager::OnOptionChanged.Add(this, [this](OptionFieldType type, const OptionValue&) {
    if (type == OptionFieldType::ControlLayout) UpdateLayout();
  });
  UpdateLayout();
}

void HUDLayoutFollower::UpdateLayout() {
  HUDLayoutV2(Owner()).RestoreOrDefault(OptionsManager::ControlLayoutIndex());
}
