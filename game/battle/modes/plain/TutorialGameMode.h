#pragma once

#include "game/battle/modes/BaseGameMode.h"

// The mode of the training: it has no states and keeps no scores. The targets belong to the other team.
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
