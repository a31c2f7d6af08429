#pragma once

#include <string>

#include "engine/base/Event.h"
#include "engine/scene/SceneObject.h"

// Forwards events of a weapon's clips. The clips call these two methods by name.
class WeaponAnimatorEventHandler : public engine::Component {
 public:
  engine::Event<const std::string&> OnEffectEvent;
  engine::Event<bool> OnStateChangedEvent;

  void AnimationFrameEventHandler(const std::string& eventIdentName) { OnEffectEvent(eventIdentName); }
  void GlobalEvent(const std::string& boolDataString);  // "true" or "false"
  static void Describe(engine::ClassBuilder<WeaponAnimatorEventHandler>& is);
};
