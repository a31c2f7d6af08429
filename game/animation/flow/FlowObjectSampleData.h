#pragma once

#include <string>
#include <vector>

#include "engine/describe/ClassInfo.h"
#include "engine/scene/SceneObject.h"

// An item's clips may move objects of the fighter's rig that represent parts of the item. These records map the objects
// of the rig to the parts of the item's model, so that the parts can follow.

ENGINE_ENUM(SimpleStreamPropertyType, int32_t, Float, Int, Bool);

// An object, and its path relative to an animated root.
struct AnimationTransformBinding {
  engine::Ref<engine::SceneObject> targetTransform;
  std::string animationBindingPath;

  static AnimationTransformBinding Create(engine::SceneObject& target, const engine::SceneObject& animatedRoot);
  // Returns the name of `animatedRoot` for the root itself, and the full path for an object that is not below it.
  static std::string CalculatePath(const engine::SceneObject& target, const engine::SceneObject& animatedRoot);
  bool IsValid(const engine::SceneObject& animatedRoot) const;  // whether the object still exists at this path
};

// Identifies a value of a component that clips can animate: a field that its `Describe` lists, or its "enabled" flag.
struct FlowAnimatedBindingData {
  engine::Ref<engine::Component> targetComponent;
  std::string propertyName;
  SimpleStreamPropertyType outputValueType = SimpleStreamPropertyType::Float;

  std::string propertyPath() const;  // class and field, such as "ConstraintBind.Weight"
  static void Describe(engine::ClassBuilder<FlowAnimatedBindingData>& is);
};

struct FlowObjectSampleData {
  engine::Ref<engine::SceneObject> targetTransform;
  std::vector<FlowAnimatedBindingData> bindings;
  bool enableTransformSampling = true;  // whether the part also copies the object's position and rotation

  const FlowAnimatedBindingData* GetBindingData(int index) const;  // if out of range, logs an error and returns null
  const FlowAnimatedBindingData* FindBiningData(std::string_view propertyPath) const;
  static void Describe(engine::ClassBuilder<FlowObjectSampleData>& is);
};

struct KeyedFlowObjectSampleData {
  std::string key;  // name of the object in the fighter's rig
  FlowObjectSampleData data;
  static void Describe(engine::ClassBuilder<KeyedFlowObjectSampleData>& is);
};

// The parts of an item's model that follow the rig.
class ObjectBindingSampler : public engine::Component {
 public:
  std::vector<KeyedFlowObjectSampleData> sampleData;

  int bindingsCount() const { return static_cast<int>(sampleData.size()); }
  engine::SceneObject* operator[](int index) const;  // if out of range, logs an error and returns null
  const FlowObjectSampleData* FindBinding(std::string_view key) const;  // null if the key or its object is missing
  // Returns a copy of the entry, or an empty one if the key is missing.
  KeyedFlowObjectSampleData FindBindingData(std::string_view key) const;

  void OnEnable() override;  // logs entries without a key or an object
  static void Describe(engine::ClassBuilder<ObjectBindingSampler>& is);
};
