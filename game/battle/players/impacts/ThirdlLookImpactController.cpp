#include "game/battle/players/impacts/ThirdlLookImpactController.h"

#include "game/animation/rig/BoneShaker.h"
#include "game/assets/effects/WeaponsImpactEffectManager.h"
#include "game/battle/world/BattleEffectsManager.h"
#include "game/core/types/HitZones.h"
#include "game/profile/items/AdditionalValues.h"

using namespace engine;

namespace {

class ThirdLookImpactEffect : public BaseImpactEffect {
 public:
  explicit ThirdLookImpactEffect(SceneObject* effectObject) : _effectObject(effectObject) {}
  // The body is reused in other battles, its effects are not.
  ~ThirdLookImpactEffect() override { SceneObject::Destroy(_effectObject.Get()); }

  void OnActivate() override { Show(true); }
  void OnDisable() override { Show(false); }

 private:
  void Show(bool isShown) {
    if (_effectObject) _effectObject->SetActive(isShown);
  }

  Ref<SceneObject> _effectObject;
};

// Blindness has no visible effect on the body, but lasts two seconds longer than other impacts.
class ThirdLookBlindnessImpactEffect : public BaseImpactEffect {
  float StartValue() const override { return -2; }
};

}  // namespace

ThirdlLookImpactController::ThirdlLookImpactController(Combatant& owner, SceneObject& characterObject,
                                                       float serverResponseCheckoutTime)
    : BaseImpactController(owner, serverResponseCheckoutTime), _characterObject(&characterObject) {
  for (BoneShaker* const shaker : characterObject.GetComponentsInChildren<BoneShaker>(true)) {
    _impactParts.try_emplace(GetHitZone(shaker->Owner().Name()), shaker);
  }
}

PlayerHitZone ThirdlLookImpactController::GetHitZone(std::string_view boneName) {
  using enum PlayerHitZone;
  constexpr std::pair<std::string_view, PlayerHitZone> kZones[] = {
      {"Bip01 Head", HEAD},       {"CATRigHead", HEAD},        {"Bip01", NUTS},
      {"CATRigPelvis", NUTS},     {"CATRigRArm1", RIGHT_HAND}, {"CATRigRArm2", RIGHT_HAND},
      {"CATRigLArm1", LEFT_HAND}, {"CATRigLArm2", LEFT_HAND},  {"CATRigRLeg1", RIGHT_LEG},
      {"CATRigRLeg2", RIGHT_LEG}, {"CATRigLLeg1", LEFT_LEG},   {"CATRigLLeg2", LEFT_LEG}};
  for (const auto& [bone, zone] : kZones) {
    if (bone == boneName) return zone;
  }
  return BASE;
}

std::string_view ThirdlLookImpactController::ImpactTypeToEffectName(ImpactType type) {
  switch (type) {
    case ImpactType::Fire:
      return "FlamerImpact";
    case ImpactType::Blood:
      return "BloodImpact";
    case ImpactType::Poison:
      return "PoisonImpact";
    case ImpactType::Frost:
      return "FrostImpact";
    default:
      return {};
  }
}

std::unique_ptr<BaseImpactEffect> ThirdlLookImpactController::CreateEffect(ImpactType type) {
  if (type == ImpactType::Blindness) return std::make_unique<ThirdLookBlindnessImpactEffect>();
  const std::string_view name = ImpactTypeToEffectName(type);
  if (name.empty()) return nullptr;
  auto* const pooled = BattleEffectsManager::Instance().WeaponsImpactEffectManager().GetImpact(name);
  if (pooled) {
    pooled->Owner().SetParent(_characterObject.Get(), false);
    pooled->Owner().SetActive(false);
  }
  return std::make_unique<ThirdLookImpactEffect>(pooled ? &pooled->Owner() : nullptr);
}

void ThirdlLookImpactController::Hit(PlayerHitZone zone, const Vec3& direction) {
  const auto part = _impactParts.find(zone);
  if (part == _impactParts.end() || !part->second) return;
  BoneShaker& shaker = *part->second;
  shaker.targetRotation = direction * shaker.shakePower;
  shaker.ShakeBone();
}

void ThirdlLookImpactController::EnableController() {
  for (const auto& [zone, shaker] : _impactParts) {
    if (shaker) shaker->SetEnabled(true);
  }
}

void ThirdlLookImpactController::DisableController() {
  BaseImpactController::DisableController();
  for (const auto& [zone, shaker] : _impactParts) {
    if (!shaker) continue;
    shaker->Abort();
    shaker->SetEnabled(false);
  }
}
