#pragma once

#include "game/battle/session/BattleManager.h"

// The battle of the tutorial. Its enemies are part of the map: two targets and a tank, which the steps spawn and kill.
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
  void PreparePlayerModelsPools(int count) override;  // only loads the models of the player's own fighter
  IBattleInputController& CreateInputController() override;
  ThirdLookBattlePlayer* GetThirdLookPlayer(ActorId actorID) override;
  void MoveAllPlayerObjectsToPool() override;  // does not move the enemies, because they are part of the map

 private:
  engine::Ref<ThirdLookBattlePlayer> _firstEnemy, _secondEnemy, _thirdEnemyTank;
};
