#pragma once

#include "game/battle/modes/BaseGameMode.h"

// The training's: a battle without states, in which nobody counts. Its targets are the other team.
class TutorialGameMode : public BaseGameMode {
 public:
  explicit TutorialGameMode(IBattle& battle) : BaseGameMode(GameModeType::TUTORIAL, battle) {}

  void InitGameModeUIController(IGameModeUI&) override {}
  void UpdateScore(const battle::ScoreDataDataContract&, bool) override {}

 protected:
  void StartWarmup(int whenStateWillFinish) override;
  void StartEquipmentChoosing(int whenStateWillFinish, const battle::BaseGameModeStateEvent* ev) override;
  void StartRound(int whenStateWillFinish, const battle::BaseGameModeStateEvent* ev) override;
};
