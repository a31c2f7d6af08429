#pragma once

#include "engine/render/PointLight.h"

namespace engine {

class ParticleSystem;

// The light of the particles on its object. It is at their centre, and fades with the newest one.
class ParticleLight : public PointLight {
 public:
  // The light continues for this many seconds after the last particle, and only fades in the last part of this time. So
  // a quick series of shots gives a steady light.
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
