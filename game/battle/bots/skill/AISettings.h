// This folder is how good a bot is: the server's ranges, and where in them he stands against whom he fights.
#pragma once

#include <string>

#include "game/net/battle/state/BotRecords.h"

// One bot's skill at this moment.
class AISettings {
 public:
  static constexpr float RUN_ACCELERATION_MIN = 0.1f, RUN_ACCELERATION_MAX = 0.5f;
  static constexpr float JUMP_HEIGHT = 1.1f, JUMP_DURATION = 0.5f;  // metres, seconds

  AISettings() = default;
  explicit AISettings(const battle::AIDataContract& dataContract);  // at the weak end

  // 0 is the weak end of every range, 1 the strong one.
  void SetupValues(float progressRatio);
  std::string ToString() const;

  float OwnerTeamKoef = 0;  // by which the ratio leans towards the team of this client's player

  // --- Seeing and aiming
  float MaxAngle = 0;  // degrees off his view, within which he sees
  float Reaction = 0;  // how fast he turns: the share of what is left, in a second
  float MinPower = 0;  // the same while he aims. His aim trails a target by its speed over this
  int LastTargetMemoryDurMSec = 0;
  float LastTargetMemoryDurInSeconds = 0;

  // --- Shooting
  int ShotDelayMSec = 0;  // from the first sight
  float ShotDelayInSeconds = 0;
  float Spread = 1;            // times the growth of a weapon's
  int RealMiss = 0;            // percent of his shots at players that count for nothing
  int Headshot = 0;            // percent
  int DefaultAttackRange = 0;  // metres
  int KnifeAttackAngle = 0;    // degrees
  float KnifeQuickShotChance = 0;

  // --- What else he does in a fight, in percent
  int BattleMovement = 0, BattleMovementApproach = 0, CrouchChance = 0;
  int KillstreakUseChance = 0, BoosterUseChance = 0;
  float RunAcceleration = RUN_ACCELERATION_MIN;  // metres a second, for each step of his speed

 private:
  battle::AIDataContract _ranges;  // without the points
};
