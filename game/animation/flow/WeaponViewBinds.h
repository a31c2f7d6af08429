#pragma once

#include <string>
#include <vector>

#include "game/animation/flow/FlowObjectSampleData.h"
#include "game/animation/rig/ConstraintBind.h"

// Parts of an item's model that offer a value for the fighter's clips to drive.

class IAnimatableWeaponViewProperty {
 public:
  virtual ~IAnimatableWeaponViewProperty() = default;
  virtual FlowAnimatedBindingData GetProperty() = 0;
};

// Follows an object of whoever holds the item. It offers its weight.
class ConstraintBindDeferred : public ConstraintBind, public IAnimatableWeaponViewProperty {
 public:
  std::string constraintTargetPath;  // below the holder's root

  // Both leave things as they were, with an error, unless the target is below the root.
  void SetConstraintDeferredTarget(const engine::SceneObject& root, const engine::SceneObject& target);
  void DeferredInitialization(const engine::SceneObject& root);

  FlowAnimatedBindingData GetProperty() override;
  static void Describe(engine::ClassBuilder<ConstraintBindDeferred>& is);
};

// Offers whether its object's mesh is drawn.
class RenderersVisibleBind : public engine::Component, public IAnimatableWeaponViewProperty {
 public:
  FlowAnimatedBindingData GetProperty() override;
  static void Describe(engine::ClassBuilder<RenderersVisibleBind>& is);
};

class RenderersVisibleBindContainer : public engine::Component {
 public:
  std::vector<engine::Ref<RenderersVisibleBind>> binds;

  std::vector<FlowAnimatedBindingData> GetProperties() const;
  static void Describe(engine::ClassBuilder<RenderersVisibleBindContainer>& is);
};
