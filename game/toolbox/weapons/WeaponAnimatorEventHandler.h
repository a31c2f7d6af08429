#pragma once

#include <string>

#include "engine/base/Event.h"
#include "engine/scene/SceneObject.h"

// Hands on what the clips of a weapon's animation tell: they call these two methods by their names.
class WeaponAnimatorEventHandler : public engine::Component {
 public:
  engine::Event<const std::string&> OnEffectEvent;
  engine::Event<bool> OnStateChangedEvent;

  void AnimationFrameEventHandler(const std::string& eventIdentName) { OnEffectEvent(eventIdentName); }
  void GlobalEvent(const std::string& boolDataString);  // "true" or "false"
  static void Describe(engine::ClassBuilder<WeaponAnimatorEventHandler>& is);
};
