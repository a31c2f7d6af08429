#pragma once

#include "engine/scene/SceneObject.h"

namespace engine {
class ParticleSystem;
}

// Small crosses that rise around a fighter while a booster is active.
class HealingIndicator : public engine::Component {
 public:
  void Show();
  void Hide(bool hard);  // `hard`: also removes the particles in the air

  void OnEnable() override { _isBoosterActive ? Show() : Hide(true); }
  static void Describe(engine::ClassBuilder<HealingIndicator>& is);

 private:
  engine::Ref<engine::ParticleSystem> _ps;
  bool _isBoosterActive = false;
};
