/*
 * Maps each mode type to two maker functions, which the Row objects register, and creates a mode
 * with the one that fits the AI mode.
 */
#include "game/battle/modes/GameModeFactory.h"

#include "engine/base/Log.h"
#include "game/battle/modes/BaseGameMode.h"

namespace {

struct ModeMakers {
  std::unique_ptr<BaseGameMode> (*plain)(IBattle&), (*withBots)(IBattle&);
};

// The table is built on first use, because Row objects in other .cpp files may register before
// this file's own statics are initialized.
std::map<GameModeType, ModeMakers>& ModeRows() {
  static std::map<GameModeType, ModeMakers> rows;
  return rows;
}

}  // namespace

void GameModeFactory::Add(GameModeType type, Maker plain, Maker withBots) {
  ModeRows()[type] = {plain, withBots};
}

bool GameModeFactory::Has(GameModeType mode) {
  return ModeRows().contains(mode);
}

std::unique_ptr<BaseGameMode> GameModeFactory::Create(GameModeType mode, BattleAIMode aiMode, IBattle& battle) {
  const auto row = ModeRows().find(mode);
  if (row == ModeRows().end()) {
    engine::Log::Error("[GameModeFactory.Create] Can't create game mode '{0}'!", mode);
    return nullptr;
  }
  return aiMode == BattleAIMode::None ? row->second.plain(battle) : row->second.withBots(battle);
}
