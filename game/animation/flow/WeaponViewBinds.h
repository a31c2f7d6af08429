#pragma once

#include <string>
#include <vector>

#include "game/animation/flow/FlowObjectSampleData.h"
#include "game/animation/rig/ConstraintBind.h"

// Components on an item's model with a value that the fighter's clips can animate.

class IAnimatableWeaponViewProperty {
 public:
  virtual ~IAnimatableWeaponViewProperty() = default;
  virtual FlowAnimatedBindingData GetProperty() = 0;
};

// Makes its object follow an object of the fighter who holds the item. The fighter's clips animate `Weight`.
class ConstraintBindDeferred : public ConstraintBind, public IAnimatableWeaponViewProperty {
 public:
  std::string constraintTargetPath;  // relative to the root of the fighter

  // Both functions log an error and change nothing if the target is not below the root.
  void SetConstraintDeferredTarget(const engine::SceneObject& root, const engine::SceneObject& target);
  void DeferredInitialization(const engine::SceneObject& root);

  FlowAnimatedBindingData GetProperty() override;
  static void Describe(engine::ClassBuilder<ConstraintBindDeferred>& is);
};

// Shows or hides the mesh of its object.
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
