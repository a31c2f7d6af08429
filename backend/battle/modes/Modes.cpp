// What each mode is made of.

#include "backend/battle/fight/Fight.h"
#include "backend/battle/modes/Bomb.h"
#include "backend/battle/modes/Coins.h"
#include "backend/battle/modes/DefuseKits.h"
#include "backend/battle/modes/Ladder.h"
#include "backend/battle/modes/PlacedWeapons.h"
#include "backend/battle/modes/Points.h"
#include "backend/battle/modes/Rush.h"
#include "backend/battle/modes/Shop.h"
#include "engine/base/Format.h"

namespace backend {

namespace {

using MakeMode = std::unique_ptr<BattleRules> (*)(Fight& fight, int durationMSec);

template <class Flow, class... Parts>
std::unique_ptr<BattleRules> MakeOf(Fight& fight, int durationMSec) {
  auto flow = std::make_unique<Flow>(fight, durationMSec);
  (flow->Add(std::make_unique<Parts>(*flow)), ...);
  return flow;
}

constexpr std::pair<GameModeType, MakeMode> kModes[] = {
    {GameModeType::DEATHMATCH, &MakeOf<OpenBattle>},
    {GameModeType::TEAM_DEATHMATCH, &MakeOf<OpenBattle>},
    {GameModeType::SHORT_TEAM_DEATHMATCH, &MakeOf<OpenBattle>},
    {GameModeType::DEATHMATCH_KNIVES, &MakeOf<OpenBattle>},
    {GameModeType::GUN_GAME, &MakeOf<OpenBattle, Ladder>},
    {GameModeType::CONTROL_POINTS, &MakeOf<OpenBattle, Points>},
    {GameModeType::DEADLINE_RUSH, &MakeOf<OpenBattle, Rush>},
    {GameModeType::MONEY_BAG, &MakeOf<OpenBattle, Coins>},
    {GameModeType::CS_TEAM_DEATHMATCH, &MakeOf<OpenBattle, Shop>},
    {GameModeType::CS_DEATHMATCH, &MakeOf<OpenBattle, Shop>},
    {GameModeType::PICK_WEAPON, &MakeOf<Rounds, PlacedWeapons>},
    {GameModeType::BOMB, &MakeOf<Rounds, Bomb>},
    {GameModeType::CS_BOMB, &MakeOf<Rounds, Bomb, DefuseKits, Shop>},
    {GameModeType::CS_BOMB_FAST, &MakeOf<Rounds, Bomb, Shop>}};

}  // namespace

std::unique_ptr<BattleRules> BattleRules::For(Fight& fight, int durationMSec) {
  const GameModeType type = fight.Properties().GameMode;
  const auto mode = std::ranges::find(kModes, type, &std::pair<GameModeType, MakeMode>::first);
  if (mode == std::end(kModes)) throw std::invalid_argument(engine::Format("No row of Modes.cpp is for {0}", type));
  return mode->second(fight, durationMSec);
}

}  // namespace backend
