/*
 * Takes the settings of a battle from a server's response and writes them back under the same
 * keys. Update hands each part to its own reader, and a part replaces the old one only after it
 * has been read whole, so a missing or damaged part doesn't stop the rest. The killstreak limits
 * are looked up by a hash of the killstreak's name, so SystemNameHash has to agree with the hashes
 * that the server sends.
 */
#include "game/net/battle/config/BattleServerConfig.h"

#include "engine/base/Log.h"
#include "engine/text/Unicode.h"
#include "game/net/battle/BattleProtocol.h"

using namespace engine;
using battle::ParameterKey;

// The result 0 covers limits not yet received, an unlisted mode and an unlisted killstreak alike.
// A caller that must tell the first case from the others has to ask IsInited.
uint8_t KillstreaksLimitForTeamConfig::Get(GameModeType gameMode, int systemNameHash) const {
  if (!Limits) return 0;
  const auto mode = Limits->find(gameMode);
  if (mode == Limits->end()) return 0;
  const auto limit = mode->second.find(systemNameHash);
  return limit != mode->second.end() ? limit->second : 0;
}

int SystemNameHash(std::string_view systemName) {
  uint32_t sums[] = {5381, 5381};  // one hash of the UTF-16 units at even positions, and one of those at odd positions
  size_t count = 0;
  const auto add = [&](uint32_t unit) {
    uint32_t& sum = sums[count++ % 2];
    // Unsigned arithmetic lets the sums wrap around; with signed ones an overflow would be
    // undefined. If the name starts with 'A' (65), the first sum becomes 177573 ^ 65 = 177636.
    sum = (sum * 33) ^ unit;
  };
  for (const char32_t point : ToCharacters(systemName)) {
    // A character beyond U+FFFF counts as two units, its surrogate pair, and so feeds both sums.
    // U+1F600 gives 0xD7C0 + 0x7D = 0xD83D and 0xDC00 + 0x200 = 0xDE00.
    if (point > 0xFFFF) add(0xD7C0 + (point >> 10));
    add(point > 0xFFFF ? 0xDC00 + (point & 0x3FF) : point);
  }
  return static_cast<int>(sums[0] + sums[1] * 1566083941u);
}

void BattleServerConfig::Update(const Dictionary& parameters, const std::string& serverID,
                                ::BattleUnitThrowTrajectoryDataConfig::TypeOfGrenade typeOfGrenade) {
  const auto take = [&](ParameterKey key, const char* lack, const auto& read) {
    const Value* const value = parameters.Find(key);
    if (!value) return Log::Error("[BattleServerConfigsController.AddConfig] {0} for server '{1}'!", lack, serverID);
    try {
      read(*value);
    } catch (const WireError& error) {
      Log::Error("[BattleServerConfigsController.AddConfig] Damaged {0} of server '{1}': {2}", key, serverID,
                 error.what());
    }
  };
  take(ParameterKey::GameModeConfigs, "There is no any GameModeConfigs", [&](const Value& value) {
    ::GameModeConfigs modes;
    for (const auto& [mode, data] : value.As<Dictionary>()) {
      modes.Initialize(mode.As<GameModeType>(), data.As<Dictionary>());
    }
    // Assigned only after the whole table has been read: one damaged mode keeps the entire
    // previous set, and modes that the new table lacks disappear.
    GameModeConfigs = std::move(modes);
  });
  take(ParameterKey::Rewards, "There is no Rewards",
       [&](const Value& value) { Rewards = ReadRewardTables(value.As<Dictionary>()); });
  take(ParameterKey::BattleUnitThrowTrajectoryDataConfig, "There is no BattleUnitThrowTrajectoryDataConfig",
       [&](const Value& value) {
         BattleUnitThrowTrajectoryDataConfig =
             ::BattleUnitThrowTrajectoryDataConfig::Read(value.As<Dictionary>(), typeOfGrenade);
       });
  take(ParameterKey::KillstreaksLimitConfigForTeamConfig, "There is no KillstreaksLimitConfigForTeamConfig",
       [&](const Value& value) {
         KillstreaksLimitForTeamConfig.Limits = value.As<std::map<GameModeType, std::map<int, uint8_t>>>();
       });
  take(ParameterKey::WeaponSpreadRandomArrayLength, "ERROR! There is no WeaponSpreadRandomArrayLength",
       [&](const Value& value) { WpnSpreadRandomArrayLength = std::max<int16_t>(value.As<int16_t>(), 0); });
  take(ParameterKey::ShotIndexToCheckWpnSpread, "ERROR! There is no ShotIndexToCheckWpnSpread",
       [&](const Value& value) { ShotIndexToCheckWpnSpread = value.As<uint8_t>(); });
  take(ParameterKey::AISpawnWpnWeights, "There is no AISpawnWpnWeights", [&](const Value& value) {
    AISpawnWpnWeights = value.As<std::vector<uint8_t>>();
    Log::Info("[BattleServerConfigsController.AddConfig] AISpawnWpnWeights={0}", value);
  });
  take(ParameterKey::SimulationConfig, "There is no SimulationConfig",
       [&](const Value& value) { SimulationConfig = ::SimulationConfig::Read(value.As<Dictionary>()); });
}

Dictionary BattleServerConfig::Serialize() const {
  Dictionary parameters{
      {ParameterKey::GameModeConfigs, GameModeConfigs.Serialize()},
      {ParameterKey::Rewards, WriteRewardTables(Rewards)},
      {ParameterKey::BattleUnitThrowTrajectoryDataConfig, BattleUnitThrowTrajectoryDataConfig.Serialize()},
      {ParameterKey::KillstreaksLimitConfigForTeamConfig, KillstreaksLimitForTeamConfig.Limits},
      {ParameterKey::WeaponSpreadRandomArrayLength, WpnSpreadRandomArrayLength},
      {ParameterKey::ShotIndexToCheckWpnSpread, ShotIndexToCheckWpnSpread},
      {ParameterKey::AISpawnWpnWeights, Value(AISpawnWpnWeights)}};
  // Left out until a server has sent it. A default record has a tick of 0, which
  // SimulationConfig::Read rejects.
  if (SimulationConfig) parameters.Set(ParameterKey::SimulationConfig, SimulationConfig->Serialize());
  return parameters;
}
