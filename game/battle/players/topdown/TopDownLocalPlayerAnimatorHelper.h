#pragma once

#include "engine/animation/AnimatorController.h"
#include "engine/scene/SceneObject.h"
#include "game/battle/views/body/ThirdLookAnimatorHelper.h"

// Keeps a weapon's animator controller loaded. Its object is in the pool AnimatorAsset, under the weapon's name.
class PoolAnimatorContainer : public engine::Component {
 public:
  engine::Ref<engine::AnimatorController> RuntimeAnimatorController;
  static void Describe(engine::ClassBuilder<PoolAnimatorContainer>& is);
};

// The animator helper of the local player seen over the shoulder. It searches the pool AnimatorAsset before it loads a
// controller.
class TopDownLocalPlayerAnimatorHelper : public BaseAnimatorHelper {
 public:
  using BaseAnimatorHelper::BaseAnimatorHelper;

 private:
  std::string WeaponPath(const std::string& systemName) const override { return "Weapons/thirdlook/" + systemName; }
  engine::AnimatorController* FindLoaded(const std::string& weaponSystemName) override;
};
