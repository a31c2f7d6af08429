#include "engine/effects/ParticleSystem.h"
#include "game/assets/effects/ParticleSystems.h"
#include "game/battle/world/navigation/NavMeshSurfacesController.h"

using namespace engine;

// Flames that are placed on the navigation mesh. Templates refer to this component by name, and a click or an event
// calls RepositionByNavMesh.
class FloorNavMeshFlameEffect : public Component {
 public:
  void RepositionByNavMesh();
  static void Describe(ClassBuilder<FloorNavMeshFlameEffect>& is);

 private:
  float range = 10;  // metres
  ParticleSystems subFlames;
  // Each flame moves to the nearest point of the navigation mesh. True: nearest to a random position within `range`
  // metres of this object. False: nearest to the flame's current position.
  bool IsRandomPosition = false;
};

void FloorNavMeshFlameEffect::RepositionByNavMesh() {
  constexpr float kMaxDistance = 2.4f;
  for (const Ref<ParticleSystem>& flame : subFlames) {
    if (!flame) continue;
    Vec3 place = IsRandomPosition ? Owner().Position() + Random::InsideUnitSphere() * range : flame->Owner().Position();
    if (NavMeshUtils::GetClosestPosOnNavMesh(place, kMaxDistance)) flame->Owner().SetPosition(place);
  }
}

ENGINE_DESCRIBE(FloorNavMeshFlameEffect) {
  using Self = FloorNavMeshFlameEffect;
  is.Fields<&Self::range, &Self::subFlames, &Self::IsRandomPosition>();
  is.Methods<&Self::RepositionByNavMesh>();
}
