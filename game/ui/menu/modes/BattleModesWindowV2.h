#pragma once

#include "game/core/types/GameModeType.h"
#include "game/ui/menu/frame/WindowBaseV2.h"

// This folder contains the window for the selection of a game mode.

class GameModesGridV2;
class ModeSummaryView;

namespace engine {
class Button;
}

// Lets the player select the mode for the battle button, and start a battle.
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
