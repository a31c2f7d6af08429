/*
 * Runs the consent form and turns its outcome into one of three callbacks. Both a request and a
 * reset must first pass CanStartRequest. A started request holds the pending flag until its answer
 * arrives, which blocks further requests and resets. ShowForm and Reset wrap the two operations
 * for window buttons.
 */
#include "game/platform/GoogleUMPManager.h"

#include "engine/base/Log.h"
#include "engine/device/SystemDialogs.h"

using namespace engine;

bool GoogleUMPManager::CanStartRequest() const {
  // Only an overlapping request is logged here. A device without the form just gives false.
  if (_isRequestPending) Log::Error("[NativeUI.RequestConsentInformationForm] Prev request is active!");
  return !_isRequestPending && ConsentForm::IsAvailable();
}

bool GoogleUMPManager::RequestConsentInformationForm(Callback<> onConsentFormDismissed, OnError onRequestConsentError,
                                                     OnError onLoadAndShowConsentFormError) {
  constexpr double kTimeoutSeconds = 120;  // the player may want to read the form, but the game waits for the answer
  if (!CanStartRequest()) return false;
  // Set before Show, so that an answer given during that call still leaves the flag cleared.
  _isRequestPending = true;
  const auto answer = [=, this](const Outcome& outcome, ConsentStep step) {
    // Cleared before a callback runs, so the callback itself may start another request.
    _isRequestPending = false;
    // The step matters only on failure: ConsentStep::Form selects onLoadAndShowConsentFormError,
    // and other steps select onRequestConsentError.
    const char* const end = outcome                     ? "onConsentFormDismissedCallback"
                            : step == ConsentStep::Form ? "onLoadAndShowConsentFormErrorCallback"
                                                        : "onRequestConsentErrorCallback";
    if (outcome) {
      Log::Info("[GoogleUMPManager.RequestConsentInformationForm {0}]", end);
      return onConsentFormDismissed();
    }
    Log::Error("[GoogleUMPManager.RequestConsentInformationForm {0}] errorCode={1}, errorMsg={2}", end,
               static_cast<ConsentError>(outcome.code), outcome.message);
    (step == ConsentStep::Form ? onLoadAndShowConsentFormError : onRequestConsentError)(outcome.message);
  };
  ConsentForm::Get().Show(Within(kTimeoutSeconds, Answer<ConsentStep>(this, answer)));
  return true;
}

bool GoogleUMPManager::ResetConsentInformation() {
  return CanStartRequest() && ConsentForm::Get().Reset();
}

// Logs and returns `isDone`, the result of a button's request.
static bool LogResult(std::string_view window, std::string_view button, std::string_view action, bool isDone) {
  const std::string line = Format("[{0}.{1}] {2}", window, button, action);
  if (isDone) {
    Log::Info("{0} SUCCESS!", line);
  } else {
    Log::Error("{0} FAILURE! Maybe prev request is still active or feature is not supported by platform!", line);
  }
  return isDone;
}

// The logged success means that the request has started, not that the player has answered.
bool GoogleUMPManager::ShowForm(std::string_view window) {
  return LogResult(window, "OnRequestConsentInformationUpdateBtnClicked", "RequestConsentInformationForm",
                   RequestConsentInformationForm({}, {}, {}));
}

bool GoogleUMPManager::Reset(std::string_view window) {
  return LogResult(window, "OnResetConsentInformationUpdateBtnClicked", "ResetConsentInformation",
                   ResetConsentInformation());
}
