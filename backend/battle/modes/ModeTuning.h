#pragma once

#include "engine/json/Json.h"
#include "game/core/types/GameModeType.h"
#include "game/net/battle/config/GameModeConfigs.h"
#include "game/net/battle/config/RewardData.h"

namespace backend {

// The numbers of the game modes: assets/Config/Modes.json, which only servers read. A mode has those of the row "any",
// of each row that it names under "like", and its own.
namespace ModeTuning {

// Each part and each of the clients' records takes those that bear the names of its fields.
void Read(GameModeType mode, const engine::ClassInfo& type, void* record);
template <class Record>
Record Read(GameModeType mode) {
  Record record;
  Read(mode, engine::ClassOf<Record>(), &record);
  return record;
}

// What a deed is worth there.
const RewardTable& RewardsOf(GameModeType mode);
// As the clients are told them.
GameModeConfigs Configs();

}  // namespace ModeTuning

// Milliseconds.
struct FlowTuning {
  int choosing = 0;                          // of equipment, before the round; 0: there is no such state
  int shield = 0;                            // after a spawn; 0: as the room tells its clients
  bool boosters = true, killstreaks = true;  // that may be used
  static void Describe(engine::ClassBuilder<FlowTuning>& is);
};

}  // namespace backend
