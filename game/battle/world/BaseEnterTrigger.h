#pragma once

#include "engine/base/Event.h"
#include "engine/physics/CollisionHandlers.h"
#include "engine/scene/SceneObject.h"

// A trigger in a place that a player can only reach by cheating. Raises its event for every fighter who enters.
class BaseEnterTrigger : public engine::Component, public engine::TriggerHandler {
 public:
  static inline engine::Event<int> OnEntered;  // the type of cheat to report to the battle server

  void OnTriggerEnter(engine::Collider& other) override;
  static void Describe(engine::ClassBuilder<BaseEnterTrigger>& is);
};
