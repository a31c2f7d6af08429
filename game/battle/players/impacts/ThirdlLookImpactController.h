#pragma once

#include <string_view>

#include "engine/base/Math.h"
#include "game/battle/players/impacts/BaseImpactController.h"

namespace engine {
class SceneObject;
}
class BoneShaker;
enum class PlayerHitZone : uint8_t;

// The impacts on a fighter seen from outside: effects on the body, such as flames, and the flinch of a limb that was
// hit.
class ThirdlLookImpactController : public BaseImpactController {
 public:
  // The body must already have its BoneShakers.
  ThirdlLookImpactController(Combatant& owner, engine::SceneObject& characterObject, float serverResponseCheckoutTime);

  void Hit(PlayerHitZone zone, const engine::Vec3& direction);
  void EnableController();
  void DisableController() override;

  static PlayerHitZone GetHitZone(std::string_view boneName);
  static std::string_view ImpactTypeToEffectName(ImpactType type);  // empty: no visible effect

 protected:
  std::unique_ptr<BaseImpactEffect> CreateEffect(ImpactType type) override;

 private:
  std::map<PlayerHitZone, engine::Ref<BoneShaker>> _impactParts;
  engine::Ref<engine::SceneObject> _characterObject;
};
