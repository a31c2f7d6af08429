// What each mode is made of.

#include "backend/battle/fight/Fight.h"
#include "backend/battle/modes/OpenBattle.h"

namespace backend {

namespace {

using MakeMode = std::unique_ptr<BattleRules> (*)(Fight& fight, int durationMSec);

template <class Flow, class... Parts>
std::unique_ptr<BattleRules> MakeOf(Fight& fight, int durationMSec) {
  auto flow = std::make_unique<Flow>(fight, durationMSec);
  (flow->Add(std::make_unique<Parts>(*flow)), ...);
  return flow;
}

constexpr std::pair<GameModeType, MakeMode> kModes[] = {{GameModeType::DEATHMATCH, &MakeOf<OpenBattle>},
                                                        {GameModeType::TEAM_DEATHMATCH, &MakeOf<OpenBattle>},
                                                        {GameModeType::SHORT_TEAM_DEATHMATCH, &MakeOf<OpenBattle>}};

}  // namespace

std::unique_ptr<BattleRules> BattleRules::For(Fight& fight, int durationMSec) {
  const auto row = std::ranges::find(kModes, fight.Properties().GameMode, &std::pair<GameModeType, MakeMode>::first);
  return (row != std::end(kModes) ? row->second : &MakeOf<OpenBattle>)(fight, durationMSec);
}

}  // namespace backend
