#pragma once

#include <string>
#include <vector>

#include "engine/animation/StateBehaviour.h"
#include "engine/storage/Asset.h"
#include "game/animation/states/IAnimatorController.h"

// On an idle state: when it ends, three times in ten "IDLE_0" begins anew.
class TapeIdleController : public engine::StateBehaviour {
 public:
  void OnStateExit(engine::StateMachine& animator, const engine::AnimatorStateInfo&, int) override;
  static void Describe(engine::ClassBuilder<TapeIdleController>& is);
};

// What all layers of an animator played at one moment. A layer that it lacks plays nothing.
class AnimatorLayerInfo {
 public:
  using Clips = std::vector<engine::AnimatorClipInfo>;
  explicit AnimatorLayerInfo(const IAnimatorController* controller);

  bool isValid() const { return _isValid; }  // there was a controller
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

// Says which states of an animator count. One that it does not list does.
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
