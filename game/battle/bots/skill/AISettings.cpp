/*
 * Turns the server's ranges into the concrete skill values of one bot. The constructor keeps the
 * ranges, and each call of SetupValues computes all values afresh from them and one progress
 * ratio, so calls do not build on each other.
 */
#include "game/battle/bots/skill/AISettings.h"

#include "engine/base/Format.h"
#include "engine/base/Math.h"

using namespace engine;

// The handicap arrives in percent and is kept as a fraction: 20 becomes 0.2. The ranges must be
// stored before SetupValues reads them.
AISettings::AISettings(const battle::AIDataContract& dataContract)
    : OwnerTeamKoef(dataContract.OwnerTeamKoef * 0.01f), _ranges(dataContract) {
  _ranges.AIPoints = {};
  SetupValues(0);
}

void AISettings::SetupValues(float progressRatio) {
  // For values where more is stronger. A range of 10 to 30 with a ratio of 0.25 gives 15. The cast
  // drops the fraction for whole-number fields, so 1 to 2 with 0.9 gives 1.
  const auto setRising = [=]<class T>(T& value, const auto& range) {
    value = static_cast<T>(Lerp(static_cast<float>(range.Min), static_cast<float>(range.Max), progressRatio));
  };
  // For values where less is stronger, so the ends are swapped: 10 to 30 with 0.25 gives 25.
  const auto setFalling = [=]<class T>(T& value, const auto& range) {
    value = static_cast<T>(Lerp(static_cast<float>(range.Max), static_cast<float>(range.Min), progressRatio));
  };
  setFalling(Spread, _ranges.Spread);
  setFalling(ShotDelayMSec, _ranges.ShotDelayMSec);
  setFalling(RealMiss, _ranges.RealMiss);
  setRising(Reaction, _ranges.Reaction);
  setRising(MaxAngle, _ranges.MaxAngle);
  setRising(MinPower, _ranges.MinPower);
  setRising(Headshot, _ranges.Headshot);
  setRising(KnifeAttackAngle, _ranges.KnifeAttackAngle);
  setRising(BattleMovement, _ranges.BattleMovement);
  setRising(BattleMovementApproach, _ranges.BattleMovementApproach);
  setRising(KnifeQuickShotChance, _ranges.KnifeQuickShotChance);
  setRising(LastTargetMemoryDurMSec, _ranges.LastTargetMemoryDurMSec);
  setRising(CrouchChance, _ranges.CrouchChance);
  setRising(KillstreakUseChance, _ranges.KillstreakUseChance);
  setRising(BoosterUseChance, _ranges.BoosterUseChance);
  setRising(DefaultAttackRange, _ranges.DefaultAttackRange);
  RunAcceleration = Lerp(RUN_ACCELERATION_MIN, RUN_ACCELERATION_MAX, progressRatio);
  // The values in seconds derive from the milliseconds set above, so they must come last. 450 ms
  // become 0.45 s.
  ShotDelayInSeconds = static_cast<float>(ShotDelayMSec) * 0.001f;
  LastTargetMemoryDurInSeconds = static_cast<float>(LastTargetMemoryDurMSec) * 0.001f;
}

// `CurrentIndex` is optional in the server's data, so its absence is printed as "null".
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
