#pragma once

#include <algorithm>
#include <compare>
#include <vector>

#include "engine/physics/Collider.h"
#include "engine/physics/Rigidbody.h"
#include "engine/scene/SceneInternals.h"

namespace engine {

// The pairs of colliders that touch in this physics step, and those of the previous one.
class TouchingPairs {
 public:
  struct Touch {
    Ref<Collider> a, b;
    Vec3 point, normal;  // the normal points from b to a
  };

  void BeginStep() {
    std::swap(_now, _before);
    _now.touches.clear();
    _now.pairs.clear();
  }
  void Add(const Touch& touch) {
    if (_now.Has(touch)) return;
    const Pair pair = PairOf(touch, _now.touches.size());
    _now.pairs.insert(std::ranges::lower_bound(_now.pairs, pair), pair);
    _now.touches.push_back(touch);
  }
  const std::vector<Touch>& Now() const { return _now.touches; }
  const std::vector<Touch>& Before() const { return _before.touches; }
  bool IsNew(const Touch& touch) const { return !_before.Has(touch); }
  bool IsOver(const Touch& touch) const { return !_now.Has(touch); }

  // Calls tell(listener, other) for each listener of a collider. A listener may destroy either collider.
  template <class Listener, class F>
  static void Notify(const Ref<Collider>& collider, const Ref<Collider>& other, const char* callback, const F& tell) {
    if (!collider) return;
    const Rigidbody* const body = collider->AttachedBody();
    const Ref<SceneObject> own = &collider->Owner(), outer = body && own != &body->Owner() ? &body->Owner() : nullptr;
    for (const Ref<SceneObject>& object : {own, outer}) {
      for (size_t i = 0; object && i < object->Components().size(); ++i) {
        if (!collider || !other || !collider->IsActiveAndEnabled() || !other->IsActiveAndEnabled()) return;
        Component& component = *object->Components()[i];
        Listener* const listener = component.IsActiveAndEnabled() ? dynamic_cast<Listener*>(&component) : nullptr;
        if (listener) RunCallback(component, callback, [&] { tell(*listener, *other); });
      }
    }
  }

 private:
  // Two touching colliders, the one with the lower address first, and the index of their entry in `touches`. The pairs
  // of a step are sorted, because a linear search would be slow when many bodies lie in a pile.
  struct Pair {
    const Collider *a, *b;
    size_t touch;
    auto operator<=>(const Pair&) const = default;
  };
  static Pair PairOf(const Touch& touch, size_t number) {
    const auto [a, b] = std::minmax<const Collider*>({touch.a.Get(), touch.b.Get()});
    return {a, b, number};
  }

  struct Step {
    std::vector<Touch> touches;
    std::vector<Pair> pairs;  // sorted

    bool Has(const Touch& touch) const {
      const Pair pair = PairOf(touch, 0);
      const auto found = std::ranges::lower_bound(pairs, pair);
      if (found == pairs.end() || found->a != pair.a || found->b != pair.b) return false;
      // A new collider may have the address of a destroyed one. The Ref to the destroyed one is null then.
      return touches[found->touch].a && touches[found->touch].b;
    }
  };

  Step _now, _before;
};

}  // namespace engine
