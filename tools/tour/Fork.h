#pragma once

#include <sys/types.h>

#include <functional>
#include <string>

namespace tour {

// A copy of the running game in a process of its own.
class Fork {
 public:
  // Starts a copy that runs `play` and ends. No other thread may run, because a fork copies only the calling one.
  explicit Fork(const std::function<void()>& play);

  // Waits until the copy has ended, and returns what it printed to stdout and stderr.
  std::string Finish() const;

  // Ends the worker threads. The next background task starts them again.
  static void EndThreads();

 private:
  pid_t _process;
  int _output;  // the pipe from which the copy's output is read
};

}  // namespace tour
