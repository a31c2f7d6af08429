#include "game/startup/AsyncTasksManager.h"

#include <utility>

using namespace engine;

void AsyncTasksManager::ExecuteOnLumenThread(std::function<void()> callback) {
  const std::lock_guard guard(_lock);
  if (_isQuitting) {
    Log::Error("[AsyncTasksManager.ExecuteOnLumenThread] App is quiting...");
    return;
  }
  _jobs.push_back(std::move(callback));
}

void AsyncTasksManager::OnEnable() {
  StartRoutine(ExecuteJobs());
}

void AsyncTasksManager::OnDisable() {
  DiscardJobs();
}

void AsyncTasksManager::OnQuit() {
  {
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
      try {
        job();
      } catch (const std::exception& error) {
        Log::Exception("AsyncTasksManager", error);
      }
      co_await NextFrame();
    } else {
      co_await WaitSeconds(1.0f);
    }
  }
}

std::function<void()> AsyncTasksManager::TakeJob() {
  const std::lock_guard guard(_lock);
  if (_jobs.empty()) return nullptr;
  auto job = std::move(_jobs.front());
  _jobs.pop_front();
  return job;
}

void AsyncTasksManager::DiscardJobs() {
  std::deque<std::function<void()>> discarded;  // what the jobs held ends without the lock
  const std::lock_guard guard(_lock);
  discarded.swap(_jobs);
}
