#pragma once

#include <optional>

#include "engine/animation/AnimatorInfo.h"
#include "engine/animation/PoseMixer.h"
#include "engine/json/Json.h"

namespace engine {

// The data of an animator's state machine: layers of states, and the transitions between them. The asset is shared by
// all animators that use it. assets/Animations/README.md describes the file format.
class AnimatorController : public Asset {
 public:
  struct Parameter {
    std::string name;
    AnimatorParameterType type = AnimatorParameterType::Float;
    float defaultValue = 0;
    static void Describe(ClassBuilder<Parameter>& is);

    int hash = 0;
  };

  // What a state plays: a clip, or a blend of other motions. If it has neither, the layers below are visible.
  struct Motion {
    std::string clip;
    // The names of the blend parameters. With one parameter, the motions are points on a line. With two, the motions
    // are directions on a circle, and the parameters are the x and z of the current direction.
    std::vector<std::string> by;
    std::vector<Motion> motions;
    float at = 0;    // position on the line of the parent blend, or angle in degrees clockwise from +z
    int around = 0;  // number of motions to create around the circle; their clips are numbered: Walk0, Walk1...
    static void Describe(ClassBuilder<Motion>& is);

    int clipIndex = -1;  // index in State::clips
    int x = -1, z = -1;  // indices of the blend parameters
  };

  struct State : Motion {
    std::string name, tag;
    float speed = 1;
    std::string speedParameter;  // name of the parameter that multiplies the speed
    // Name of the parameter that sets the position in the state (0 to 1), instead of the elapsed time.
    std::string timeParameter;
    std::vector<Json> behaviours;
    static void Describe(ClassBuilder<State>& is);

    int hash = 0, pathHash = 0, tagHash = 0, speedIndex = -1, timeIndex = -1;
    std::vector<Ref<AnimationClip>> clips;
    std::vector<int> transitions;  // transitions from this state, in the order of the file
  };

  struct Condition {
    enum class Test { Set, Clear, Greater, Less, Equal, Unequal } test;
    int parameter;
    float number;
  };

  struct Transition {
    std::vector<std::string> from;  // empty: from all other states
    std::string to;
    std::vector<std::string> when;  // must all be true: "IsMove", "!Crouch", "Speed > 3", "Mode == 2"
    // The transition waits until the state reaches this normalised time. A value above 1 is in a later cycle of a loop,
    // and is only reached once. A value up to 1 is reached again in each cycle.
    std::optional<float> exitTime;
    float seconds = 0;
    float offset = 0;  // normalised start time in the next state
    static void Describe(ClassBuilder<Transition>& is);

    int target = -1;
    std::vector<Condition> conditions;
  };

  struct Layer {
    std::string name;
    float weight = 1;
    bool isAdditive = false;
    BoneMask mask;
    std::vector<State> states;  // the first one is the initial state
    std::vector<Transition> transitions;
    static void Describe(ClassBuilder<Layer>& is);

    std::vector<int> transitionHashes;  // for each pair of states: hash of "Idle -> Moving", for AnimatorTransitionInfo
    int FindState(AnimatorName state) const;
  };

  // In all structs of this class, the members before Describe are read from the file, and those after it are computed
  // by Prepare.
  Ref<AnimatorController> base;    // inherits its layers, clips and parameters; own clips and parameters have priority
  std::vector<std::string> clips;  // paths of clip files; if two clips have the same name, the later one is used
  std::vector<Parameter> parameters;
  std::vector<Layer> layers;
  static void Describe(ClassBuilder<AnimatorController>& is);

  // Resolves all names once. Returns false and logs the reason if the controller is invalid.
  bool Prepare();
  int FindParameter(AnimatorName name) const;  // -1: none

 private:
  void Inherit(int depth = 0);
  void PrepareLayer(Layer& layer);
  void PrepareMotion(Motion& motion, State& state);
  void PrepareTransition(Layer& layer, int index);
  AnimationClip& ClipNamed(const std::string& name) const;
  int ParameterNamed(std::string_view name) const;

  std::optional<bool> _isValid;
  bool _hasInherited = false;
};

}  // namespace engine
