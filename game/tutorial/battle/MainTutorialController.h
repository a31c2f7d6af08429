#pragma once

#include <memory>
#include <optional>

#include "engine/scene/Routine.h"
#include "game/core/singletons/SceneSingleton.h"
#include "game/tutorial/TutorialFlow.h"

// This folder has the battle tutorial, the player's first battle: nine steps on a map of its own, without a server.

class BaseGameTutorialStep;
class BattleTutorialController;
class TutorialBattleManager;
class TutorialBattleNetworkManager;
class TutorialPreloadingController;
// Starts the battle tutorial, updates its battle every frame, and returns to the menu at the end, or if the battle
// cannot start.
class MainTutorialController : public SceneSingleton<MainTutorialController>, public TutorialFlow {
 public:
  MainTutorialController();
  ~MainTutorialController() override;

  // The menu tutorial follows if `startMenuTutorAfterGameTutor` is true. Does nothing while a tutorial is running.
  void StartTutorial(bool startMenuTutorAfterGameTutor);
  // Opens the menu immediately. `reason` is logged as an error.
  void SkipTutorial(bool startMenuTutorAfterGameTutor, const std::string& reason);
  void OnRestartGame(const std::string& reason);

  BaseGameTutorialStep* CurrentTutorialStep() const;  // null if there is none

  void OnQuit() override;
  void OnFrame() override;
  void OnPhysicsStep() override;
  void OnLateFrame() override;

 private:
  // The game's global settings that the tutorial changes.
  struct Settings {
    static Settings Current();
    void Restore() const;

    int tps, motorPrediction;
    float motorPredictionSmooth, runOnDelay, cameraWalkShake;
    bool isJumpingAllowed, isCrouchingAllowed, canUserChangeAutoShot, enableAutoshot, enableAutoaim, autoSwitchWeapon;
  };

  engine::Routine Start(bool startMenuTutorAfterGameTutor);
  engine::Routine LoadMap();
  // Creates the battle and its UI, and spawns the player. Throws if a required object is missing.
  void BeginBattle();
  void Finish(bool startMenuTutorAfterGameTutor);
  void CleanBattleTutorialData(const std::string& reason);
  void ShowMenu(bool startMenuTutorAfterGameTutor);

  engine::RoutineHandle _startRoutine;
  std::unique_ptr<TutorialPreloadingController> _preloader;
  std::unique_ptr<TutorialBattleNetworkManager> _networkManager;
  engine::Ref<TutorialBattleManager> _battleManager;
  engine::Ref<BattleTutorialController> _battleTutorialController;
  std::optional<Settings> _settingsBefore;
};
