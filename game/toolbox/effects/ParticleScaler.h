#pragma once

#include <vector>

#include "engine/effects/FloatRange.h"
#include "engine/scene/SceneObject.h"

namespace engine {
class ParticleSystem;
}

struct ParticleScalerOptions {
  bool shape = true;  // also scales the volume in which particles are emitted
};

// The properties of a particle system that are scaled.
struct ParticleSystemData {
  engine::FloatRange startSize, startSpeed;
  float gravity = 0;
  engine::Vec3 box;
  float radius = 0;
};

// Scales particle effects, so that the same template can be used for a grenade and a bomb.
namespace ParticleScaler {

// Multiplies the current values by `scale`. With `includeChildren`, also scales the children's distances from their
// parents.
void Scale(engine::ParticleSystem& particles, float scale, bool includeChildren = true,
           const ParticleScalerOptions& options = {});
void ScaleSystem(engine::ParticleSystem& particles, float scale, bool scalePosition,
                 const ParticleScalerOptions& options = {});
// From now on, the system uses the scale of its object, which the caller must set. This call only adapts the gravity.
void ScaleByTransform(engine::ParticleSystem& particles, float scale);

ParticleSystemData GetDefaultData(const engine::ParticleSystem& particles);
// Scales the values in `data` instead of the current ones, so repeated calls do not accumulate.
void ScaleFromDefaultData(engine::ParticleSystem& particles, float scale, const ParticleSystemData& data,
                          const ParticleScalerOptions& options = {});

}  // namespace ParticleScaler

// Scales all particle systems of its object, and below it, by the mean of the object's local scale.
class ParticleScaleSynchronizer : public engine::Component {
 public:
  // Stores the current values as those for scale 1. Called automatically when the component is created.
  void Reset();
  void Sync() const;

  void OnCreate() override { Reset(); }
  void OnFrame() override;
  static void Describe(engine::ClassBuilder<ParticleScaleSynchronizer>& is);

 private:
  std::vector<std::pair<ParticleSystemData, engine::Ref<engine::ParticleSystem>>> _childParticles;
};
