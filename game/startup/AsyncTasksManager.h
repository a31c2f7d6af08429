#pragma once

#include <deque>
#include <functional>
#include <mutex>

#include "game/core/singletons/SceneSingleton.h"

// The way of the device's services into the game: they answer on threads of their own, and the main thread takes their
// callbacks one a frame, so that a burst of answers does not stall a picture.
class AsyncTasksManager : public SceneSingleton<AsyncTasksManager> {
 public:
  // From any thread, once the first scene has made the manager. Refused, with an error, while the app quits.
  static void ExecuteOnLumenThread(std::function<void()> callback);

  void OnEnable() override;
  void OnDisable() override;
  void OnQuit() override;

 private:
  engine::Routine ExecuteJobs();
  static std::function<void()> TakeJob();
  static void DiscardJobs();

  static inline std::mutex _lock;  // guards the two below
  static inline std::deque<std::function<void()>> _jobs;
  static inline bool _isQuitting = false;
};
