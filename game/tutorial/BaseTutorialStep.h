#pragma once

#include <functional>
#include <string>

#include "engine/base/Object.h"

// One thing that the player is to do. A routine waits for it: co_await *step. It starts when that begins.
class BaseTutorialStep : public engine::Object {
 public:
  static constexpr const char* LOCALIZATION_TABLE_NAME = "TutorialLoc";

  explicit BaseTutorialStep(std::function<void()> onComplete = {})
      : _onCompleteTutorialHandler(std::move(onComplete)) {}

  // Asked once a frame. The first question starts the step, and the one that it answers with yes completes it.
  bool IsDone();
  bool IsStarted() const { return _isStarted; }

  // For a step that cannot do its work: it reports why and completes with the next question.
  void ForceSkip(const std::string& errorToReport);
  // The step may run again.
  void ResetStep() { _isStarted = _isCompleted = _skipStepFlag = false; }

  // Terms of what the player reads.
  virtual std::string TitleTerm() const { return Term("_title"); }
  virtual std::string DescTerm() const { return Term("_desc"); }

 protected:
  // "TutorialLoc/<key><ending>"
  std::string Term(const char* ending) const;

  virtual std::string StepLocKey() const = 0;
  virtual bool ConditionalUpdate() = 0;  // whether to go on waiting
  // An error in it skips the step.
  virtual void OnStartHandler() = 0;
  virtual void OnCompleteHandler() = 0;  // also for a skipped step
  // Brings about what the following steps build on.
  virtual void OnBeforeForceSkipWillBeActivated() {}

 private:
  std::function<void()> _onCompleteTutorialHandler;
  bool _isStarted = false, _isCompleted = false, _skipStepFlag = false;
};

// The menu's steps know it by this name.
using BaseTutorialStepV2 = BaseTutorialStep;
