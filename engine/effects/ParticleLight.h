#pragma once

#include "engine/render/PointLight.h"

namespace engine {

class ParticleSystem;

// The light of its object's particles: it shines from their middle, and dies with the youngest.
class ParticleLight : public PointLight {
 public:
  // Seconds for which it goes on without them, mostly at full strength. So a quick series is one light, and no flicker.
  float linger = 0;

  void OnCreate() override;
  void OnFrame() override;
  void OnDisable() override;
  static void Describe(ClassBuilder<ParticleLight>& is);

 private:
  Source CurrentSource() const override;

  Ref<ParticleSystem> _system;
  float _lingersUntil = 0;  // game time
};

}  // namespace engine
