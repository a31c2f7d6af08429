#include "game/battle/units/grenades/BaseThrowableBU.h"

#include "game/battle/contracts/IBattlePlayer.h"
#include "game/battle/units/core/BattleUnitsFactory.h"
#include "game/battle/units/grenades/ThrowableViews.h"
#include "game/battle/world/BattleEffectsManager.h"
#include "game/battle/world/effects/BattleUnitsEffectManager.h"

using namespace engine;

BaseThrowableBU::BaseThrowableBU(const battle::BattleUnitDataContract& record, IBattle& battle, Parameters parameters)
    : BattleUnitBase(record, &battle),
      _parameters(std::move(parameters)),
      _blowRadius(BattleUnitsFactory::Required(record.BlowRadius, "BlowRadius")),
      _blowDelayMSec(record.BlowDelayMSec.value_or(0)),
      _throwOriginData(BattleUnitsFactory::Required(record.ThrowOriginData, "ThrowOriginData")),
      _trajectory(TrajectoryUtils::CalculateLikeOldGrenades(_throwOriginData, _parameters.flight)) {
  _blowNormal = _trajectory.LastHitNormal.value_or(Vec3::Up());
}

std::string BaseThrowableBU::ToString() const {
  return Format("[{0}] Owner=U_{1} A_{2}, UnitID={3}, Type={4}, Pos={5}, isBlown={6},\n\t    ThrowOriginData={7}",
                TypeName(), UnitOwner() ? UnitOwner()->UserID().ToString() : "",
                OwnerActorID() ? OwnerActorID()->ToString() : "", UnitID(), Type(), CurrentPosition(), _isBlown,
                _throwOriginData);
}

// --- View

LoadedBattleUnitInfo BaseThrowableBU::LoadView() const {
  return PersonModelLoader::LoadBattleUnit(_parameters.systemName, -1, "Grenades/");
}

ThrowableBU_BaseView* BaseThrowableBU::View() const {
  return static_cast<ThrowableBU_BaseView*>(BattleUnitView());
}

void BaseThrowableBU::PrepareView(BattleUnitViewBase& view) {
  view.GType = _parameters.type;
  view.Owner().SetPosition(_throwOriginData.Origin);
  if (_parameters.type != GrenadeType::None) View()->ShowGrenade(_parameters.systemName);
  View()->Interpolator().Init(*this, _trajectory.PointsData);
  View()->Throw();
}

void BaseThrowableBU::ReleaseView(BattleUnitViewBase&) {
  StopFlight();
}

void BaseThrowableBU::StopFlight() {
  if (View()) View()->Interpolator().Clean();
}

void BaseThrowableBU::CustomUpdateView() {
  if (View()) View()->Interpolator().UpdateInterpolator();
  BattleUnitBase::CustomUpdateView();
}

void BaseThrowableBU::ProcessInterpolationResults(const Vec3& position, const Vec3& rotation) {
  SetPositionAndRotation(position, rotation);
}

void BaseThrowableBU::OnHitObstacle(WallHitZone hitZone) {
  if (View()) View()->PlayHitObstacleSound(hitZone);
}

// --- Explosion. If an object explodes repeatedly, the effect is launched only once.

void BaseThrowableBU::ProcessBlowingData(const Vec3& blowPos, std::optional<int>) {
  if (std::exchange(_isBlown, true)) return;
  StopFlight();
  if (View()) View()->Owner().SetActive(false);
  if (BaseBattleUnitParticleEffect* const effect = LaunchEffect(blowPos, EffectDirection())) OnEffectLaunched(*effect);
}

// Plays the explosion effect. A launcher may have its own effect, which all its grenades use.
BaseBattleUnitParticleEffect* BaseThrowableBU::LaunchEffect(const Vec3& place, const Vec3& direction) const {
  constexpr const char* kName = "Explo{0}_BATTLEUNIT";
  BattleUnitsEffectManager& effects = BattleEffectsManager::Instance().BattleUnitsEffectManager();
  const std::string ofLauncher = Format(kName, _parameters.launcher);
  return effects.LaunchBattleUnit(effects.Has(ofLauncher) ? ofLauncher : Format(kName, _parameters.systemName), place,
                                  direction);
}
