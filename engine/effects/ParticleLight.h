#pragma once

#include "engine/render/PointLight.h"

namespace engine {

class ParticleSystem;

// The light of its object's particles: it shines from their middle, and dies with the youngest.
class ParticleLight : public PointLight {
 public:
  void OnCreate() override;
  static void Describe(ClassBuilder<ParticleLight>& is);

 private:
  Source CurrentSource() const override;

  Ref<ParticleSystem> _system;
};

}  // namespace engine
