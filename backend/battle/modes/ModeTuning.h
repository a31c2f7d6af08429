#pragma once

#include "engine/json/Json.h"
#include "game/core/types/GameModeType.h"
#include "game/net/battle/config/GameModeConfigs.h"
#include "game/net/battle/config/RewardData.h"

namespace backend {

// Reads the settings of the game modes from assets/Config/Modes.json. Only servers use this file. Each mode has a row
// there. It inherits the settings of the row "any" and of the rows that it lists under "like", and can override them.
namespace ModeTuning {

// Sets the fields of `record` to the mode's settings with the same names.
void Read(GameModeType mode, const engine::ClassInfo& type, void* record);
template <class Record>
Record Read(GameModeType mode) {
  Record record;
  Read(mode, engine::ClassOf<Record>(), &record);
  return record;
}

// The value of each reward in the mode, for players of this RewardLeague.
const RewardTable& RewardsOf(GameModeType mode, int league = 0);
// The goods of the mode's shop, the same for both teams.
GameModeConfigs::InGameShopConfig GoodsOf(GameModeType mode);
// The configuration that is sent to clients.
GameModeConfigs Configs();

}  // namespace ModeTuning

// Settings of all modes. Times are in milliseconds.
struct FlowTuning {
  int choosing = 0;  // time to choose equipment before the round; 0: none
  int shield = -1;   // invulnerability after a spawn, except in the warm-up; below 0: the room's setting
  bool exchangesBases = false;

  // Which weapons fighters have. Own: all weapons of their kits. Sidearms: everybody has the default weapons, but no
  // main weapon. Blade: only the blades of their kits.
  ENGINE_NESTED_ENUM(KitWeapons, uint8_t, Own, Sidearms, Blade);
  KitWeapons weapons = KitWeapons::Own;
  bool AllowedToUseFirstSlotGrenades = true, AllowedToUseSecondSlotGrenades = true;
  bool boosters = true, killstreaks = true;
  bool drops = true;  // whether fighters can drop weapons, also by dying
  static void Describe(engine::ClassBuilder<FlowTuning>& is);
};

}  // namespace backend
