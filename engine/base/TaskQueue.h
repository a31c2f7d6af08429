#pragma once

#include <functional>

namespace engine {

// The way from other threads into the main one.
class TaskQueue {
 public:
  // From any thread. The task runs on the main thread in the next frame, in the order of posting, and never inside
  // Post.
  static void Post(std::function<void()> task);
  // Runs what stood in the queue when it was called; one task's error does not stop the next. The frame loop calls it.
  static void RunPosted();
  // Runs the work on a worker thread, then `done` on the main thread.
  static void RunInBackground(std::function<void()> work, std::function<void()> done);
  // Some of that is not done yet.
  static bool IsBusy();
  static bool IsMainThread();
  // Waits for the workers; what they posted is dropped. For the end of the process.
  static void Shutdown();
};

}  // namespace engine
