#pragma once

#include "game/battle/session/BattleManager.h"

// The training's battle. Its enemies stand on the map from the beginning: two targets and a tank, which the steps spawn
// and kill.
class TutorialBattleManager : public BattleManager {
 public:
  using BattleManager::BattleManager;

  void SetTutorialEnemiesModelsReferences(ThirdLookBattlePlayer& first, ThirdLookBattlePlayer& second,
                                          ThirdLookBattlePlayer& tank);
  void SpawnPupil();
  void SpawnFirstEnemy();
  void SpawnSecondEnemy();
  void SpawnThirdEnemy();

  bool IsTutorialActive() const override { return true; }
  TutorialStepKind CurrentTutorialStep() const override;

 protected:
  void PreparePlayerModelsPools(int count) override;  // his own body alone
  IBattleInputController& CreateInputController() override;
  ThirdLookBattlePlayer* GetThirdLookPlayer(ActorId actorID) override;
  void MoveAllPlayerObjectsToPool() override;  // the enemies stay where they are

 private:
  engine::Ref<ThirdLookBattlePlayer> _firstEnemy, _secondEnemy, _thirdEnemyTank;
};
