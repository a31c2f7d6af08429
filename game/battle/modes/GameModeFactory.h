#pragma once

#include <memory>

#include "game/core/types/GameModeType.h"

class BaseGameMode;
class IBattle;

// Makes the game mode of a battle. Each mode adds its row, in its own .cpp:
//
//   static const GameModeFactory::Row<BombGameMode, BombGameModeAI> bombRow(GameModeType::BOMB);
class GameModeFactory {
 public:
  static bool Has(GameModeType mode);
  // Null, with a line in the log, for a mode that has no row.
  static std::unique_ptr<BaseGameMode> Create(GameModeType mode, BattleAIMode aiMode, IBattle& battle);

  template <class Mode, class WithBots = Mode>
  struct Row {
    explicit Row(GameModeType type) { Add(type, &Make<Mode>, &Make<WithBots>); }
  };

 private:
  using Maker = std::unique_ptr<BaseGameMode> (*)(IBattle&);
  template <class Mode>
  static std::unique_ptr<BaseGameMode> Make(IBattle& battle) {
    return std::make_unique<Mode>(battle);
  }
  static void Add(GameModeType type, Maker plain, Maker withBots);
};
