#include "game/battle/hands/grenades/FirstLookHands.h"

#include "engine/render/LineRenderer.h"
#include "game/battle/weapons/TrajectoryUtils.h"

using namespace engine;

SceneObject& FirstLookBattlePlayerHandsContainer::GetGrenadeOrigin(GrenadeType gt) const {
  return gt == GrenadeType::Mine              ? *_mineOrigin
         : gt == GrenadeType::RemoteExplosive ? *_satchelChargeOrigin
                                              : *_grenadeTarget;
}

ENGINE_DESCRIBE(FirstLookBattlePlayerHandsContainer) {
  using Self = FirstLookBattlePlayerHandsContainer;
  is.Fields<&Self::_grenadeTarget, &Self::_satchelChargeOrigin, &Self::_mineOrigin>();
}

void PlayerTrajectoryRenderersCtrl::OnEnable() {
  Disable();
}

void PlayerTrajectoryRenderersCtrl::SetShown(bool isShown) {
  _lrComp->Owner().SetActive(isShown);
  if (!isShown) _hitPointRenderer->SetActive(false);
}

void PlayerTrajectoryRenderersCtrl::SetTrajectoryLineRendererData(const BattleUnitThrowTrajectory& d) {
  constexpr float kAboveGround = 0.02f;
  _lrComp->points.clear();
  for (const ThrowTrajectoryPoint& point : d.PointsData) _lrComp->points.push_back(point.Position);
  _hitPointRenderer->SetActive(d.LastHitNormal.has_value());
  if (!d.LastHitNormal) return;
  _hitPointRenderer->SetPositionAndRotation(d.PointsData.back().Position + *d.LastHitNormal * kAboveGround,
                                            Quat::Look(*d.LastHitNormal));
}

ENGINE_DESCRIBE(PlayerTrajectoryRenderersCtrl) {
  using Self = PlayerTrajectoryRenderersCtrl;
  is.Fields<&Self::_lrComp, &Self::_hitPointRenderer>();
}
