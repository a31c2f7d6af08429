#pragma once

#include <memory>
#include <optional>

#include "engine/scene/Routine.h"
#include "game/core/singletons/SceneSingleton.h"
#include "game/tutorial/TutorialFlow.h"

// This folder is the player's first battle: nine steps on a map of its own, without a server.

class BaseGameTutorialStep;
class BattleTutorialController;
class TutorialBattleManager;
class TutorialBattleNetworkManager;
class TutorialPreloadingController;
// Takes the player into the training's battle, and from its end, or from whatever keeps it from beginning, into the
// menu. It gives the battle its frames.
class MainTutorialController : public SceneSingleton<MainTutorialController>, public TutorialFlow {
 public:
  MainTutorialController();
  ~MainTutorialController() override;

  // With whether the menu's half follows. While a training runs, a second one is refused.
  void StartTutorial(bool startMenuTutorAfterGameTutor);
  // Into the menu at once, for a reason that is an error.
  void SkipTutorial(bool startMenuTutorAfterGameTutor, const std::string& reason);
  void OnRestartGame(const std::string& reason);

  BaseGameTutorialStep* CurrentTutorialStep() const;  // or null

  void OnQuit() override;
  void OnFrame() override;
  void OnPhysicsStep() override;
  void OnLateFrame() override;

 private:
  // What the training changes for the whole game.
  struct Settings {
    static Settings Current();
    void Restore() const;

    int tps, motorPrediction;
    float motorPredictionSmooth, runOnDelay, cameraWalkShake;
    bool isJumpingAllowed, isCrouchingAllowed, canUserChangeAutoShot, enableAutoshot, enableAutoaim, autoSwitchWeapon;
  };

  engine::Routine Start(bool startMenuTutorAfterGameTutor);
  engine::Routine LoadMap();
  // Throws for what is missing.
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
