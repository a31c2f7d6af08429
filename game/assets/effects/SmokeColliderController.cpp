#include "engine/effects/ParticleSystem.h"
#include "engine/physics/Collider.h"
#include "engine/ui/Tween.h"

using namespace engine;

// The colliders with which a smoke cloud blocks lines of sight. They grow with the cloud during the first third of its
// duration. Templates refer to this component by name.
class SmokeColliderController : public Component {
 public:
  void OnEnable() override { EnableColliders(true); }
  void OnDisable() override { EnableColliders(false); }
  void OnFrame() override {
    if (!_particleSystem || !_particleSystem->IsEmitting() || _particleSystem->duration <= 0) return;
    for (const Ref<Tween>& tween : _colliderTweens) {
      if (tween) tween->Sample(_particleSystem->PlayTime() / (_particleSystem->duration / 3));
    }
  }
  static void Describe(ClassBuilder<SmokeColliderController>& is);

 private:
  void EnableColliders(bool areOn) const {
    for (const Ref<Collider>& collider : _colliders) {
      if (collider) collider->SetEnabled(areOn);
    }
  }

  Ref<ParticleSystem> _particleSystem;
  std::vector<Ref<Tween>> _colliderTweens;  // animations that enlarge the colliders
  std::vector<Ref<Collider>> _colliders;
};

ENGINE_DESCRIBE(SmokeColliderController) {
  using Self = SmokeColliderController;
  is.Fields<&Self::_particleSystem, &Self::_colliderTweens, &Self::_colliders>();
}
