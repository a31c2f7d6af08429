// Lists the flow and the parts of each game mode, see ModeFlow.h.

#include "backend/battle/fight/Fight.h"
#include "backend/battle/modes/Bomb.h"
#include "backend/battle/modes/Coins.h"
#include "backend/battle/modes/ControlPoints.h"
#include "backend/battle/modes/DefuseKits.h"
#include "backend/battle/modes/PlacedWeapons.h"
#include "backend/battle/modes/Rush.h"
#include "backend/battle/modes/Shop.h"
#include "backend/battle/modes/WeaponLadder.h"
#include "engine/base/Format.h"

namespace backend {

namespace {

using MakeMode = std::unique_ptr<BattleRules> (*)(Fight& fight, int durationMSec);

// Creates the flow first, because each part takes a reference to it in its constructor. The fold
// then adds the parts from left to right, and adds nothing if the list is empty. A part that needs
// a RoundsFlow, such as PlacedWeapons, does not compile with another flow.
template <class Flow, class... Parts>
std::unique_ptr<BattleRules> MakeOf(Fight& fight, int durationMSec) {
  auto flow = std::make_unique<Flow>(fight, durationMSec);
  (flow->Add(std::make_unique<Parts>(*flow)), ...);
  return flow;
}

// The order of the parts in a row is the order in which they are added. It can matter, since
// RoundsFlow takes the first decision that a part returns.
constexpr std::pair<GameModeType, MakeMode> kModes[] = {
    {GameModeType::DEATHMATCH, &MakeOf<RespawnFlow>},
    {GameModeType::TEAM_DEATHMATCH, &MakeOf<RespawnFlow>},
    {GameModeType::SHORT_TEAM_DEATHMATCH, &MakeOf<RespawnFlow>},
    {GameModeType::DEATHMATCH_KNIVES, &MakeOf<RespawnFlow>},
    {GameModeType::GUN_GAME, &MakeOf<RespawnFlow, WeaponLadder>},
    {GameModeType::CONTROL_POINTS, &MakeOf<RespawnFlow, ControlPoints>},
    {GameModeType::DEADLINE_RUSH, &MakeOf<RespawnFlow, Rush>},
    {GameModeType::MONEY_BAG, &MakeOf<RespawnFlow, Coins>},
    {GameModeType::CS_TEAM_DEATHMATCH, &MakeOf<RespawnFlow, Shop>},
    {GameModeType::CS_DEATHMATCH, &MakeOf<RespawnFlow, Shop>},
    {GameModeType::PICK_WEAPON, &MakeOf<RoundsFlow, PlacedWeapons>},
    {GameModeType::BOMB, &MakeOf<RoundsFlow, Bomb>},
    {GameModeType::CS_BOMB, &MakeOf<RoundsFlow, Bomb, DefuseKits, Shop>},
    {GameModeType::CS_BOMB_FAST, &MakeOf<RoundsFlow, Bomb, Shop>}};

}  // namespace

// Picks the row by the game mode in the fight's properties. A mode without a row throws, so the
// caller never gets a null pointer.
std::unique_ptr<BattleRules> BattleRules::For(Fight& fight, int durationMSec) {
  const GameModeType type = fight.Properties().GameMode;
  const auto mode = std::ranges::find(kModes, type, &std::pair<GameModeType, MakeMode>::first);
  if (mode == std::end(kModes)) throw std::invalid_argument(engine::Format("No row of Modes.cpp is for {0}", type));
  return mode->second(fight, durationMSec);
}

}  // namespace backend
