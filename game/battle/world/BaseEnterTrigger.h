#pragma once

#include "engine/base/Event.h"
#include "engine/physics/CollisionHandlers.h"
#include "engine/scene/SceneObject.h"

// On a trigger where no honest fighter gets to. It tells of each one who walks in, whoever he is.
class BaseEnterTrigger : public engine::Component, public engine::TriggerHandler {
 public:
  static inline engine::Event<int> OnEntered;  // with the kind of cheat that the battle server is told

  void OnTriggerEnter(engine::Collider& other) override;
  static void Describe(engine::ClassBuilder<BaseEnterTrigger>& is);
};
