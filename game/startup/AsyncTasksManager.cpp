/*
 * Collects callbacks from other threads in a locked queue, which a routine started in OnEnable
 * empties on the main thread. Scene loads bypass the queue and get a routine of their own.
 */
#include "game/startup/AsyncTasksManager.h"

#include <utility>

using namespace engine;

void AsyncTasksManager::ExecuteOnLumenThread(Callback<> callback) {
  const std::lock_guard guard(_lock);
  // Checked under the lock that OnQuit takes to set the flag, so no callback can slip in after the
  // final discard.
  if (_isQuitting) {
    Log::Error("[AsyncTasksManager.ExecuteOnLumenThread] App is quiting...");
    return;
  }
  _jobs.push_back(std::move(callback));
}

void AsyncTasksManager::WaitForAsyncOperation(SceneLoad& ao, Callback<> onAsyncOperationHasBeenDone) {
  if (_isQuitting) return Log::Error("[AsyncTasksManager.WaitForAsyncOperation] App is quiting...");
  Instance().StartRoutine([ao = Ref(&ao), done = std::move(onAsyncOperationHasBeenDone)]() -> Routine {
    co_await *ao;
    done();
  });
}

void AsyncTasksManager::OnEnable() {
  StartRoutine(ExecuteJobs());
}

void AsyncTasksManager::OnDisable() {
  DiscardJobs();
}

void AsyncTasksManager::OnQuit() {
  {
    // The inner scope releases the lock before DiscardJobs, which takes the same non-recursive
    // mutex.
    const std::lock_guard guard(_lock);
    _isQuitting = true;
  }
  StopAllRoutines();
  DiscardJobs();
  SceneSingleton::OnQuit();
}

Routine AsyncTasksManager::ExecuteJobs() {
  while (true) {
    if (const auto job = TakeJob()) {
      // The lock is free again here, so a job may queue further callbacks.
      Log::Guard("AsyncTasksManager", *job);
      co_await NextFrame();
    } else {
      // An empty queue is polled once a second, so a new callback may wait about that long.
      co_await WaitSeconds(1.0f);
    }
  }
}

std::optional<Callback<>> AsyncTasksManager::TakeJob() {
  const std::lock_guard guard(_lock);
  if (_jobs.empty()) return std::nullopt;
  auto job = std::move(_jobs.front());
  _jobs.pop_front();
  return job;
}

void AsyncTasksManager::DiscardJobs() {
  // Destroyed after `guard` has released the lock, because destructors of the captures may call this class.
  std::deque<Callback<>> discarded;
  const std::lock_guard guard(_lock);
  discarded.swap(_jobs);
}
