#pragma once

#include "game/tutorial/BaseTutorialStep.h"
#include "game/tutorial/menu/MenuTutorialUIV2.h"
#include "game/tutorial/menu/TutorRefCollectorV2.h"

// Base class of the steps in the menu tutorial. MenuTutorialUIV2, an overlay above the menu, shows the step's texts and
// the buttons to press.
class BaseMenuTutorialStepV2 : public BaseTutorialStepV2 {
 public:
  BaseMenuTutorialStepV2(MenuTutorialUIV2& tutorUI, const TutorRefCollectorV2& refCollector)
      : _tutorUI(&tutorUI), _refCollector(&refCollector) {}

  std::string TitleTerm() const override { return Term("_menu_title"); }
  std::string DescTerm() const override { return Term("_menu_desc"); }
  virtual float DelayBeforeStepStarting() const { return 0; }  // seconds

 protected:
  std::string StepLocKey() const override { return {}; }
  void OnCompleteHandler() override {}

  // Returns null and skips the step if the menu does not have the button.
  MenuTutorialButtonToCloneV2* FindButton(TutorGOType type);

  const engine::Ref<MenuTutorialUIV2> _tutorUI;
  const engine::Ref<const TutorRefCollectorV2> _refCollector;
};
