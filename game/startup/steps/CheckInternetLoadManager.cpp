/*
 * Checks the connection in a routine on a helper object and reports success through a stored
 * callback. On failure a popup opens, and closing it starts the check again with the same
 * callback, as does resuming the game. CheckInternetLoadManager owns no checking logic: it starts
 * its helper and completes when the callback comes.
 */
#include "game/startup/steps/CheckInternetLoadManager.h"

#include "engine/base/Log.h"
#include "engine/base/Time.h"
#include "engine/device/Network.h"
#include "engine/scene/SceneObject.h"
#include "game/core/diagnostics/GameError.h"
#include "game/net/protocol/Deployment.h"
#include "game/rooms/discovery/Ping.h"
#include "game/uikit/GameErrorPopupV2.h"
#include "game/uikit/PopupManagerV2.h"

using namespace engine;

CheckInternetLoadManagerHelper& CheckInternetLoadManagerHelper::Create() {
  static int count = 0;
  // The old helper is retired first, which also drops its callback, so only the newest one can
  // report.
  if (_existinghelper) _existinghelper->CleanAndDestroy();
  SceneObject& object = SceneObject::Create(Format("CheckInternetLoadManagerHelper_({0})", count++));
  _existinghelper = &object.AddComponent<CheckInternetLoadManagerHelper>();
  Log::Info("[CheckInternetLoadManagerHelper.Create] {0} has been created!", object.Name());
  return *_existinghelper;
}

void CheckInternetLoadManagerHelper::CleanAndDestroy() {
  _onAvailableInternetCallback = nullptr;
  // Once the object is inactive, StartCheckInternetCoroutine refuses to start another check on it.
  Owner().SetActive(false);
  SceneObject::Destroy(&Owner());
}

void CheckInternetLoadManagerHelper::StartCheckInternetCoroutine(Callback<> onAvailableInternetCallback) {
  if (!Owner().IsActive()) return Log::Error("[CheckInternetLoadManagerHelper] {0} is not active", Owner().Name());
  // The parameter is a copy, so callers can pass _onAvailableInternetCallback itself, as OnPause
  // does.
  _onAvailableInternetCallback = std::move(onAvailableInternetCallback);
  // Stops a check that is still running, so that two checks do not both report.
  _checkInetCoroutine.Stop();
  _checkInetCoroutine = StartRoutine(CheckInternetConnection());
}

void CheckInternetLoadManagerHelper::OnPause(bool isPaused) {
  if (!isPaused) StartCheckInternetCoroutine(_onAvailableInternetCallback);
}

Routine CheckInternetLoadManagerHelper::CheckInternetConnection() {
  constexpr double kPingSeconds = 4;
  co_await EndOfFrame();
  // A network reported by the device is enough; the ping is tried only when there is none.
  if (Network::Get().Reachability() != NetworkKind::None) co_return InternetAvailable();

  Log::Error("[CheckInternetLoadManagerHelper] The device knows of no network");
  ::Ping ping(Deployment::Current().pingAddresses);
  const double end = Time::RealSinceStart() + kPingSeconds;
  co_await WaitUntil{[&] { return ping.IsDone() || Time::RealSinceStart() >= end; }};
  ping.IsDone() ? InternetAvailable() : InternetIsNotAvailable();
}

void CheckInternetLoadManagerHelper::InternetAvailable() {
  // _errorPopup is emptied before the popup is destroyed. The destroy listener then finds it null
  // and does not start a new check.
  if (const Ref popup = std::exchange(_errorPopup, nullptr)) PopupManagerV2::Instance().DestroyPopup(popup.Get());
  if (!_onAvailableInternetCallback) Log::Error("Have internet but not have callback");
  _onAvailableInternetCallback();
}

void CheckInternetLoadManagerHelper::InternetIsNotAvailable() {
  Log::Info("No Internet :(");
  // A popup that is already open stays, so repeated failures do not stack up more of them.
  if (_errorPopup) return;
  _errorPopup = GameErrorPopupV2::Tell(GameError::Of(ErrorInfo::CODE::NO_NETWORK_CONNECTION));
  if (!_errorPopup) return;
  _errorPopup->AddDestroyEventListener(this, [this](const std::string&, const std::any&) {
    // Still set if the popup was closed in another way than by InternetAvailable; only then is the
    // check repeated.
    if (std::exchange(_errorPopup, nullptr)) StartCheckInternetCoroutine(_onAvailableInternetCallback);
  });
}

void CheckInternetLoadManager::Run() {
  // Calls neither Error nor Fail: without a connection the step stays open until a later check
  // succeeds.
  _helper->StartCheckInternetCoroutine({this, [this] {
                                          _helper->CleanAndDestroy();
                                          Complete();
                                        }});
}
