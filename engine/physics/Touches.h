/*
 * Records the touching pairs of two successive steps, so that comparing them shows which touches
 * began, lasted or ended. BeginStep comes first, then an Add for each touch, and only then do
 * IsNew and IsOver give final answers. Tell passes a result on to listeners.
 */
#pragma once

#include <algorithm>
#include <vector>

#include "engine/physics/Collider.h"
#include "engine/physics/Rigidbody.h"
#include "engine/scene/World.h"

namespace engine {

// Which colliders touch in this physics step, and which did in the one before.
class Touches {
 public:
  struct Touch {
    Ref<Collider> a, b;
    Vec3 point, normal;  // from b to a
  };

  void BeginStep() {
    std::swap(_now, _before);
    _now.clear();
  }
  // A pair added twice keeps the point and normal of its first touch.
  void Add(const Touch& touch) {
    if (!IsAmong(touch, _now)) _now.push_back(touch);
  }
  const std::vector<Touch>& Now() const { return _now; }
  const std::vector<Touch>& Before() const { return _before; }
  bool IsNew(const Touch& touch) const { return !IsAmong(touch, _before); }
  bool IsOver(const Touch& touch) const { return !IsAmong(touch, _now); }

  // Calls tell(listener, other) for whoever listens to a collider. A listener may destroy either of them.
  template <class Listener, class F>
  static void Tell(const Ref<Collider>& collider, const Ref<Collider>& other, const char* callback, const F& tell) {
    if (!collider) return;
    const Rigidbody* const body = collider->AttachedBody();
    // `outer` stays null if the collider is on the body's own object, so that its listeners are
    // not called twice.
    const Ref<SceneObject> own = &collider->Owner(), outer = body && own != &body->Owner() ? &body->Owner() : nullptr;
    for (const Ref<SceneObject>& object : {own, outer}) {
      for (size_t i = 0; object && i < object->Components().size(); ++i) {
        // Checked again before each component, because the previous listener may have destroyed or
        // disabled a collider.
        if (!collider || !other || !collider->IsActiveAndEnabled() || !other->IsActiveAndEnabled()) return;
        Component& component = *object->Components()[i];
        Listener* const listener = component.IsActiveAndEnabled() ? dynamic_cast<Listener*>(&component) : nullptr;
        if (listener) RunCallback(component, callback, [&] { tell(*listener, *other); });
      }
    }
  }

 private:
  // The order within a pair does not matter: (a, b) matches (b, a).
  static bool IsAmong(const Touch& touch, const std::vector<Touch>& touches) {
    return std::any_of(touches.rbegin(), touches.rend(), [&](const Touch& other) {
      return (other.a == touch.a && other.b == touch.b) || (other.a == touch.b && other.b == touch.a);
    });
  }

  std::vector<Touch> _now, _before;
};

}  // namespace engine
