#pragma once

#include "engine/scene/SceneObject.h"

namespace engine {
class ParticleSystem;
}

// Little crosses that rise around a fighter whose booster works.
class HealingIndicator : public engine::Component {
 public:
  void Show();
  void Hide(bool hard);  // hard: also those that are in the air

  void OnEnable() override { _isBoosterActive ? Show() : Hide(true); }
  static void Describe(engine::ClassBuilder<HealingIndicator>& is);

 private:
  engine::Ref<engine::ParticleSystem> _ps;
  bool _isBoosterActive = false;
};
