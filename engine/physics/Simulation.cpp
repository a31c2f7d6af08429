// The physics step: bodies move, then triggers look who is inside.

#include "engine/physics/CapsuleMover.h"
#include "engine/physics/Colliders.h"
#include "engine/physics/Contacts.h"
#include "engine/physics/Dynamics.h"
#include "engine/physics/Touches.h"
#include "engine/scene/FrameLoop.h"

namespace engine {

namespace {

class TriggerWatch {
 public:
  void Step() {
    _inside.BeginStep();
    Colliders::Get().Update();
    for (Collider* trigger : Colliders::Get().Triggers()) LookInto(*trigger);
    for (const Touches::Touch& touch : _inside.Before()) {
      if (_inside.IsOver(touch)) TellBoth(touch, "OnTriggerExit", &TriggerListener::OnTriggerExit);
    }
    for (const Touches::Touch& touch : _inside.Now()) {
      if (_inside.IsNew(touch)) {
        TellBoth(touch, "OnTriggerEnter", &TriggerListener::OnTriggerEnter);
      } else {
        TellBoth(touch, "OnTriggerStay", &TriggerListener::OnTriggerStay);
      }
    }
  }

 private:
  void LookInto(Collider& trigger) {
    const Rigidbody* const body = trigger.AttachedBody();
    Colliders::Get().ForEachWithin(trigger.WorldBounds(), [&](Collider& other) {
      if (&other == &trigger || !trigger.CollidesWith(other)) return;
      if (body == other.AttachedBody() && (body || !dynamic_cast<CapsuleMover*>(&other))) return;
      if (Overlap(trigger, other)) _inside.Add({&trigger, &other});
    });
  }

  bool Overlap(Collider& a, Collider& b) {
    _pieces.clear();
    a.AddPieces(b.WorldBounds(), _pieces);
    const size_t count = _pieces.size();
    b.AddPieces(a.WorldBounds(), _pieces);
    for (size_t i = 0; i < count; ++i) {
      for (size_t k = count; k < _pieces.size(); ++k) {
        if (engine::Overlap(_pieces[i], _pieces[k])) return true;
      }
    }
    return false;
  }

  static void TellBoth(const Touches::Touch& touch, const char* name, void (TriggerListener::*callback)(Collider&)) {
    const auto tell = [&](TriggerListener& listener, Collider& other) { (listener.*callback)(other); };
    Touches::Tell<TriggerListener>(touch.a, touch.b, name, tell);
    Touches::Tell<TriggerListener>(touch.b, touch.a, name, tell);
  }

  Touches _inside;
  std::vector<Piece> _pieces;
};

void Simulate() {
  static TriggerWatch triggers;
  Dynamics::Step();
  triggers.Step();
}

[[maybe_unused]] const bool isHungIn =
    (FrameLoop::OnSimulate.Add(&Simulate), FrameLoop::OnAnimate.Add(&Dynamics::Interpolate), true);

}  // namespace

}  // namespace engine
