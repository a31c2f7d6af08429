#pragma once

#include "game/core/types/ItemTypes.h"
#include "game/ui/menu/viewer/View3DContainer.h"

// Shows a chest, whose lid opens.
class ChestView3DContainer : public View3DContainer {
 public:
  // Closed. Null, with an error, for a type without a model.
  engine::SceneObject* ShowChest(ChestType type);
  void SetLid(float openness);  // 0 is closed, 1 is open

  static ChestView3DContainer* Instance();  // null outside the menu
  static void Describe(engine::ClassBuilder<ChestView3DContainer>& is);

 private:
  engine::Ref<engine::SceneObject> _lid;
  bool _isSafe = false;  // with a door for a lid
};
