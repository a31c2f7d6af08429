/*
 * Looks up which object of an item's model belongs to a key, and which component values belong to
 * that object. ObjectBindingSampler searches its entries by key, and the entry found then searches
 * its own bindings by index or property path. The searches are linear and take the first match, so
 * the order of entries decides between duplicates. Faulty entries are reported in OnEnable but
 * stay in the list.
 */
#include "game/animation/flow/FlowObjectSampleData.h"

#include <algorithm>

#include "engine/base/Log.h"
#include "game/animation/states/AnimationEventData.h"

using namespace engine;

AnimationTransformBinding AnimationTransformBinding::Create(SceneObject& target, const SceneObject& animatedRoot) {
  return {&target, CalculatePath(target, animatedRoot)};
}

std::string AnimationTransformBinding::CalculatePath(const SceneObject& target, const SceneObject& animatedRoot) {
  return &target == &animatedRoot ? target.Name() : AnimationRecorderHelper::GetTransformPathName(animatedRoot, target);
}

bool AnimationTransformBinding::IsValid(const SceneObject& animatedRoot) const {
  // The path is calculated afresh and compared with the stored one, so an object that still exists
  // but now has another path is no longer valid.
  return targetTransform && CalculatePath(*targetTransform, animatedRoot) == animationBindingPath;
}

std::string FlowAnimatedBindingData::propertyPath() const {
  return targetComponent ? targetComponent->Class().Name() + "." + propertyName : std::string();
}

const FlowAnimatedBindingData* FlowObjectSampleData::GetBindingData(int index) const {
  // The pointer leads into the vector, so it must not be kept across changes to `bindings`.
  if (index >= 0 && index < std::ssize(bindings)) return &bindings[index];
  Log::Error(
      "[FlowObjectSampleData.GetBindingData] OutOfRange bindings.count={0}, wanted index={1}! Null will be returned",
      bindings.size(), index);
  return nullptr;
}

const FlowAnimatedBindingData* FlowObjectSampleData::FindBiningData(std::string_view propertyPath) const {
  // The path serves as the projection, so a string is built for each binding compared; callers
  // that need the result often should keep it.
  const auto found = std::ranges::find(bindings, propertyPath, &FlowAnimatedBindingData::propertyPath);
  return found == bindings.end() ? nullptr : &*found;
}

const FlowObjectSampleData* ObjectBindingSampler::FindBinding(std::string_view key) const {
  const auto found = std::ranges::find(sampleData, key, &KeyedFlowObjectSampleData::key);
  // Only the first entry with the key is considered: if its object is missing, the answer is null
  // even where a later duplicate has one.
  return found != sampleData.end() && !key.empty() && found->data.targetTransform ? &found->data : nullptr;
}

KeyedFlowObjectSampleData ObjectBindingSampler::FindBindingData(std::string_view key) const {
  const auto found = std::ranges::find(sampleData, key, &KeyedFlowObjectSampleData::key);
  // Unlike FindBinding, this also returns an entry whose object is missing, so callers must check
  // `targetTransform` themselves.
  return found != sampleData.end() ? *found : KeyedFlowObjectSampleData();
}

SceneObject* ObjectBindingSampler::operator[](int index) const {
  // Within the range, a missing object is not logged here; OnEnable has reported it if it was
  // missing then.
  if (index >= 0 && index < bindingsCount()) return sampleData[index].data.targetTransform.Get();
  Log::Error("TransformBindContainer Indexer out of range index:{0}, bindings count:{1}. Null will be returned", index,
             bindingsCount());
  return nullptr;
}

void ObjectBindingSampler::OnEnable() {
  constexpr const char* kFault = "TransformBindContainer Init dictionary error! bindings array contain";
  for (int i = 0; i < bindingsCount(); ++i) {
    const auto& [key, data] = sampleData[i];
    // Both checks run for each entry, so one without key and object logs two errors.
    if (key.empty()) Log::Error("{0} empty key (index:{1})", kFault, i);
    if (!data.targetTransform)
      Log::Error("{0} missing or not initialized transform (index:{1},key:{2})", kFault, i, key);
  }
}

// The property path is not listed, as it is derived from the component and the name.
ENGINE_DESCRIBE(FlowAnimatedBindingData) {
  using Self = FlowAnimatedBindingData;
  is.Fields<&Self::targetComponent, &Self::propertyName, &Self::outputValueType>();
}
ENGINE_DESCRIBE(FlowObjectSampleData) {
  using Self = FlowObjectSampleData;
  is.Fields<&Self::targetTransform, &Self::bindings, &Self::enableTransformSampling>();
}
ENGINE_DESCRIBE(KeyedFlowObjectSampleData) {
  is.Fields<&KeyedFlowObjectSampleData::key, &KeyedFlowObjectSampleData::data>();
}
ENGINE_DESCRIBE(ObjectBindingSampler) {
  is.Fields<&ObjectBindingSampler::sampleData>();
}
