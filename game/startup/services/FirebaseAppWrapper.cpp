/*
 * Runs one check of the device's services at a time and shares its result among all callers that
 * wait for it. Success is remembered, while after a failure a later Init checks again.
 */
#include "game/startup/services/FirebaseAppWrapper.h"

#include "game/core/config/Configuration.h"
#include "game/platform/AnalyticsSdk.h"

using namespace engine;

void FirebaseAppWrapper::Init(Callback<bool> onDone) {
  Log::Info("FCM: [FirebaseAppWrapper.Init]");
  if (!Configuration::EnableFirebase) {
    Log::Error("FCM: [FirebaseAppWrapper.Init] Firebase is disabled by server!");
    return onDone(false);
  }
  if (_isReady) {
    Log::Error("FCM: [FirebaseAppWrapper.Init] Already inited!");
    return onDone(true);
  }
  if (!AnalyticsSdk::IsAvailable()) {
    Log::Info("FCM: [FirebaseAppWrapper.Init] This device has no such services");
    return onDone(false);
  }
  _onChecked.Add(std::move(onDone));
  // exchange returns the old value: the first caller gets false and starts the check, later ones
  // get true and only wait in _onChecked.
  if (std::exchange(_isChecking, true)) return Log::Info("FCM: [FirebaseAppWrapper.Init] The check already runs!");

  const auto take = [this](const Outcome& status) {
    _isChecking = false;
    _isReady = bool(status);
    if (!_isReady) {
      Log::Error("FCM: [FirebaseAppWrapper.InitCoroutine] Could not resolve all Firebase dependencies={0}",
                 status.message);
    }
    Log::Info("FCM: [FirebaseAppWrapper.InitCoroutine] Completed!");
    // The list is emptied before the calls, so a callback that calls Init again joins a new list.
    std::exchange(_onChecked, {})(_isReady);
  };
  constexpr double kTimeoutSeconds = 10;  // short, because the start-up waits for the result
  AnalyticsSdk::Get().CheckDependencies(Within(kTimeoutSeconds, Answer<>(this, take)));
}
