#pragma once

#include <functional>
#include <string>

#include "engine/base/Object.h"

// A task for the player. A coroutine can wait for it with `co_await *step`, which also starts it.
class BaseTutorialStep : public engine::Object {
 public:
  static constexpr const char* LOCALIZATION_TABLE_NAME = "TutorialLoc";

  explicit BaseTutorialStep(std::function<void()> onComplete = {})
      : _onCompleteTutorialHandler(std::move(onComplete)) {}

  // Called once per frame. The first call starts the step.
  bool IsDone();
  bool IsStarted() const { return _isStarted; }

  // Call this if the step cannot do its work. Logs `errorToReport`, and completes the step without waiting for the
  // player.
  void ForceSkip(const std::string& errorToReport);
  // Allows the step to run again.
  void ResetStep() { _isStarted = _isCompleted = _skipStepFlag = false; }

  // Localisation terms of the texts for the player.
  virtual std::string TitleTerm() const { return Term("_title"); }
  virtual std::string DescTerm() const { return Term("_desc"); }

 protected:
  // Returns "TutorialLoc/<key><ending>".
  std::string Term(const char* ending) const;

  virtual std::string StepLocKey() const = 0;
  virtual bool ConditionalUpdate() = 0;  // called once per frame; false when the player has completed the task
  // Called when the step starts. If it throws, the step is skipped.
  virtual void OnStartHandler() = 0;
  virtual void OnCompleteHandler() = 0;  // also called for a skipped step
  // Called before a step is skipped. Must create the state that the following steps require.
  virtual void OnBeforeForceSkipWillBeActivated() {}

 private:
  std::function<void()> _onCompleteTutorialHandler;
  bool _isStarted = false, _isCompleted = false, _skipStepFlag = false;
};

// Alias for the steps of the menu tutorial.
using BaseTutorialStepV2 = BaseTutorialStep;
