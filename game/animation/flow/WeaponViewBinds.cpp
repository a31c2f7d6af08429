/*
 * Links values on an item's model to the fighter's clips: each bind names a component, one of its
 * properties and the property's type. A constraint target belongs to the fighter, not to the item,
 * so it is stored as a path and looked up once the fighter's root is given.
 */
#include "game/animation/flow/WeaponViewBinds.h"

#include "engine/base/Log.h"
#include "engine/render/Visual.h"
#include "game/animation/states/AnimationEventData.h"

using namespace engine;

void ConstraintBindDeferred::SetConstraintDeferredTarget(const SceneObject& root, const SceneObject& target) {
  if (!target.IsChildOf(root)) {
    Log::Error("ConstraintBindDeferred.SetConstraintDeferredTarget target is not a child of root");
    return;
  }
  constraintTargetPath = AnimationRecorderHelper::GetTransformPathName(root, target);
}

void ConstraintBindDeferred::DeferredInitialization(const SceneObject& root) {
  if (constraintTargetPath.empty()) {
    Log::Error("ConstraintBindDeferred.DeferredInitialization constraintTargetPath is null or empty");
  } else if (SceneObject* const target = root.Find(constraintTargetPath)) {
    // The path is resolved below the root passed here, which may be another fighter than the one
    // it was recorded from, if the object names match.
    SetBind(target);
  } else {
    Log::Error("ConstraintBindDeferred.DeferredInitialization cant find target in {0} by path {1}", root.Name(),
               constraintTargetPath);
  }
}

FlowAnimatedBindingData ConstraintBindDeferred::GetProperty() {
  // The property is identified by its name, so this text must stay in step with the name that the
  // clips animate.
  return {this, "Weight", SimpleStreamPropertyType::Float};
}

FlowAnimatedBindingData RenderersVisibleBind::GetProperty() {
  return {GetComponent<MeshRenderer>(), "enabled", SimpleStreamPropertyType::Bool};
}

std::vector<FlowAnimatedBindingData> RenderersVisibleBindContainer::GetProperties() const {
  std::vector<FlowAnimatedBindingData> properties;
  for (const Ref<RenderersVisibleBind>& bind : binds) {
    // Empty entries are skipped, so an index in the result can differ from the index in `binds`.
    if (bind) properties.push_back(bind->GetProperty());
  }
  return properties;
}

ENGINE_DESCRIBE(ConstraintBindDeferred) {
  is.Base<ConstraintBind>();
  is.Fields<&ConstraintBindDeferred::constraintTargetPath>();
}
ENGINE_DESCRIBE(RenderersVisibleBind) {}
ENGINE_DESCRIBE(RenderersVisibleBindContainer) {
  is.Fields<&RenderersVisibleBindContainer::binds>();
}
