/*
 * Guides the player from one menu window to the next, in steps that each wait for one thing to
 * happen. ConditionalUpdate returns true for as long as a step has to go on waiting. The steps
 * derived from WindowStep share one such test and differ in the WindowType that they pass to its
 * constructor. The others each keep a flag that starts as false, and their wait ends when it
 * becomes true.
 */
#pragma once

#include "game/core/types/WindowType.h"
#include "game/tutorial/menu/BaseMenuTutorialStepV2.h"

// A forward declaration is enough here, because ThirdStep only takes a reference. It keeps the
// header of the window out of every file that includes this one.
class EquipmentWindowV2;

// A step that is done when a certain window is open.
class WindowStep : public BaseMenuTutorialStepV2 {
 public:
  WindowStep(MenuTutorialUIV2& tutorUI, const TutorRefCollectorV2& refCollector, WindowType winType)
      : BaseMenuTutorialStepV2(tutorUI, refCollector), _winType(winType) {}

 protected:
  // None of the window steps below overrides this, so a change to the test changes the end of all
  // of them.
  bool ConditionalUpdate() override;
  void OnBeforeForceSkipWillBeActivated() override;

  const WindowType _winType;
};

// The player opens the window with a button of the current window.
class OpenSomeWindowStepV2 : public WindowStep {
 public:
  // The two values belong together: winType is the window that ends the step, and tutorGOType
  // marks the button that leads there. For example, WindowType::Weapons goes with
  // OpenMainWeaponsWindowButton.
  OpenSomeWindowStepV2(MenuTutorialUIV2& tutorUI, const TutorRefCollectorV2& refCollector, WindowType winType,
                       TutorGOType tutorGOType)
      : WindowStep(tutorUI, refCollector, winType), _tutorGOType(tutorGOType) {}

 protected:
  // Pure, so each concrete step has to decide for itself how the arrow is placed at its button.
  virtual void PrepareArrowToShow(MenuTutorialButtonToCloneV2& btnData) = 0;
  void OnStartHandler() override;
  void OnCompleteHandler() override;

 private:
  const TutorGOType _tutorGOType;
};

class OpenEquipmentWindowStepV2 : public OpenSomeWindowStepV2 {
 public:
  OpenEquipmentWindowStepV2(MenuTutorialUIV2& tutorUI, const TutorRefCollectorV2& refCollector)
      : OpenSomeWindowStepV2(tutorUI, refCollector, WindowType::Equipment, TutorGOType::OpenEquipmentWindowButton) {}

 protected:
  std::string StepLocKey() const override { return "OpenEquipmentWindow"; }
  void PrepareArrowToShow(MenuTutorialButtonToCloneV2& btnData) override;
};

class OpenMainWeaponsWindowStepV2 : public OpenSomeWindowStepV2 {
 public:
  OpenMainWeaponsWindowStepV2(MenuTutorialUIV2& tutorUI, const TutorRefCollectorV2& refCollector)
      : OpenSomeWindowStepV2(tutorUI, refCollector, WindowType::Weapons, TutorGOType::OpenMainWeaponsWindowButton) {}
  std::string DescTerm() const override { return {}; }

 protected:
  std::string StepLocKey() const override { return "OpenMainWeaponsWindow"; }
  void PrepareArrowToShow(MenuTutorialButtonToCloneV2& btnData) override;
};

// The player opens the equipment window with a button that the tutorial shows over the darkened menu.
class GoToEquipmentWindowStep : public WindowStep {
 public:
  GoToEquipmentWindowStep(MenuTutorialUIV2& tutorUI, const TutorRefCollectorV2& refCollector)
      : WindowStep(tutorUI, refCollector, WindowType::Equipment) {}
  float DelayBeforeStepStarting() const override { return 1; }

 protected:
  void OnStartHandler() override;
  void OnCompleteHandler() override;
};

// Shows the other items of the kit, and leads to the window with the killstreaks.
class FunctionalityStep : public WindowStep {
 public:
  // KillStreaks is where the step ends, not where it starts: the items of the kit are shown in the
  // equipment window, which ThirdStep receives.
  FunctionalityStep(MenuTutorialUIV2& tutorUI, const TutorRefCollectorV2& refCollector)
      : WindowStep(tutorUI, refCollector, WindowType::KillStreaks) {}
  float DelayBeforeStepStarting() const override { return 1; }

 protected:
  void OnStartHandler() override;
  void OnCompleteHandler() override;

 private:
  void ThirdStep(EquipmentWindowV2& window);
  void FinalStep();
};

// Adds the second killstreak to the kit. The last button starts the first battle with other players.
class EquipKillStreakStep : public BaseMenuTutorialStepV2 {
 public:
  using BaseMenuTutorialStepV2::BaseMenuTutorialStepV2;
  float DelayBeforeStepStarting() const override { return 1; }

 protected:
  void OnStartHandler() override;
  // Opening a window does not end this step, as it has no WindowType to wait for. Only the flag
  // does.
  bool ConditionalUpdate() override { return !_isStepProcessed; }

 private:
  void ShowBattlePanel();
  void GoToBattle();

  bool _isStepProcessed = false;
};

// --- Not used in either tutorial

class ShowMessagePopupStepV2 : public BaseMenuTutorialStepV2 {
 public:
  // The terms are taken by value and moved into the members, so the step does not depend on the
  // caller's strings when it starts later.
  ShowMessagePopupStepV2(MenuTutorialUIV2& tutorUI, const TutorRefCollectorV2& refCollector, std::string titleLocTerm,
                         std::string descLocTerm, std::string okBtnLocTerm)
      : BaseMenuTutorialStepV2(tutorUI, refCollector),
        _titleLocTerm(std::move(titleLocTerm)),
        _descLocTerm(std::move(descLocTerm)),
        _okBtnLocTerm(std::move(okBtnLocTerm)) {}

 protected:
  void OnStartHandler() override;
  bool ConditionalUpdate() override { return !_closeBtnHasBeenClicked; }

 private:
  const std::string _titleLocTerm, _descLocTerm, _okBtnLocTerm;
  bool _closeBtnHasBeenClicked = false;
};

// Presses the lobby's own battle button.
class PressInBattleBtnStepV2 : public BaseMenuTutorialStepV2 {
 public:
  using BaseMenuTutorialStepV2::BaseMenuTutorialStepV2;

 protected:
  std::string StepLocKey() const override { return "PressInBattleBtn"; }
  void OnStartHandler() override;
  bool ConditionalUpdate() override { return !_fastBattleBtnHasBeenClicked; }
  void OnCompleteHandler() override;

 private:
  bool _fastBattleBtnHasBeenClicked = false;
};
