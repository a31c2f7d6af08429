// Finds what is inside each trigger after bodies have moved, and notifies both sides.

#include "engine/physics/CapsuleMover.h"
#include "engine/physics/Colliders.h"
#include "engine/physics/CollisionHandlers.h"
#include "engine/physics/Dynamics.h"
#include "engine/physics/TouchingPairs.h"
#include "engine/scene/FrameLoop.h"

namespace engine {

namespace {

// Keeps the pairs of the previous step and, for each trigger, the collider version it was last
// checked against, so that unchanged pairs are carried over instead of tested again.
class TriggerWatch {
 public:
  // All triggers are updated before the first callback, because a pair is over or new only in
  // comparison with the complete list. Exits are reported before enters and stays.
  void Step() {
    _inside.BeginStep();
    // The map is keyed by address, so entries of destroyed triggers are removed before a new
    // collider can be taken for an old one.
    std::erase_if(_views, [](const auto& view) { return !view.second.trigger; });
    for (Collider* trigger : Colliders::Get().Triggers()) UpdateTrigger(*trigger);
    for (const TouchingPairs::Touch& touch : _inside.Before()) {
      if (_inside.IsOver(touch)) NotifyBoth(touch, "OnTriggerExit", &TriggerHandler::OnTriggerExit);
    }
    for (const TouchingPairs::Touch& touch : _inside.Now()) {
      if (_inside.IsNew(touch)) {
        NotifyBoth(touch, "OnTriggerEnter", &TriggerHandler::OnTriggerEnter);
      } else {
        NotifyBoth(touch, "OnTriggerStay", &TriggerHandler::OnTriggerStay);
      }
    }
  }

 private:
  struct View {
    Ref<Collider> trigger;
    int64_t version = 0;  // version of the colliders at the last check, see Colliders::Version
  };

  // Updates what is inside the trigger. Only tests colliders that have changed since the last check.
  void UpdateTrigger(Collider& trigger) {
    const Colliders& all = Colliders::Get();
    const int layers = Physics::LayersMetBy(trigger.Owner().Layer());
    const Bounds bounds = trigger.WorldBounds();
    Colliders::Get().Update(layers);
    View& view = _views[&trigger];
    // If the last check was at version 40 and the trigger is still at 35, only colliders from
    // version 41 on are tested. If the trigger itself has moved on to 43, `before` becomes -1 and
    // everything in its bounds is tested.
    const bool isKnown = view.trigger == &trigger && all.Version(trigger) <= view.version;
    const int64_t before = isKnown ? view.version : -1;
    // The trigger's own version is included because its layer may not be among `layers`. Otherwise
    // it could look changed in every step.
    view = {&trigger, std::max(all.Version(layers), all.Version(trigger))};

    // Carries over pairs in which neither side has changed. The trigger is `a` in the pairs that
    // its own check adds.
    for (const TouchingPairs::Touch& touch : _inside.Before()) {
      const Collider* const other = touch.b.Get();
      if (touch.a == &trigger && other && other->IsActiveAndEnabled() && all.Version(*other) <= before)
        _inside.Add(touch);
    }
    const Rigidbody* const body = trigger.AttachedBody();
    all.ForEachWithin(bounds, all.ChangedSince(before, layers), [&](Collider& other) {
      if (all.Version(other) <= before || &other == &trigger || !trigger.CollidesWith(other)) return;
      // Colliders of one body ignore each other. Two colliders without a body do so too, unless
      // the other is a CapsuleMover.
      if (body == other.AttachedBody() && (body || !dynamic_cast<CapsuleMover*>(&other))) return;
      if (Overlap(trigger, other)) _inside.Add({&trigger, &other});
    });
  }

  // Both colliders append to one reused list, and `count` marks the border. With 2 parts from a
  // and 3 from b, i runs over 0 to 1 and k over 2 to 4.
  bool Overlap(Collider& a, Collider& b) {
    _convexParts.clear();
    a.AddConvexParts(b.WorldBounds(), _convexParts);
    const size_t count = _convexParts.size();
    b.AddConvexParts(a.WorldBounds(), _convexParts);
    for (size_t i = 0; i < count; ++i) {
      for (size_t k = count; k < _convexParts.size(); ++k) {
        // Qualified because this method hides the function of the same name in the namespace.
        if (engine::Overlap(_convexParts[i], _convexParts[k])) return true;
      }
    }
    return false;
  }

  // If a listener of the first call destroys a collider, its Ref in the touch becomes null and the
  // second call returns early.
  static void NotifyBoth(const TouchingPairs::Touch& touch, const char* name,
                         void (TriggerHandler::*callback)(Collider&)) {
    const auto tell = [&](TriggerHandler& listener, Collider& other) { (listener.*callback)(other); };
    TouchingPairs::Notify<TriggerHandler>(touch.a, touch.b, name, tell);
    TouchingPairs::Notify<TriggerHandler>(touch.b, touch.a, name, tell);
  }

  std::unordered_map<const Collider*, View> _views;
  TouchingPairs _inside;
  std::vector<ConvexPart> _convexParts;
};

void Simulate() {
  // Static, because the views and pairs must last from one step to the next.
  static TriggerWatch triggers;
  Dynamics::Step();
  triggers.Step();
}

// Initialising this constant registers both callbacks at program start. The comma expression
// exists only to give it a value.
[[maybe_unused]] const bool isHungIn =
    (FrameLoop::OnSimulate.Add(&Simulate), FrameLoop::OnAnimate.Add(&Dynamics::Interpolate), true);

}  // namespace

}  // namespace engine
