#include "engine/animation/AnimationEventQueue.h"

#include <algorithm>

#include "engine/base/Log.h"
#include "engine/scene/SceneObject.h"

namespace engine {

namespace {

// If a looping clip is very short, only the events of this many cycles are sent in one step.
constexpr int kMaxLoops = 16;
// Tolerance in clip lengths. Rounding errors add up over many frames, and it is better to send an event slightly early
// than not at all.
constexpr double kTimelineEpsilon = 1e-6;

// Returns false if the event has no matching argument.
bool CallWithArgument(const MethodInfo& method, void* instance, const AnimationEvent& event) {
  const TypeInfo* const type = method.Argument();
  const auto call = [&](const auto& value) { return method.Call(instance, &value), true; };
  if (!type) return method.Call(instance), true;
  if (type == &TypeOf<std::string>()) return event.stringParameter && call(std::string(*event.stringParameter));
  if (type == &TypeOf<float>()) {
    return event.floatParameter ? call(+*event.floatParameter)
                                : event.intParameter && call(static_cast<float>(*event.intParameter));
  }
  if (type == &TypeOf<int>()) {
    if (event.intParameter) return call(+*event.intParameter);
    const float number = event.floatParameter.value_or(0.5f);
    return std::fabs(number) < 1e9f && number == std::floor(number) && call(static_cast<int>(number));
  }
  // A Ref<Object> can be passed as a Ref of any class, because all Ref types have the same memory layout.
  Ref<Object> reference;
  return type->kind == TypeKind::Reference && type->size == sizeof reference && event.assetParameter &&
         type->setObject(&reference, event.assetParameter.Get()) && call(reference);
}

void CallEvent(const Ref<SceneObject>& object, const Ref<AnimationClip>& clip, size_t index) {
  // Checks the references and indices before each call, because a handler may change the object's components and the
  // clip's events.
  for (size_t i = 0; object && i < object->Components().size() && clip && index < clip->events.size(); ++i) {
    Component& receiver = *object->Components()[i];
    const AnimationEvent& event = clip->events[index];
    const MethodInfo* const method = receiver.Class().FindMethod(event.functionName);
    if (!method) continue;
    Log::Guard(method->Name(), [&] {
      if (CallWithArgument(*method, receiver.Class().Instance(receiver), event)) return;
      Log::Error("[Animation] {0}.{1} takes something else than the event of the clip \"{2}\" carries",
                 receiver.TypeName(), method->Name(), clip->Name());
    });
    if (object && (i >= object->Components().size() || object->Components()[i].get() != &receiver)) --i;
  }
}

}  // namespace

void AnimationEventQueue::AddEvents(AnimationClip& clip, double from, double to, Stretch stretch) {
  if (clip.events.empty() || clip.length <= 0 || from == to) return;
  const double low = std::min(from, to), high = std::max(from, to);
  const double lastLoop = clip.isLooping ? std::floor(high) : 0;
  const double firstLoop = clip.isLooping ? std::max(std::floor(low) - 1, lastLoop - kMaxLoops) : 0;
  // Uses a separate counter, because adding 1 to a very large double does not change it.
  for (int count = 0; count <= kMaxLoops && firstLoop + count <= lastLoop; ++count) {
    for (size_t i = 0; i < clip.events.size(); ++i) {
      const double share = Clamp01(clip.events[i].time / clip.length), at = firstLoop + count + share;
      // An event may lie exactly where one step ends and the next one begins. Then the earlier step sends it. There is
      // one exception: if the clip plays forwards, an event at its start is sent by the later step, because there may
      // be no earlier one.
      const bool isPassed = share == 0 || to < from ? low - kTimelineEpsilon <= at && at < high - kTimelineEpsilon
                                                    : low + kTimelineEpsilon < at && at <= high + kTimelineEpsilon;
      if (!isPassed) continue;
      Insert({Lerp(stretch.start, stretch.end, static_cast<float>((at - from) / (to - from))), &clip, i});
    }
  }
}

void AnimationEventQueue::AddCall(float when, std::shared_ptr<StateBehaviour> behaviour, Call call,
                                  const AnimatorStateInfo& state, int layer) {
  Insert({.when = when, .behaviour = std::move(behaviour), .call = call, .state = state, .layer = layer});
}

void AnimationEventQueue::Insert(Entry entry) {
  _entries.insert(std::ranges::upper_bound(_entries, entry.when, {}, &Entry::when), std::move(entry));
}

void AnimationEventQueue::Dispatch(SceneObject& object, StateMachine* machine) {
  if (_entries.empty()) return;
  const Ref<SceneObject> alive(&object);
  // Marks the current entries, so that those added by handlers are left for the next call.
  for (Entry& entry : _entries) entry.when = -1;
  while (!_entries.empty() && _entries.front().when < 0) {
    const Entry entry = std::move(_entries.front());
    _entries.erase(_entries.begin());
    if (!entry.behaviour) {
      CallEvent(alive, entry.clip, entry.event);
    } else if (alive) {
      Log::Guard("StateBehaviour", [&] { (*entry.behaviour.*entry.call)(*machine, entry.state, entry.layer); });
    }
  }
}

}  // namespace engine
