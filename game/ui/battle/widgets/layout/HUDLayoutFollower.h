#pragma once

#include <optional>

#include "game/ui/battle/widgets/BaseHUDObjectV2.h"
#include "game/ui/battle/widgets/layout/HUDLayoutV2.h"

// Applies the player's layout to a control outside the HUD's view. The view places its own controls.
class HUDLayoutFollower : public BaseHUDObjectV2 {
 public:
  void OnCreate() override;
  static void Describe(engine::ClassBuilder<HUDLayoutFollower>& is);

 private:
  void UpdateLayout();

  std::optional<HUDLayoutV2> _layout;
};
