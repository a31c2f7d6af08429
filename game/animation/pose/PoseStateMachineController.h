#pragma once

#include <vector>

#include "game/animation/states/StateMachineHandle.h"

// The poses that a weapon takes in its fighter's hands, and what leads from one to the next.
class PoseStateMachineController : public StateMachineHandle::BaseStateMachineController {
 public:
  int layersCount() const override { return static_cast<int>(_layers.size()); }
  const StateMachineHandle::BaseStateMachineLayer* GetLayer(int idx) const override { return At(_layers, idx); }
  int parametersCount() const override { return static_cast<int>(Parameters.size()); }
  const StateMachineHandle::BaseStateMachineParameter* GetParameter(int idx) const override {
    return At(Parameters, idx);
  }

  std::vector<StateMachineHandle::BaseStateMachineParameter> Parameters;
  static void Describe(engine::ClassBuilder<PoseStateMachineController>& is);

 private:
  template <class T>
  static const T* At(const std::vector<T>& list, int idx) {
    return idx >= 0 && idx < static_cast<int>(list.size()) ? &list[idx] : nullptr;
  }

  std::vector<StateMachineHandle::BaseStateMachineLayer> _layers;
};
