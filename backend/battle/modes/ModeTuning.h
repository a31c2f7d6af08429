#pragma once

#include "engine/json/Json.h"
#include "game/core/types/GameModeType.h"
#include "game/net/battle/config/GameModeConfigs.h"
#include "game/net/battle/config/RewardData.h"

namespace backend {

// The numbers of the game modes: assets/Config/Modes.json, which only servers read. A mode has those of the row "any",
// of the rows that it names under "like", and its own; the last counts.
namespace ModeTuning {

// Each part of a mode, and each of the clients' records, takes the numbers that bear the names of its fields.
void Read(GameModeType mode, const engine::ClassInfo& type, void* record);
template <class Record>
Record Read(GameModeType mode) {
  Record record;
  Read(mode, engine::ClassOf<Record>(), &record);
  return record;
}

// What each reward is worth there.
const RewardTable& RewardsOf(GameModeType mode);
// What its shop sells, to both teams.
GameModeConfigs::InGameShopConfig GoodsOf(GameModeType mode);
// As the clients are told the numbers.
GameModeConfigs Configs();

}  // namespace ModeTuning

// What holds in all modes. Times are milliseconds.
struct FlowTuning {
  int choosing = 0;  // of equipment, before the round; 0: there is no such state
  int shield = -1;   // after a spawn, but not in a warm-up; below 0: as the room tells its clients
  bool exchangesBases = false;

  // What of his kit a fighter has. Sidearms are the same for all.
  ENGINE_NESTED_ENUM(KitWeapons, uint8_t, Own, Sidearms, Blade);
  KitWeapons weapons = KitWeapons::Own;
  bool AllowedToUseFirstSlotGrenades = true, AllowedToUseSecondSlotGrenades = true;
  bool boosters = true, killstreaks = true;
  static void Describe(engine::ClassBuilder<FlowTuning>& is);
};

}  // namespace backend
