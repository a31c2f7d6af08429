#include "game/battle/units/core/UnitAbilities.h"

#include "game/battle/units/core/BlastEffects.h"

using engine::Vec3;

void IBlowableBattleUnit::PlayAdditionalInjuryEffectsOnLocalPlayer(IFirstLookBattlePlayer&, const Vec3& hitPoint, int) {
  BlastEffects::ShakeLocalPlayer(hitPoint);
}

void IBlowableBattleUnit::PlayAdditionalInjuryEffectsOnThirdLookPlayers(IThirdLookBattlePlayer& victim,
                                                                        IBattlePlayer* unitOwner, const Vec3& hitPoint,
                                                                        PlayerHitZone hz, int totalDamage) {
  BlastEffects::ShowOn(victim, unitOwner, hitPoint, hz, totalDamage);
}
