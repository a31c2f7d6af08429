#include "game/battle/units/objects/RocketBattleUnit.h"

#include "engine/effects/ParticleSystem.h"
#include "engine/render/Visual.h"
#include "game/battle/units/core/BattleUnitsFactory.h"
#include "game/battle/units/objects/TrajectoryPointsBattleUnit.h"
#include "game/battle/world/BattleEffectsManager.h"
#include "game/battle/world/effects/BattleUnitsEffectManager.h"
#include "game/core/config/Configuration.h"

using namespace engine;

ENGINE_DESCRIBE(RocketBattleUnitView) {
  is.Base<BattleUnitViewBase>();
  is.Fields<&RocketBattleUnitView::_smokeParticles, &RocketBattleUnitView::_flameParticles>();
}

void RocketBattleUnitView::SetRocketVisible(bool visible) {
  for (MeshRenderer* const part : Owner().GetComponentsInChildren<MeshRenderer>(true)) part->SetEnabled(visible);
  for (const ParticleSystems& particles : {_smokeParticles, _flameParticles}) {
    visible ? PlayAll(particles) : StopAll(particles);
  }
}

namespace {

// The rocket of a rocket launcher. Its explosion can also hurt the shooter.
class RocketBattleUnitUncontrollable : public ProjectileBattleUnit, public IWeaponBattleUnit {
 public:
  RocketBattleUnitUncontrollable(const battle::BattleUnitDataContract& record, IBattle* battle)
      : ProjectileBattleUnit(record, battle,
                             {.reach = {.radius = BlowReach::kRocketSearchRadiusFactor * RadiusOf(record, *battle),
                                        .owner = true,
                                        .planes = true},
                              .activationSqrRadius = Configuration::RocketActivationSqrRadius,
                              .effect = "RocketExplo_BATTLEUNIT",
                              .effectNormal = -BattleUnitsFactory::Required(record.BlowNormal, "BlowNormal")}) {}

  ::WeaponType WpnType() const override { return WeaponType::ROCKET_LAUNCHER; }
  void ProcessShootingData(const battle::BattleUnitShotEvent&) override {}
  bool CanVictimTrackThisUnitPosition() const override { return false; }

  bool HasLeft() const override { return !View() || !View()->HasSmoke(); }

 protected:
  LoadedBattleUnitInfo LoadView() const override {
    BattleUnitViewBase* const view = Effects().GetBattleUnit(kViewName);
    return {view ? &view->Owner() : nullptr, view, true};
  }
  void ReturnModel(SceneObject&, BattleUnitViewBase& view) override { Effects().ReturnBattleUnit(kViewName, view); }

  void PrepareView(BattleUnitViewBase& view) override {
    ProjectileBattleUnit::PrepareView(view);
    View()->SetRocketVisible(true);
  }
  void HideBody(BattleUnitViewBase&) override { View()->SetRocketVisible(false); }
  void ShowEnd(battle::DestroyReason) override { View()->SetRocketVisible(false); }

 private:
  static constexpr const char* kViewName = "rocket_BATTLEUNIT";

  static BattleUnitsEffectManager& Effects() { return BattleEffectsManager::Instance().BattleUnitsEffectManager(); }
  RocketBattleUnitView* View() const { return static_cast<RocketBattleUnitView*>(BattleUnitView()); }

  static float RadiusOf(const battle::BattleUnitDataContract& record, IBattle& battle) {
    if (record.BlowRadius) return *record.BlowRadius;
    const auto launcher = BattleUnitsFactory::CreateBattleWeaponForBattleUnit(record, battle);
    return BattleUnitsFactory::Required(launcher ? std::optional(launcher->MediumRange) : std::nullopt,
                                        "BlowRadius and no WeaponData");
  }
};

const bool isRocketDefined = BattleUnitsFactory::Define<RocketBattleUnitUncontrollable>(
    BattleUnitType::Rocket, BattleUnitsFactory::Owned::ByPlayer);

}  // namespace
