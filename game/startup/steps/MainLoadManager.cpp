/*
 * Drives the start-up steps as a chain of calls: StartQueue builds a fresh list, StartLoadManager
 * subscribes to the step at `_current` and loads it, and OnLoadComplete advances the index and
 * either continues or starts over. Step errors leave the chain through OnLoadError, while a
 * coroutine beside it limits the total time; both end in a restart of the game. The methods share
 * `_current`, `_isQueueActive` and `_abort`, and a run ends through EndQueue.
 */
#include "game/startup/steps/MainLoadManager.h"

#include "engine/base/Time.h"
#include "engine/storage/Preferences.h"
#include "game/core/scenes/CustomSceneManager.h"
#include "game/net/web/Ajax.h"
#include "game/startup/Auth.h"
#include "game/startup/steps/CheckInternetLoadManager.h"
#include "game/startup/steps/LoadSteps.h"
#include "game/uikit/PopupManagerV2.h"

using namespace engine;
using RestartType = CustomSceneManager::RestartType;

void MainLoadManager::LogWithState(LogLevel level, const std::string& text) const {
  Log::Write(level, Format("{0} _isQueueActive={1}, _abort={2} Frame={3}, Time={4}", text, _isQueueActive, _abort,
                           Time::FrameCount(), Time::UnscaledNow()));
}

void MainLoadManager::Load(Callback<float> onProgressChanged, Callback<> onLoadManagersCompleted) {
  LogWithState(LogLevel::Log, "[MainLoadManager.Load]");
  // Stored before the test below, so that a run already in progress reports to the newest caller.
  _onProgressChangedCallback = std::move(onProgressChanged);
  _onLoadManagersCompletedCallback = std::move(onLoadManagersCompleted);
  if (!_isQueueActive) return StartQueue();

  const LoadManagerType running = _loadManagers[_current]->Type;
  // Without its helper object this step counts as stuck, so the queue starts over at once instead
  // of waiting for the step to end.
  if (running == LoadManagerType::CheckInternet && !CheckInternetLoadManagerHelper::HasInstance()) {
    LogWithState(LogLevel::Error, "[MainLoadManager.Load] CheckInternet is stuck! Force reload will be perfomed!");
    return StartQueue();
  }
  _abort = true;
  LogWithState(LogLevel::Error, Format("[MainLoadManager.Load] We will wait until {0} has been done!", running));
}

void MainLoadManager::StartQueue() {
  // Comes before the list is replaced, because it abandons the step at the old index.
  EndQueue();
  // A pending request would prevent a new one for the same address.
  Ajax::CancelAll();
  // OnLoadComplete can get here from inside a step's own Complete call. Destroying the old list
  // now would destroy that step while its code is still running.
  _previousSteps = std::exchange(_loadManagers, MakeLoadSteps());
  _current = 0;
  _isQueueActive = true;
  LogWithState(LogLevel::Log, "[MainLoadManager.InitLoadManagersCorountine] LOAD MANAGERS ARE INITED AND STARTED!");
  // 22 steps give a limit of 22 * 5 = 110 seconds. The timer starts before the first step, because
  // steps can complete inside Load, and the queue could otherwise end before there is a timer to
  // stop.
  _waiterCoroutine = StartRoutine(WaiterCoroutine(WAITER_SEC_PER_STEP * static_cast<float>(_loadManagers.size())));
  StartLoadManager();
}

void MainLoadManager::EndQueue() {
  _isQueueActive = _abort = false;
  _waiterCoroutine.Stop();
  if (_current < _loadManagers.size()) _loadManagers[_current]->Abandon();
}

void MainLoadManager::StartLoadManager() {
  if (_current == _loadManagers.size()) {
    LogWithState(LogLevel::Log, "[MainLoadManager.LoadManagersComplete]");
    EndQueue();
    _failuresInARow = 0;
    return _onLoadManagersCompletedCallback();
  }
  BaseLoadManager& step = *_loadManagers[_current];
  // Subscribed before Load, because a simple step completes inside that call, and the next step
  // then starts nested in it.
  step.OnComplete.Add(this, &MainLoadManager::OnLoadComplete);
  step.OnFail.Add(this, &MainLoadManager::OnLoadError);
  LogWithState(LogLevel::Log, Format("[MainLoadManager.StartLoadManager] STARTED {0}! _loadManagers.Count={1},", step,
                                     _loadManagers.size() - _current - 1));
  _startedAt = Time::RealSinceStart();
  step.Load();
}

void MainLoadManager::OnLoadComplete() {
  BaseLoadManager& step = *_loadManagers[_current++];
  step.OnComplete.RemoveAll();
  step.OnFail.RemoveAll();
  // The index already counts the finished step: 11 of 22 gives 50.
  const float progress = 100.0f * static_cast<float>(_current) / static_cast<float>(_loadManagers.size());
  LogWithState(LogLevel::Log, Format("[MainLoadManager.OnLoadComplete] COMPLETED {0}! _progress={1},", step, progress));
  OnStepCompleted(step, Time::RealSinceStart() - _startedAt);
  _onProgressChangedCallback(progress);
  // Tested after the last step too, so a pending reload starts over instead of reporting
  // completion.
  if (!_abort) return StartLoadManager();
  LogWithState(LogLevel::Log, "[MainLoadManager.OnQueueHasBeenBroken]");
  StartQueue();
}

void MainLoadManager::OnLoadError(const std::string& obj, LoadManagerType managerType) {
  LogWithState(LogLevel::Error, Format("[MainLoadManager.OnLoadError] obj={0}, managerType={1},", obj, managerType));
  const std::string reason = Format("Failed to load {0}:{1}", obj, managerType);
  if (obj != USER_DELETED_ERROR) {
    ++_failuresInARow;
    // Read before GiveUp, while the index still points to the failed step.
    _lastFailure = Log::Masked(Format("{0}: {1}", managerType, _loadManagers[_current]->LastError()));
    return GiveUp(reason);
  }
  EndQueue();
  Auth::Clear();
  Credentials::DeleteAll();
  Preferences::DeleteAll();
  Preferences::Save();
  CustomSceneManager::RestartGame(RestartType::RestartProcess, reason);
}

void MainLoadManager::GiveUp(const std::string& reason) {
  EndQueue();
  CustomSceneManager::RestartGame(RestartType::Partly, reason);
}

// The limit is for the whole queue, so a slow step can use time that quick ones left over. With
// 110 seconds, the first warning comes after about 5, when about 105 remain.
Routine MainLoadManager::WaiterCoroutine(float budget) {
  LogWithState(LogLevel::Log, "[MainLoadManager.StartWaiter]");
  for (float untilWarning = WAITER_WARNING_MSG_PERIOD_SEC;;) {
    co_await NextFrame();
    // A step may wait for the player, for example to update the game.
    if (PopupManagerV2::HasInstance() && PopupManagerV2::Instance().HaveAnyOpenedPopup()) continue;
    if ((budget -= Time::Delta()) < 0) break;
    if ((untilWarning -= Time::Delta()) >= 0) continue;
    LogWithState(LogLevel::Error,
                 Format("[MainLoadManager.WaiterCoroutine] Waiter will be executed in {0} sec!", budget));
    untilWarning = WAITER_WARNING_MSG_PERIOD_SEC;
  }
  LogWithState(LogLevel::Error, "[MainLoadManager.WaiterCoroutine] STUCK! Restart the game!");
  GiveUp("MainLoadManager waiter restarted the game!");
}
