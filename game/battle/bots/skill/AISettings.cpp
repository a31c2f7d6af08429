#include "game/battle/bots/skill/AISettings.h"

#include "engine/base/Format.h"
#include "engine/base/Math.h"

using namespace engine;

AISettings::AISettings(const battle::AIDataContract& dataContract)
    : OwnerTeamKoef(dataContract.OwnerTeamKoef * 0.01f), _ranges(dataContract) {
  _ranges.AIPoints = {};
  SetupValues(0);
}

void AISettings::SetupValues(float progressRatio) {
  const auto rises = [=]<class T>(T& value, const auto& range) {
    value = static_cast<T>(Lerp(static_cast<float>(range.Min), static_cast<float>(range.Max), progressRatio));
  };
  const auto falls = [=]<class T>(T& value, const auto& range) {
    value = static_cast<T>(Lerp(static_cast<float>(range.Max), static_cast<float>(range.Min), progressRatio));
  };
  falls(Spread, _ranges.Spread);
  falls(ShotDelayMSec, _ranges.ShotDelayMSec);
  falls(RealMiss, _ranges.RealMiss);
  rises(Reaction, _ranges.Reaction);
  rises(MaxAngle, _ranges.MaxAngle);
  rises(MinPower, _ranges.MinPower);
  rises(Headshot, _ranges.Headshot);
  rises(KnifeAttackAngle, _ranges.KnifeAttackAngle);
  rises(BattleMovement, _ranges.BattleMovement);
  rises(BattleMovementApproach, _ranges.BattleMovementApproach);
  rises(KnifeQuickShotChance, _ranges.KnifeQuickShotChance);
  rises(LastTargetMemoryDurMSec, _ranges.LastTargetMemoryDurMSec);
  rises(CrouchChance, _ranges.CrouchChance);
  rises(KillstreakUseChance, _ranges.KillstreakUseChance);
  rises(BoosterUseChance, _ranges.BoosterUseChance);
  rises(DefaultAttackRange, _ranges.DefaultAttackRange);
  RunAcceleration = Lerp(RUN_ACCELERATION_MIN, RUN_ACCELERATION_MAX, progressRatio);
  ShotDelayInSeconds = static_cast<float>(ShotDelayMSec) * 0.001f;
  LastTargetMemoryDurInSeconds = static_cast<float>(LastTargetMemoryDurMSec) * 0.001f;
}

std::string AISettings::ToString() const {
  return Format("[AISettings] CurrentIndex={0} OwnerTeamKoef={1}, Spread={2}, ",
                _ranges.CurrentIndex ? ToText(*_ranges.CurrentIndex) : "null", OwnerTeamKoef, Spread) +
         Format(
             "ShotDelayMSec={0}, Reaction={1}, MaxAngle={2}, MinPower={3}, RealMiss={4}, Headshot={5}, "
             "KnifeAttackAngle={6}, ",
             ShotDelayMSec, Reaction, MaxAngle, MinPower, RealMiss, Headshot, KnifeAttackAngle) +
         Format("BattleMovement={0}, BattleMovementApproach={1}, RunAcceleration={2}, KnifeQuickShotChance={3}, ",
                BattleMovement, BattleMovementApproach, RunAcceleration, KnifeQuickShotChance) +
         Format("LastTargetMemoryDurMSec={0}, CrouchChance={1}, KillstreakUseChance={2}, BoosterUseChance={3}, ",
                LastTargetMemoryDurMSec, CrouchChance, KillstreakUseChance, BoosterUseChance) +
         Format("DefaultAttackRange={0}", DefaultAttackRange);
}
