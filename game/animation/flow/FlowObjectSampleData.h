#pragma once

#include <string>
#include <vector>

#include "engine/describe/ClassInfo.h"
#include "engine/scene/SceneObject.h"

// An item's clips may move objects of the fighter's rig that stand for parts of the item. These records name them, on
// the rig and on the item's model, so that the real parts can follow.

ENGINE_ENUM(SimpleStreamPropertyType, int32_t, Float, Int, Bool);

// An object, and its path below an animated root.
struct AnimationTransformBinding {
  engine::Ref<engine::SceneObject> targetTransform;
  std::string animationBindingPath;

  static AnimationTransformBinding Create(engine::SceneObject& target, const engine::SceneObject& animatedRoot);
  // The root's own name for itself, and the whole path for one that is not below it.
  static std::string CalculatePath(const engine::SceneObject& target, const engine::SceneObject& animatedRoot);
  bool IsValid(const engine::SceneObject& animatedRoot) const;  // the object still stands there
};

// A described field of a component, or its "enabled".
struct FlowAnimatedBindingData {
  engine::Ref<engine::Component> targetComponent;
  std::string propertyName;
  SimpleStreamPropertyType outputValueType = SimpleStreamPropertyType::Float;

  std::string propertyPath() const;  // "ConstraintBind.Weight"
  static void Describe(engine::ClassBuilder<FlowAnimatedBindingData>& is);
};

struct FlowObjectSampleData {
  engine::Ref<engine::SceneObject> targetTransform;
  std::vector<FlowAnimatedBindingData> bindings;
  bool enableTransformSampling = true;  // the object's place counts, too

  const FlowAnimatedBindingData* GetBindingData(int index) const;  // null, with an error, outside the list
  const FlowAnimatedBindingData* FindBiningData(std::string_view propertyPath) const;
  static void Describe(engine::ClassBuilder<FlowObjectSampleData>& is);
};

struct KeyedFlowObjectSampleData {
  std::string key;  // the name of the rig's object
  FlowObjectSampleData data;
  static void Describe(engine::ClassBuilder<KeyedFlowObjectSampleData>& is);
};

// On an item's model: its parts that follow.
class ObjectBindingSampler : public engine::Component {
 public:
  std::vector<KeyedFlowObjectSampleData> sampleData;

  int bindingsCount() const { return static_cast<int>(sampleData.size()); }
  engine::SceneObject* operator[](int index) const;                       // null, with an error, outside the list
  const FlowObjectSampleData* FindBinding(std::string_view key) const;    // null unless its key and object are there
  KeyedFlowObjectSampleData FindBindingData(std::string_view key) const;  // as it was written, or empty

  void OnEnable() override;  // tells what its entries lack
  static void Describe(engine::ClassBuilder<ObjectBindingSampler>& is);
};
