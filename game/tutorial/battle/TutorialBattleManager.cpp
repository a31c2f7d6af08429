/*
 * Fits the general battle to one whose enemies already stand in the map. Lookups by actor id lead
 * to the references handed over beforehand, and spawning sends fixed places through the same
 * SpawnPlayer call for the player and the enemies. The references must be set before an enemy is
 * initialised or spawned, since a lookup gives null until then. The current step is asked of
 * MainTutorialController each time and not stored here.
 */
#include "game/tutorial/battle/TutorialBattleManager.h"

#include "engine/base/Log.h"
#include "game/battle/contracts/IFirstLookBattlePlayer.h"
#include "game/battle/players/FighterManager.h"
#include "game/battle/players/remote/ThirdLookBattlePlayer.h"
#include "game/input/battle/BattleInputControllerTutorial.h"
#include "game/net/battle/state/PlayerRecords.h"
#include "game/tutorial/TutorialConfiguration.h"
#include "game/tutorial/battle/MainTutorialController.h"
#include "game/tutorial/battle/TutorialSteps.h"

using namespace engine;
using Config = TutorialConfiguration;

namespace {

// The six numbers are the position followed by the rotation, each as x, y, z.
battle::SpawnDC SpawnAt(BattleTeam team, float health, float armour, const Vec3& position, const Vec3& rotation) {
  return battle::SpawnDC::CreateOffline(team, health, armour,
                                        {position.x, position.y, position.z, rotation.x, rotation.y, rotation.z});
}

}  // namespace

TutorialStepKind TutorialBattleManager::CurrentTutorialStep() const {
  const BaseGameTutorialStep* const step = MainTutorialController::Instance().CurrentTutorialStep();
  // Without a running step the answer is Other, so callers need no null check.
  return step ? step->Kind() : TutorialStepKind::Other;
}

IBattleInputController& TutorialBattleManager::CreateInputController() {
  // The controller is built around the local player's fighter, so that player must exist by now.
  return BattleInputControllerTutorial::CreateController(LocalPlayer()->Controlled(), *this);
}

// --- Fighters

void TutorialBattleManager::PreparePlayerModelsPools(int) {
  // The requested count is ignored: one of each model is enough for a single player.
  FighterManager::PreloadToPool(FighterManager::kFirstLookFighter, 1);
  FighterManager::PreloadToPool(FighterManager::kPlayerCalculator, 1);
  FighterManager::PreloadToPool(FighterManager::kThirdLookFighter, 1);  // the body that is shown if the player dies
}

void TutorialBattleManager::SetTutorialEnemiesModelsReferences(ThirdLookBattlePlayer& first,
                                                               ThirdLookBattlePlayer& second,
                                                               ThirdLookBattlePlayer& tank) {
  _firstEnemy = &first;
  _secondEnemy = &second;
  _thirdEnemyTank = &tank;
}

// Actor id 3, for example, gives the second target. The player's own id, 1, is not an enemy, so it
// is logged as an error and gives null.
ThirdLookBattlePlayer* TutorialBattleManager::GetThirdLookPlayer(ActorId actorID) {
  switch (actorID) {
    case Config::FIRST_TUTOR_ENEMY_ACTOR_ID:
      return _firstEnemy.Get();
    case Config::SECOND_TUTOR_ENEMY_ACTOR_ID:
      return _secondEnemy.Get();
    case Config::THIRD_TUTOR_ENEMY_ACTOR_ID:
      return _thirdEnemyTank.Get();
    default:
      Log::Error("[TutorialBattleManager.GetThirdLookPlayer] Can't find tutorial enemy with actorID={0}", actorID);
      return nullptr;
  }
}

void TutorialBattleManager::MoveAllPlayerObjectsToPool() {
  // The battle can be cleaned up before it has a local player.
  if (LocalPlayer()) LocalPlayer()->AddToPool();
}

// --- Spawning

void TutorialBattleManager::SpawnPupil() {
  const IFirstLookBattlePlayer& localPlayer = *LocalPlayer();
  // Team, health and armour are read from the fighter itself, so the game state must have been set
  // before this is called.
  const battle::SpawnDC spawn = SpawnAt(localPlayer.Team(), localPlayer.Health(), localPlayer.Armor(),
                                        Config::LOCAL_PLAYER_SPAWN_POS, Config::LOCAL_PLAYER_SPAWN_ROT);
  SpawnPlayer(localPlayer.ActorID(), &spawn);
}

void TutorialBattleManager::SpawnFirstEnemy() {
  const battle::SpawnDC spawn =
      SpawnAt(Config::ENEMY_TEAM, 100, 50, Config::FIRST_ENEMY_SPAWN_POS, Config::FIRST_ENEMY_SPAWN_ROT);
  // The id must be the one under which RequestCurrentGameState initialised this enemy.
  SpawnPlayer(Config::FIRST_TUTOR_ENEMY_ACTOR_ID, &spawn);
}

void TutorialBattleManager::SpawnSecondEnemy() {
  const battle::SpawnDC spawn =
      SpawnAt(Config::ENEMY_TEAM, 50, 50, Config::SECOND_ENEMY_SPAWN_POS, Config::SECOND_ENEMY_SPAWN_ROT);
  SpawnPlayer(Config::SECOND_TUTOR_ENEMY_ACTOR_ID, &spawn);
}

void TutorialBattleManager::SpawnThirdEnemy() {
  const battle::SpawnDC spawn =
      SpawnAt(Config::ENEMY_TEAM, 200, 200, Config::THIRD_ENEMY_SPAWN_POS, Config::THIRD_ENEMY_SPAWN_ROT);
  SpawnPlayer(Config::THIRD_TUTOR_ENEMY_ACTOR_ID, &spawn);
}
