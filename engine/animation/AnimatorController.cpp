#include "engine/animation/AnimatorController.h"

#include <algorithm>

#include "engine/animation/ClipSet.h"
#include "engine/base/Parse.h"
#include "engine/storage/FileErrors.h"
#include "engine/storage/Resources.h"

namespace engine {

namespace {

constexpr int kMaxMotions = 360, kMaxBases = 8;

using Test = AnimatorController::Condition::Test;
constexpr std::pair<std::string_view, Test> kComparisons[] = {
    {"==", Test::Equal}, {"!=", Test::Unequal}, {">", Test::Greater}, {"<", Test::Less}};

template <class... Args>
[[noreturn]] void Refuse(std::string_view pattern, const Args&... args) {
  throw std::invalid_argument(Format(pattern, args...));
}

// Thrown if a clip file that the controller needs cannot be read.
struct MissingClips : std::invalid_argument {
  explicit MissingClips(const std::string& path) : std::invalid_argument(path + " cannot be read"), path(path) {}
  std::string path;
};

int StateNamed(const AnimatorController::Layer& layer, const std::string& name) {
  const int state = layer.FindState(name);
  if (state < 0) Refuse("the layer {0} has no state \"{1}\"", layer.name, name);
  return state;
}

}  // namespace

int AnimatorController::Layer::FindState(AnimatorName state) const {
  const auto found =
      std::ranges::find_if(states, [&](const State& s) { return state == s.hash || state == s.pathHash; });
  return found == states.end() ? -1 : static_cast<int>(found - states.begin());
}

int AnimatorController::FindParameter(AnimatorName name) const {
  const auto found = std::ranges::find(parameters, name.Hash(), &Parameter::hash);
  return found == parameters.end() ? -1 : static_cast<int>(found - parameters.begin());
}

int AnimatorController::ParameterNamed(std::string_view name) const {
  const int parameter = FindParameter(Trim(name));
  if (parameter < 0) Refuse("there is no parameter \"{0}\"", name);
  return parameter;
}

bool AnimatorController::Prepare() {
  if (_isValid) return *_isValid;
  _isValid = false;
  try {
    Inherit();
    for (Parameter& parameter : parameters) parameter.hash = StringHash(parameter.name);
    for (Layer& layer : layers) PrepareLayer(layer);
    _isValid = true;
  } catch (const std::invalid_argument& error) {
    const std::string& name = Path().empty() ? Name() : Path();
    const auto* const missing = dynamic_cast<const MissingClips*>(&error);
    FileErrors::Report(FileErrors::NameOfData(name),
                       Format("[AnimatorController] {0} cannot be played: {1}", name, error.what()),
                       missing ? missing->path : "");
  }
  return *_isValid;
}

void AnimatorController::Inherit(int depth) {
  if (!base || _hasInherited) return;
  if (depth > kMaxBases) Refuse("its bases lead round in a circle");
  base->Inherit(depth + 1);
  _hasInherited = true;
  clips.insert(clips.begin(), base->clips.begin(), base->clips.end());
  for (const Parameter& inherited : base->parameters) {
    if (std::ranges::find(parameters, inherited.name, &Parameter::name) == parameters.end()) {
      parameters.push_back(inherited);
    }
  }
  layers = base->layers;
}

void AnimatorController::PrepareLayer(Layer& layer) {
  if (layer.states.empty()) Refuse("the layer {0} has no state", layer.name);
  layer.transitionHashes.clear();
  for (State& state : layer.states) {
    state.hash = StringHash(state.name);
    state.pathHash = StringHash(layer.name + "." + state.name);
    state.tagHash = state.tag.empty() ? 0 : StringHash(state.tag);
    state.speedIndex = state.speedParameter.empty() ? -1 : ParameterNamed(state.speedParameter);
    state.timeIndex = state.timeParameter.empty() ? -1 : ParameterNamed(state.timeParameter);
    state.clips.clear();
    state.transitions.clear();
    PrepareMotion(state, state);
    for (const State& next : layer.states)
      layer.transitionHashes.push_back(StringHash(state.name + " -> " + next.name));
  }
  for (int i = 0; i < std::ssize(layer.transitions); ++i) PrepareTransition(layer, i);
}

void AnimatorController::PrepareMotion(Motion& motion, State& state) {
  if (motion.around > kMaxMotions) Refuse("a blend of {0} has too many motions", state.name);
  for (int i = std::ssize(motion.motions); i < motion.around; ++i) {
    motion.motions.push_back({.clip = motion.clip + std::to_string(i), .at = 360.0f * i / motion.around});
  }
  if (motion.motions.empty()) {
    if (motion.clip.empty()) return;
    motion.clipIndex = static_cast<int>(state.clips.size());
    state.clips.emplace_back(&ClipNamed(motion.clip));
    return;
  }
  if (motion.by.empty() || motion.by.size() > 2) Refuse("a blend of {0} needs one parameter or two", state.name);
  motion.x = ParameterNamed(motion.by.front());
  motion.z = motion.by.size() == 2 ? ParameterNamed(motion.by.back()) : -1;
  for (Motion& inner : motion.motions) inner.at = motion.z >= 0 ? Repeat(inner.at, 360) : inner.at;
  std::ranges::stable_sort(motion.motions, {}, &Motion::at);
  for (Motion& inner : motion.motions) PrepareMotion(inner, state);
}

AnimationClip& AnimatorController::ClipNamed(const std::string& name) const {
  for (auto path = clips.rbegin(); path != clips.rend(); ++path) {
    const ClipSet* const set = ClipSet::Load(*path);
    if (!set) throw MissingClips(*path);
    if (AnimationClip* const clip = set->Find(name)) return *clip;
  }
  AnimationClip* const clip = Resources::Load<AnimationClip>(name);
  if (!clip) Refuse("there is no clip \"{0}\"", name);
  return *clip;
}

void AnimatorController::PrepareTransition(Layer& layer, int index) {
  Transition& transition = layer.transitions[index];
  transition.target = StateNamed(layer, transition.to);
  if (transition.when.empty() && !transition.exitTime) Refuse("a transition to {0} waits for nothing", transition.to);
  transition.conditions.clear();
  for (const std::string_view text : transition.when) {
    const auto comparison =
        std::ranges::find_if(kComparisons, [&](const auto& row) { return text.find(row.first) != text.npos; });
    if (comparison == std::end(kComparisons)) {
      const bool isDenied = text.starts_with('!');
      transition.conditions.push_back({isDenied ? Test::Clear : Test::Set, ParameterNamed(text.substr(isDenied))});
      continue;
    }
    const size_t sign = text.find(comparison->first);
    const auto number = ParseNumber<float>(Trim(text.substr(sign + comparison->first.size())));
    if (!number) Refuse("\"{0}\" compares with no number", text);
    transition.conditions.push_back({comparison->second, ParameterNamed(text.substr(0, sign)), *number});
  }
  for (const std::string& name : transition.from) layer.states[StateNamed(layer, name)].transitions.push_back(index);
  for (int state = 0; transition.from.empty() && state < std::ssize(layer.states); ++state) {
    if (state != transition.target) layer.states[state].transitions.push_back(index);
  }
}

ENGINE_DESCRIBE(AnimatorController::Parameter) {
  is.Fields<&Parameter::name, &Parameter::type>();
  is.Field("default", &Parameter::defaultValue);
}

ENGINE_DESCRIBE(AnimatorController::Motion) {
  is.Fields<&Motion::clip, &Motion::by, &Motion::motions, &Motion::at, &Motion::around>();
}

ENGINE_DESCRIBE(AnimatorController::State) {
  is.Base<Motion>();
  is.Fields<&State::name, &State::tag, &State::speed, &State::speedParameter, &State::timeParameter,
            &State::behaviours>();
}

ENGINE_DESCRIBE(AnimatorController::Transition) {
  is.Fields<&Transition::from, &Transition::to, &Transition::when, &Transition::exitTime, &Transition::seconds,
            &Transition::offset>();
}

ENGINE_DESCRIBE(AnimatorController::Layer) {
  is.Fields<&Layer::name, &Layer::weight, &Layer::isAdditive, &Layer::mask, &Layer::states, &Layer::transitions>();
}

ENGINE_DESCRIBE(AnimatorController) {
  is.Fields<&AnimatorController::base, &AnimatorController::clips, &AnimatorController::parameters,
            &AnimatorController::layers>();
}

}  // namespace engine
