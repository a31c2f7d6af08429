#pragma once

#include "game/ui/battle/widgets/BaseHUDObjectV2.h"

// Keeps a control where the player has put it, for one that is no part of the view, which places its own.
class HUDLayoutFollower : public BaseHUDObjectV2 {
 public:
  void OnCreate() override;
  static void Describe(engine::ClassBuilder<HUDLayoutFollower>& is);

 private:
  void UpdateLayout();
};
