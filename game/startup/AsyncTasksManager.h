#pragma once

#include <deque>
#include <mutex>
#include <optional>

#include "engine/base/Callback.h"
#include "engine/scene/Scenes.h"
#include "game/core/singletons/SceneSingleton.h"

// The way of the device's services into the game: they answer on threads of their own, and the main thread takes their
// callbacks one a frame, so that a burst of answers does not stall a picture.
class AsyncTasksManager : public SceneSingleton<AsyncTasksManager> {
 public:
  // From any thread, once the first scene has made the manager. Refused, with an error, while the app quits.
  static void ExecuteOnLumenThread(engine::Callback<> callback);

  // On the main thread: calls back when the scene has loaded.
  static void WaitForAsyncOperation(engine::SceneLoad& ao, engine::Callback<> onAsyncOperationHasBeenDone);

  void OnEnable() override;
  void OnDisable() override;
  void OnQuit() override;

 private:
  engine::Routine ExecuteJobs();
  static std::optional<engine::Callback<>> TakeJob();
  static void DiscardJobs();

  static inline std::mutex _lock;  // guards the two below
  static inline std::deque<engine::Callback<>> _jobs;
  static inline bool _isQuitting = false;
};
