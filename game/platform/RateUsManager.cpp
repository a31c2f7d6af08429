/*
 * Shows the store's rating prompt, one at a time, and opens the game's store page.
 */
#include "game/platform/RateUsManager.h"

#include "engine/base/Log.h"
#include "engine/device/SystemActions.h"
#include "engine/device/SystemDialogs.h"
#include "game/net/protocol/Deployment.h"

using namespace engine;

void RateUsManager::RequestRateUsNativePopup(Callback<> onSuccess, Callback<> onFailure) {
  constexpr double kTimeoutSeconds = 120;
  if (_isAsking) {
    // A rejected request is only logged: neither of its callbacks is called.
    return Log::Error("[NativeUI.RequestRateUsPopup] Prev request is active!");
  }
  _isAsking = true;
  const auto answer = [=, this](const Outcome& outcome) {
    // Cleared before the callback, which may therefore ask again.
    _isAsking = false;
    if (!outcome) Log::Error("[RateUsManager.RequestRateUsNativePopup] FAILURE! {0}", outcome.message);
    (outcome ? onSuccess : onFailure)();
  };
  ReviewPrompt::Get().Show(Within(kTimeoutSeconds, Answer<>(this, answer)));
}

void RateUsManager::RedirectToStore() {
  Links::Get().Open(Deployment::Current().storePage);
}
