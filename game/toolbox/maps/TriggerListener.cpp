/*
 * Runs bound methods when a collider on the default layer enters, then stays active, switches off
 * or destroys its object, as afterFireDecision says.
 */
#include "game/toolbox/maps/TriggerListener.h"

#include "game/core/types/LayersHelper.h"

namespace scenery {

ENGINE_DESCRIBE(TriggerListener) {
  is.Fields<&TriggerListener::activeTrigger, &TriggerListener::onEnter, &TriggerListener::afterFireDecision>();
}

void TriggerListener::SetEnabledListener(bool isEnabled) {
  if (activeTrigger && activeTrigger->IsTrigger()) activeTrigger->SetEnabled(isEnabled);
}

void TriggerListener::OnTriggerEnter(engine::Collider& other) {
  if (!EnabledListener() || other.Owner().Layer() != LayersHelper::DEFAULT) return;
  // Switching off comes before the calls, so a bound method can enable the listener again.
  if (afterFireDecision != EventFiredDecision::nothing) SetEnabledListener(false);
  if (afterFireDecision == EventFiredDecision::destroy) engine::SceneObject::Destroy(&Owner());
  // Iterates over a copy, so a bound method may change onEnter without invalidating the loop.
  for (const engine::MethodBinding& binding : std::vector(onEnter)) binding.Call();
}

}  // namespace scenery
