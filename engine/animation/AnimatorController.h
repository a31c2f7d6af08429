#pragma once

#include <optional>

#include "engine/animation/AnimatorInfo.h"
#include "engine/animation/PoseMixer.h"
#include "engine/json/Json.h"

namespace engine {

// What an animator plays: layers of states, and the transitions between them. A data asset, shared by all who play it;
// assets/Animations/README.md teaches the file's form.
class AnimatorController : public Asset {
 public:
  struct Parameter {
    std::string name;
    AnimatorParameterType type = AnimatorParameterType::Float;
    float defaultValue = 0;
    static void Describe(ClassBuilder<Parameter>& is);

    int hash = 0;
  };

  // A clip, a blend of other motions, or nothing: then the layers below show.
  struct Motion {
    std::string clip;
    // One parameter: the motions lie along a line. Two: they lie around a circle, and the parameters are the x and z of
    // a direction.
    std::vector<std::string> by;
    std::vector<Motion> motions;
    float at = 0;    // on the line of the blend above, or in degrees clockwise from +z
    int around = 0;  // stands for so many motions around the circle, whose clips are numbered: Walk0, Walk1...
    static void Describe(ClassBuilder<Motion>& is);

    int clipIndex = -1;  // among its state's clips
    int x = -1, z = -1;  // the parameters
  };

  struct State : Motion {
    std::string name, tag;
    float speed = 1;
    std::string speedParameter;  // multiplies the speed
    std::string timeParameter;   // says where the state stands, from 0 to 1, in place of the clock
    std::vector<Json> behaviours;
    static void Describe(ClassBuilder<State>& is);

    int hash = 0, pathHash = 0, tagHash = 0, speedIndex = -1, timeIndex = -1;
    std::vector<Ref<AnimationClip>> clips;
    std::vector<int> transitions;  // the ones that lead away from the state, in their order
  };

  struct Condition {
    enum class Test { Set, Clear, Greater, Less, Equal, Unequal } test;
    int parameter;
    float number;
  };

  struct Transition {
    std::vector<std::string> from;  // none: from any other state
    std::string to;
    std::vector<std::string> when;  // all of them: "IsMove", "!Crouch", "Speed > 3", "Mode == 2"
    std::optional<float> exitTime;  // not before the state is so far; within a loop's first round, in each round
    float seconds = 0;
    float offset = 0;  // where the next state begins
    static void Describe(ClassBuilder<Transition>& is);

    int target = -1;
    std::vector<Condition> conditions;
  };

  struct Layer {
    std::string name;
    float weight = 1;
    bool isAdditive = false;
    BoneMask mask;
    std::vector<State> states;  // the first is the one to begin with
    std::vector<Transition> transitions;
    static void Describe(ClassBuilder<Layer>& is);

    std::vector<int> transitionHashes;  // of the names, a row of all states for each state
    int FindState(AnimatorName state) const;
  };

  // The members above a Describe stand in the file; those below follow from them when it is prepared.
  Ref<AnimatorController> base;    // whose layers it has; own clips and parameters win over those of the base
  std::vector<std::string> clips;  // files of clips; of two clips with one name the later counts
  std::vector<Parameter> parameters;
  std::vector<Layer> layers;
  static void Describe(ClassBuilder<AnimatorController>& is);

  // Looks up all names, once. False, with the reason in the log, for a faulty controller.
  bool Prepare();
  int FindParameter(AnimatorName name) const;  // -1: none

 private:
  void Inherit(int depth = 0);
  void PrepareLayer(Layer& layer);
  void PrepareMotion(Motion& motion, State& state);
  void PrepareTransition(Layer& layer, int index);
  AnimationClip& ClipNamed(const std::string& name) const;
  int ParameterNamed(std::string_view name) const;

  std::optional<bool> _isSound;
  bool _hasInherited = false;
};

}  // namespace engine
