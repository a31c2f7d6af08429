#pragma once

#include "engine/base/Math.h"
#include "engine/wire/Record.h"
#include "game/core/types/BattleTeam.h"

// Settings for the bots' behaviour, for the client that runs them.
namespace battle {

// The range of a value that depends on the bot's skill.
template <class T>
struct AIDegrateValueDataContract {
  T Min{}, Max{};
  std::string ToString() const;
  static void Describe(engine::ClassBuilder<AIDegrateValueDataContract>& is);
};

ENGINE_ENUM(BattlePlayerAIDestinationType, uint8_t, Simple, Sniper, Terminal, Forward, BombModePlantDestination,
            BombModeBombDestination, CampingPoint);

// A destination for bots.
struct AIPointDataContract {
  engine::Vec3 Position;
  float Rotation = 0;  // the heading, in degrees
  BattleTeam Team = BattleTeam::None;
  BattlePlayerAIDestinationType Type = BattlePlayerAIDestinationType::Simple;
  std::optional<uint8_t> Weight;  // absent: 100
  static void Describe(engine::ClassBuilder<AIPointDataContract>& is);
};

struct AIDataContract {
  template <class T>
  using Range = AIDegrateValueDataContract<T>;

  std::optional<int16_t> CurrentIndex;
  // Handicap of the bots, in percent. They are weaker against the team of the player whose client runs them, and
  // stronger against the other team.
  uint8_t OwnerTeamKoef = 0;
  std::vector<AIPointDataContract> AIPoints;
  Range<int> ShotDelayMSec;
  Range<float> Reaction, MaxAngle, MinPower;
  Range<uint8_t> RealMiss, Headshot;
  Range<uint8_t> KnifeAttackAngle = {50, 50};
  Range<uint8_t> BattleMovement, BattleMovementApproach;
  Range<float> Spread = {1, 1};
  Range<float> KnifeQuickShotChance;
  Range<int16_t> LastTargetMemoryDurMSec = {5000, 5000};
  // The next three ranges are in percent.
  Range<uint8_t> CrouchChance = {5, 5};
  Range<uint8_t> KillstreakUseChance = {50, 50}, BoosterUseChance = {50, 50};
  Range<int16_t> DefaultAttackRange = {100, 100};
  void ReadRest(const engine::Dictionary& table);
  static void Describe(engine::ClassBuilder<AIDataContract>& is);
};

}  // namespace battle
