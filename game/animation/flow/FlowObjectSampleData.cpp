#include "game/animation/flow/FlowObjectSampleData.h"

#include <algorithm>

#include "engine/base/Log.h"

using namespace engine;

std::string FlowAnimatedBindingData::propertyPath() const {
  return targetComponent ? targetComponent->Class().Name() + "." + propertyName : std::string();
}

const FlowAnimatedBindingData* FlowObjectSampleData::GetBindingData(int index) const {
  if (index >= 0 && index < std::ssize(bindings)) return &bindings[index];
  Log::Error(
      "[FlowObjectSampleData.GetBindingData] OutOfRange bindings.count={0}, wanted index={1}! Null will be returned",
      bindings.size(), index);
  return nullptr;
}

const FlowAnimatedBindingData* FlowObjectSampleData::FindBiningData(std::string_view propertyPath) const {
  const auto found = std::ranges::find(bindings, propertyPath, &FlowAnimatedBindingData::propertyPath);
  return found == bindings.end() ? nullptr : &*found;
}

const FlowObjectSampleData* ObjectBindingSampler::FindBinding(std::string_view key) const {
  const auto found = std::ranges::find(sampleData, key, &KeyedFlowObjectSampleData::key);
  return found != sampleData.end() && found->data.targetTransform ? &found->data : nullptr;
}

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
