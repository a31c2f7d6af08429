#pragma once

#include <string_view>

#include "game/core/types/WeaponType.h"
#include "game/ui/menu/viewer/ModelWithCollider3DContainer.h"

// Shows ammunition. For a weapon, shows its default ammunition.
class AmmoView3DContainer : public View3DContainer {
 public:
  engine::SceneObject* Instantiate3DModel(CCItem* item) override;
  static std::string_view GetDefaultSystemNameByWeaponType(WeaponType type);
  static void Describe(engine::ClassBuilder<AmmoView3DContainer>& is);
};

// BoosterView3DContainer and KillStreakView3DContainer show the item that was passed to InitDataModel.
class BoosterView3DContainer : public ModelWithCollider3DContainer {
 public:
  engine::SceneObject* Instantiate3DModel(CCItem*) override;
  static void Describe(engine::ClassBuilder<BoosterView3DContainer>& is);
};

class KillStreakView3DContainer : public ModelWithCollider3DContainer {
 public:
  engine::SceneObject* Instantiate3DModel(CCItem*) override;
  static void Describe(engine::ClassBuilder<KillStreakView3DContainer>& is);
};
