// This folder has the skill of bots: the ranges from the server, and the values within them, which depend on the
// opponent.
#pragma once

#include <string>

#include "game/net/battle/state/BotRecords.h"

// The current skill of one bot.
class AISettings {
 public:
  static constexpr float RUN_ACCELERATION_MIN = 0.1f, RUN_ACCELERATION_MAX = 0.5f;
  static constexpr float JUMP_HEIGHT = 1.1f, JUMP_DURATION = 0.5f;  // metres, seconds

  AISettings() = default;
  explicit AISettings(const battle::AIDataContract& dataContract);  // starts with the lowest skill

  // Sets all values. 0 selects the weakest value of each range, 1 the strongest.
  void SetupValues(float progressRatio);
  std::string ToString() const;

  float OwnerTeamKoef = 0;  // handicap of bots against the local player's team, see AIPlayersIndexation

  // --- Vision and aim
  float MaxAngle = 0;  // field of view: maximum degrees from the look direction
  float Reaction = 0;  // turning speed, as the fraction of the remaining angle per second
  // Turning speed towards a visible target, in the same unit as `Reaction`. The aim lags behind a moving target by the
  // target's angular speed divided by this value.
  float MinPower = 0;
  int LastTargetMemoryDurMSec = 0;
  float LastTargetMemoryDurInSeconds = 0;

  // --- Shooting
  int ShotDelayMSec = 0;  // after the target becomes visible
  float ShotDelayInSeconds = 0;
  float Spread = 1;            // how fast the weapon's spread grows, relative to a player's
  int RealMiss = 0;            // percentage of shots at players that are made to miss
  int Headshot = 0;            // percentage chance that the bot aims at a visible head
  int DefaultAttackRange = 0;  // metres
  int KnifeAttackAngle = 0;    // degrees
  float KnifeQuickShotChance = 0;

  // --- Other actions in a fight, with their chances in percent
  int BattleMovement = 0, BattleMovementApproach = 0, CrouchChance = 0;
  int KillstreakUseChance = 0, BoosterUseChance = 0;
  float RunAcceleration = RUN_ACCELERATION_MIN;  // metres per second, added in each update

 private:
  // The server's range for each value. `AIPoints` is not needed here and always empty.
  battle::AIDataContract _ranges;
};
