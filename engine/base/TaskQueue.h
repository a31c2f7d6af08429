#pragma once

#include "engine/base/Event.h"

namespace engine {

// The way from other threads into the main one.
class TaskQueue {
 public:
  // From any thread. The task runs on the main thread in the next frame, in the order of posting, and never inside
  // Post.
  static void Post(Callback<> task);
  // Runs what stood in the queue when it was called; one task's error does not stop the next. The frame loop calls it.
  static void RunPosted();
  // Runs the work on a worker thread, then `done` on the main thread. The work holds by value whatever it needs: nobody
  // waits for it.
  template <class F>
  static void RunInBackground(F work, Callback<> done = {}) {
    Start({kNoOwner, static_cast<F&&>(work)}, static_cast<Callback<>&&>(done));
  }
  // Keeps the thing until the next frame, for what is to end while its own code may still be running.
  template <class T>
  static void DropLater(T thing) {
    Post({kNoOwner, [kept = static_cast<T&&>(thing)] {}});
  }
  // Some of that is not done yet.
  static bool IsBusy();
  static bool IsMainThread();
  // Waits for the workers; what they posted is dropped. For the end of the process.
  static void Shutdown();
  // The last moment for what would have been done in the next frame.
  static Event<> OnShutdown;

 private:
  static void Start(Callback<> work, Callback<> done);
};

}  // namespace engine
