#include "backend/battle/ServerConfig.h"

#include "backend/battle/fight/Fight.h"
#include "backend/battle/modes/ModeTuning.h"
#include "backend/rules/Catalogue.h"
#include "game/core/types/GameModes.h"
#include "game/net/battle/config/BattleServerConfig.h"

using namespace engine;

namespace backend {

namespace {

// Clients send a move in the first frame after SendPosIntervalMSec. This interval is a little shorter than a tick.
// Otherwise a client with 60 frames a second would often miss the third frame by a moment, and send in the fourth.
constexpr int kFramesJitterMSec = 5;
constexpr SimulationConfig kSimulation{.TickIntervalMSec = BattleTime::kTickMSec,
                                       .PosQuantScale = Fight::kPlaceScale,
                                       // Other players are shown three ticks late, so that two snapshots may be lost.
                                       .InterpolatorRenderTimeOffsetMSec = -150,
                                       .InterpolatorSmoothPower = 20,
                                       .SendPosIntervalMSec = BattleTime::kTickMSec - kFramesJitterMSec,
                                       .DispatchIncomingCommandsIntervalMSec = 16,
                                       .SendOutgoingCommandsIntervalMSec = 16,
                                       .PacketLossCalcIntervalMSec = 1000,
                                       .DelayedPacketCalcIntervalMSec = 1000,
                                       .DelayedPacketDelayLimit = 200,
                                       .DelayedPacketMaxRTT = 500,
                                       .DelayedPacketMinPacketsCountPerInterval = 5};

std::map<int, uint8_t> TeamLimits() {
  const auto& kinds = Tuning::Get().killstreaks;
  std::map<int, uint8_t> limits;
  for (const Json& item : ItemRecords(CRCType::KILLSTREAK)) {
    const auto kind = kinds.find(item["sn"].Text());
    if (kind == kinds.end() || kind->second.teamLimit == 0) continue;
    limits[SystemNameHash(item["sn"].Text())] = kind->second.teamLimit;
  }
  return limits;
}

BattleUnitThrowTrajectoryDataConfig ReadThrowFlights() {
  BattleUnitThrowTrajectoryDataConfig flights;
  const ThrowTrajectoryConfig& usual = Tuning::Get().flight;
  flights.Thrown.Default = flights.Launched.Default = usual;
  flights.Launched.Default->StopOnHitWithCombatUnit = true;
  flights.BattleUnits[BattleUnitType::ClusterExplosiveGrenadeChild] = Tuning::Get().bomblets;
  for (const Json& item : ItemRecords(CRCType::GRENADES)) {
    const auto type = static_cast<GrenadeType>(item["gt"].Int());
    const GrenadeTuning& kind = Tuning::OfGrenade(type);
    if (!kind.stopsOnGround) continue;
    for (auto* const grenades : {&flights.Thrown, &flights.Launched}) {
      ThrowTrajectoryConfig& flight = grenades->ByType[type] = *grenades->Default;
      flight.StopOnHitWithHorizontalSurface = true;
      // Mines and remote charges land flat.
      if (kind.lifeMSec > 0) flight.RotationType = ThrowRotationType::OneTurnToSpecificRot;
    }
  }
  return flights;
}

BattleServerConfig WholeConfig() {
  BattleServerConfig config{.GameModeConfigs = ModeTuning::Configs(),
                            .BattleUnitThrowTrajectoryDataConfig = ThrowFlights(),
                            .WpnSpreadRandomArrayLength = 1000,
                            // 1: clients send the origin of every shot, which Referee checks
                            .ShotIndexToCheckWpnSpread = 1,
                            .AISpawnWpnWeights = Tuning::Get().bots.slotWeights,
                            .SimulationConfig = kSimulation};
  auto& limits = config.KillstreaksLimitForTeamConfig.Limits.emplace();
  for (int bit = 0; bit < std::numeric_limits<int>::digits; ++bit) {
    const GameModeFacts& facts = GameModeFacts::Of(GameModeType{1 << bit});
    if (!facts.IsPlayed()) continue;
    config.Rewards[facts.mode][0] = ModeTuning::RewardsOf(facts.mode);
    if (facts.sides == GameModeFacts::Sides::Teams) limits[facts.mode] = TeamLimits();
  }
  return config;
}

}  // namespace

const BattleUnitThrowTrajectoryDataConfig& ThrowFlights() {
  static const BattleUnitThrowTrajectoryDataConfig flights = ReadThrowFlights();
  return flights;
}

const Dictionary& ServerConfigParameters() {
  static const Dictionary parameters = WholeConfig().Serialize();
  return parameters;
}

Dictionary ServerConfigParameters(GameModeType mode, int league) {
  Dictionary parameters = ServerConfigParameters();
  parameters.Set(battle::ParameterKey::Rewards,
                 WriteRewardTables({{mode, {{league, ModeTuning::RewardsOf(mode, league)}}}}));
  return parameters;
}

}  // namespace backend
