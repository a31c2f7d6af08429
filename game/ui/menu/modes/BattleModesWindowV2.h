#pragma once

#include "game/core/types/GameModeType.h"
#include "game/ui/menu/frame/WindowBaseV2.h"

// This folder is the window in which the player picks a mode.

class GameModesGridV2;
class ModeSummaryView;

namespace engine {
class Button;
}

// Where the player chooses the mode of his battles, and may start one.
class BattleModesWindowV2 : public WindowBaseV2 {
 public:
  void OnStartBattleBtnClicked();

  void Preload() override;
  void OnCreate() override;
  static void Describe(engine::ClassBuilder<BattleModesWindowV2>& is);

 private:
  void OnModeSelected(GameModeType mode);

  engine::Ref<GameModesGridV2> _gameModesGrid;
  engine::Ref<ModeSummaryView> _summary;
  engine::Ref<engine::SceneObject> _randomModeLines;
  engine::Ref<engine::Button> _startBtn;
};
