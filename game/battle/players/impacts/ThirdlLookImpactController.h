#pragma once

#include <string_view>

#include "engine/base/Math.h"
#include "game/battle/players/impacts/BaseImpactController.h"

namespace engine {
class SceneObject;
}
class BoneShaker;
enum class PlayerHitZone : uint8_t;

// The impacts of a fighter who is seen from outside: flames and their like on his body, and the jerk of a limb that is
// hit.
class ThirdlLookImpactController : public BaseImpactController {
 public:
  // Finds the body's BoneShakers now.
  ThirdlLookImpactController(Combatant& owner, engine::SceneObject& characterObject, float serverResponseCheckoutTime);

  void Hit(PlayerHitZone zone, const engine::Vec3& direction);
  void EnableController();
  void DisableController() override;

  static PlayerHitZone GetHitZone(std::string_view boneName);
  static std::string_view ImpactTypeToEffectName(ImpactType type);  // empty: nothing is seen of it

 protected:
  std::unique_ptr<BaseImpactEffect> CreateEffect(ImpactType type) override;

 private:
  std::map<PlayerHitZone, engine::Ref<BoneShaker>> _impactParts;
  engine::Ref<engine::SceneObject> _characterObject;
};
