#pragma once

#include "game/input/battle/BaseBattleInputController.h"

// The controls of the tutorial's battle. An action works only during the step that teaches it. Popups do not disable
// these controls, and changes of the player's options take effect only after the tutorial.
class BattleInputControllerTutorial : public BaseBattleInputController {
 public:
  static inline engine::Ref<IBattleInputUIController> CurrentInputCtrlForUI;

  // Creates the controller, which enables the player's action map after two frames.
  static BattleInputControllerTutorial& CreateController(IControlledFighter& localPlayer, IControlledBattle& battle);
  void Clean() override;

  void OnExplosionGrenadeStarted() override;
  void OnExplosionGrenadeCanceled() override;
  void OnKillstreak_1_Performed() override;
  void OnNextWeaponPerformed() override;
  void OnNextMainWeaponPerformed() override;
  void OnWeapon_2_Performed() override;
  void OnFirePressed() override;
  void OnFireReleased() override { _localPlayer->OnFirstShotButtonInputEnd(); }
  void OnHipFirePressed() override;
  void OnHipFireReleased() override { _localPlayer->OnSecondShotButtonInputEnd(); }

  static void Describe(engine::ClassBuilder<BattleInputControllerTutorial>& is);

 private:
  friend class BaseBattleInputController;
  void Init(IControlledFighter& localPlayer, IControlledBattle& battle);
  void CreateInputActionWrappers() override;
  void SetCurrentPlayerActionMap(BaseInputActionWrapper& wrapper) override;
  void ReadValues() override;
  bool IsAt(TutorialStepKind step) const { return _battle->CurrentTutorialStep() == step; }
  bool MayFire() const;

  void OnKillstreakLaunchingHasBeenInterrupted(KillStreakType type);
  void OnKillstreakHasBeenActivated(KillStreakType type);
  void OnKillstreakHasBeenFinished(KillStreakType type);

  engine::Ref<BaseInputActionWrapper> _rocketLauncherWrapper;
};
