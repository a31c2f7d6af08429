#pragma once

#include <string>
#include <vector>

#include "engine/animation/StateBehaviour.h"
#include "engine/storage/Asset.h"
#include "game/animation/states/IAnimatorController.h"

// For an idle state: when it ends, restarts "IDLE_0" with a probability of 30 %.
class TapeIdleController : public engine::StateBehaviour {
 public:
  void OnStateExit(engine::StateMachine& animator, const engine::AnimatorStateInfo&, int) override;
  static void Describe(engine::ClassBuilder<TapeIdleController>& is);
};

// The states that all layers of an animator were playing at one moment. Layers that do not exist play nothing.
class AnimatorLayerInfo {
 public:
  using Clips = std::vector<engine::AnimatorClipInfo>;
  explicit AnimatorLayerInfo(const IAnimatorController* controller);

  bool isValid() const { return _isValid; }  // whether the animator had a controller
  int layersCount() const { return static_cast<int>(_layers.size()); }
  const engine::AnimatorStateInfo& GetCurrentStateInfo(int layer) const { return At(layer).current; }
  const engine::AnimatorStateInfo& GetNextStateInfo(int layer) const { return At(layer).next; }
  const engine::AnimatorTransitionInfo& GetTransitionInfo(int layer) const { return At(layer).transition; }
  const Clips& GetCurrentClipInfo(int layer) const { return At(layer).currentClips; }
  const Clips& GetNextClipInfo(int layer) const { return At(layer).nextClips; }

 private:
  struct Layer {
    engine::AnimatorStateInfo current, next;
    engine::AnimatorTransitionInfo transition;
    Clips currentClips, nextClips;
  };
  const Layer& At(int layer) const;

  bool _isValid;
  std::vector<Layer> _layers;
};

// Marks the states of an animator as active or inactive. States that are not listed are active.
struct AnimatorStateMaskData : engine::Asset {
  struct AnimatorStateMask {
    std::string StateName;
    bool IsActive = false;
    static void Describe(engine::ClassBuilder<AnimatorStateMask>& is);
  };
  bool GetActiveState(engine::AnimatorName state) const;

  std::vector<AnimatorStateMask> stateMasks;
  static void Describe(engine::ClassBuilder<AnimatorStateMaskData>& is);
};
