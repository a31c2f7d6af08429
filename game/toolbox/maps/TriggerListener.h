#pragma once

#include <vector>

#include "engine/physics/Collider.h"
#include "engine/physics/CollisionHandlers.h"
#include "engine/ui/Button.h"

namespace scenery {

ENGINE_ENUM(EventFiredDecision, uint8_t, nothing, disable, destroy);

// Calls the methods that are bound to it in the scene when an object on the map's layer enters its collider.
class TriggerListener : public engine::Component, public engine::TriggerHandler {
 public:
  engine::Ref<engine::BoxCollider> activeTrigger;
  std::vector<engine::MethodBinding> onEnter;
  EventFiredDecision afterFireDecision = EventFiredDecision::nothing;

  bool EnabledListener() const { return activeTrigger && activeTrigger->IsTrigger() && activeTrigger->IsEnabled(); }
  void SetEnabledListener(bool isEnabled);

  void OnTriggerEnter(engine::Collider& other) override;
  static void Describe(engine::ClassBuilder<TriggerListener>& is);
};

}  // namespace scenery
