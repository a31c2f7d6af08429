#pragma once

#include "engine/base/Event.h"

namespace engine {

// Runs code on the main thread, and on worker threads.
class TaskQueue {
 public:
  // Runs the task on the main thread in the next frame, in the order of the calls. May be called on any thread.
  static void Post(Callback<> task);
  // Runs the tasks that are in the queue at the moment of the call. If a task throws an exception, the others still
  // run. Called by the frame loop.
  static void RunPosted();
  // Runs `work` on a worker thread, then `done` on the main thread. `work` must capture everything by value, because
  // the caller's objects may be destroyed before it ends.
  template <class F>
  static void RunInBackground(F work, Callback<> done = {}) {
    Start({kNoOwner, static_cast<F&&>(work)}, static_cast<Callback<>&&>(done));
  }
  // Destroys an object in the next frame. Use it if the object's own code may still be running.
  template <class T>
  static void DropLater(T thing) {
    Post({kNoOwner, [kept = static_cast<T&&>(thing)] {}});
  }
  // Whether background work, or its `done`, is pending.
  static bool IsBusy();
  static bool IsMainThread();
  // Waits for the worker threads. Tasks that they posted are dropped. Call it at the end of the process.
  static void Shutdown();
  // Raised at the start of Shutdown, for work that would otherwise have been done in the next frame.
  static Event<> OnShutdown;

 private:
  static void Start(Callback<> work, Callback<> done);
};

}  // namespace engine
