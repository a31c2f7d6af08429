#pragma once

#include "game/core/types/ItemTypes.h"
#include "game/ui/menu/viewer/View3DContainer.h"

// Shows a chest with a movable lid.
class ChestView3DContainer : public View3DContainer {
 public:
  // Shows the chest closed. If the type has no model, logs an error and returns null.
  engine::SceneObject* ShowChest(ChestType type);
  void SetLid(float openness);  // 0 is closed, 1 is open

  static ChestView3DContainer* Instance();  // null outside the menu
  static void Describe(engine::ClassBuilder<ChestView3DContainer>& is);

 private:
  engine::Ref<engine::SceneObject> _lid;
  bool _isSafe = false;  // has a door in place of a lid
};
