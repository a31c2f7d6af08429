#include "game/battle/units/core/BlastEffects.h"

#include "game/battle/contracts/DamageSoundInfo.h"
#include "game/battle/contracts/IThirdLookBattlePlayer.h"
#include "game/battle/world/BattleEffectsManager.h"
#include "game/platform/VibrationController.h"

void BlastEffects::ShakeLocalPlayer(const engine::Vec3& blast) {
  constexpr float kShakePower = 8;
  constexpr int kShakeDistance = 16, kVibrationMSec = 250, kVibrationAmplitude = 250;
  BattleEffectsManager::Instance().ExplosionCameraEffect(blast, kShakePower, kShakeDistance);
  VibrationController::Instance().Vibrate(kVibrationMSec, kVibrationAmplitude);
}

void BlastEffects::ShowOn(IThirdLookBattlePlayer& victim, const IBattlePlayer* attacker, const engine::Vec3& blast,
                          PlayerHitZone hz, int totalDamage, bool isHeard) {
  constexpr engine::Vec3 kChestOffset{0, 1.2f, 0};
  constexpr float kHalfWidth = 0.25f;
  const engine::Vec3 wound = MoveTowards(victim.WorldPosition() + kChestOffset, blast, kHalfWidth);
  BattleEffectsManager& effects = BattleEffectsManager::Instance();
  // If the local player is the attacker, HitThirdLookEffect shows no blood, because OwnHitEffect has already shown it
  // for his shots. Explosions have not called OwnHitEffect yet, so do it here.
  if (attacker && attacker->IsLocalPlayer()) effects.OwnHitEffect(wound, hz, victim);
  effects.HitThirdLookEffect(wound, hz, DamageSoundInfo(victim, totalDamage), attacker, victim, isHeard, false);
}
