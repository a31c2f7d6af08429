#pragma once

#include <deque>
#include <mutex>
#include <optional>

#include "engine/base/Callback.h"
#include "engine/scene/Scenes.h"
#include "game/core/singletons/SceneSingleton.h"

// Runs callbacks on the main thread. It runs only one in each frame, because several at once could make a frame visibly
// late. The replies of the device's services do not pass through here, but through TaskQueue::Post.
class AsyncTasksManager : public SceneSingleton<AsyncTasksManager> {
 public:
  // Can be called from any thread, after the first scene has created the manager. While the app quits, logs an error
  // and drops the callback.
  static void ExecuteOnLumenThread(engine::Callback<> callback);

  // Calls `onAsyncOperationHasBeenDone` on the main thread once the scene has loaded.
  static void WaitForAsyncOperation(engine::SceneLoad& ao, engine::Callback<> onAsyncOperationHasBeenDone);

  void OnEnable() override;
  void OnDisable() override;
  void OnQuit() override;

 private:
  engine::Routine ExecuteJobs();
  static std::optional<engine::Callback<>> TakeJob();
  static void DiscardJobs();

  static inline std::mutex _lock;  // guards `_jobs` and `_isQuitting`
  static inline std::deque<engine::Callback<>> _jobs;
  static inline bool _isQuitting = false;
};
