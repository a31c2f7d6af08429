/*
 * Runs a step as a small state machine that is polled through IsDone: it starts once, updates
 * until the task is done or skipped, then completes once.
 */
#include "game/tutorial/BaseTutorialStep.h"

#include "game/core/diagnostics/ExceptionAnalytic.h"

using namespace engine;

bool BaseTutorialStep::IsDone() {
  if (_isCompleted) return true;
  if (!_isStarted) {
    // Set before the handler, so a start that throws is not tried again.
    _isStarted = true;
    try {
      OnStartHandler();
    } catch (const std::exception& error) {
      ForceSkip(Format("[OnStartHandler()] Exception! eMessage={0}, StackTrace={1}", error.what(),
                       ExceptionAnalytic::kStackTrace));
    }
  }
  // The flag is read again because ConditionalUpdate may itself call ForceSkip and still return
  // true.
  if (!_skipStepFlag && ConditionalUpdate() && !_skipStepFlag) return false;
  // Set before the handlers, so a nested IsDone call returns true instead of completing the step
  // twice.
  _isCompleted = true;
  OnCompleteHandler();
  if (_onCompleteTutorialHandler) _onCompleteTutorialHandler();
  return true;
}

void BaseTutorialStep::ForceSkip(const std::string& errorToReport) {
  ExceptionAnalytic::Instance().AddException("[{0}.ForceSkip(...)] errorToReport={1}", TypeName(), errorToReport);
  OnBeforeForceSkipWillBeActivated();
  // Only marks the step; IsDone does the completing.
  _skipStepFlag = true;
}

std::string BaseTutorialStep::Term(const char* ending) const {
  return Format("{0}/{1}{2}", LOCALIZATION_TABLE_NAME, StepLocKey(), ending);
}
