#include "game/battle/units/core/BlastInjuries.h"

#include "game/battle/contracts/DamageSoundInfo.h"
#include "game/battle/contracts/IThirdLookBattlePlayer.h"
#include "game/battle/world/BattleEffectsManager.h"
#include "game/platform/VibrationController.h"

void BlastInjuries::ShakeLocalPlayer(const engine::Vec3& blast) {
  constexpr float kShakePower = 8;
  constexpr int kShakeDistance = 16, kVibrationMSec = 250, kAmplitude = 250;
  BattleEffectsManager::Instance().ExplosionCameraEffect(blast, kShakePower, kShakeDistance);
  VibrationController::Instance().Vibrate(kVibrationMSec, kAmplitude);
}

void BlastInjuries::ShowOn(IThirdLookBattlePlayer& victim, const IBattlePlayer* attacker, const engine::Vec3& hitPoint,
                           PlayerHitZone hz, int totalDamage) {
  BattleEffectsManager::Instance().HitThirdLookEffect(hitPoint, hz, DamageSoundInfo(victim, totalDamage), attacker,
                                                      victim, true, false);
}
