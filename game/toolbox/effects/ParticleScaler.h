#pragma once

#include <vector>

#include "engine/effects/FloatRange.h"
#include "engine/scene/SceneObject.h"

namespace engine {
class ParticleSystem;
}

struct ParticleScalerOptions {
  bool shape = true;  // the room in which particles are born grows too
};

// What of a system has a scale.
struct ParticleSystemData {
  engine::FloatRange startSize, startSpeed;
  float gravity = 0;
  engine::Vec3 box;
  float radius = 0;
};

// Makes effects larger and smaller, so that one template serves a grenade and a bomb.
namespace ParticleScaler {

// By a factor on what it is now. The systems below also move away from their parents by it.
void Scale(engine::ParticleSystem& particles, float scale, bool includeChildren = true,
           const ParticleScalerOptions& options = {});
void ScaleSystem(engine::ParticleSystem& particles, float scale, bool scalePosition,
                 const ParticleScalerOptions& options = {});
// From now on it has its object's scale, which the caller sets; only gravity needs to be told.
void ScaleByTransform(engine::ParticleSystem& particles, float scale);

// By a factor on what it once was: these calls do not add up.
ParticleSystemData GetDefaultData(const engine::ParticleSystem& particles);
void ScaleFromDefaultData(engine::ParticleSystem& particles, float scale, const ParticleSystemData& data,
                          const ParticleScalerOptions& options = {});

}  // namespace ParticleScaler

// Keeps the systems from its object down at the object's mean local scale.
class ParticleScaleSynchronizer : public engine::Component {
 public:
  // Takes them as they are now for the scale 1. It does so when it is created.
  void Reset();
  void Sync() const;

  void OnCreate() override { Reset(); }
  void OnFrame() override;
  static void Describe(engine::ClassBuilder<ParticleScaleSynchronizer>& is);

 private:
  std::vector<std::pair<ParticleSystemData, engine::Ref<engine::ParticleSystem>>> _childParticles;
};
