/*
 * Runs a function in a child process and collects what it prints through a pipe. EndThreads
 * belongs before the fork, since a child gets only the thread that forked. The constructor starts
 * the child, which never returns from it; Finish, called once, reads the output and waits for the
 * end.
 */
#include "tools/tour/Fork.h"

#include <sys/wait.h>
#include <unistd.h>

#include <cstdio>
#include <filesystem>

#include "engine/base/Format.h"
#include "engine/base/TaskQueue.h"
#include "engine/scene/FrameLoop.h"

using namespace engine;

namespace tour {

Fork::Fork(const std::function<void()>& play) {
  constexpr int kTimeoutSeconds = 600;
  int ends[2];
  if (pipe(ends) != 0) throw std::runtime_error("There is no pipe for a fork");
  // Text still in the buffer would be copied into the child and printed twice.
  std::fflush(stdout);
  _process = fork();
  if (_process < 0) throw std::runtime_error("The process cannot fork");
  _output = ends[0];
  if (_process > 0) {
    // While the parent held this end open, `read` in Finish would never meet the end of the
    // output.
    close(ends[1]);
    return;
  }
  dup2(ends[1], STDOUT_FILENO);
  dup2(ends[1], STDERR_FILENO);
  alarm(kTimeoutSeconds);
  play();
  std::fflush(stdout);
  _exit(0);
}

std::string Fork::Finish() const {
  std::string text;
  char part[4096];
  // Reads before waiting, because a child that has filled the pipe blocks until someone reads.
  for (ssize_t size; (size = read(_output, part, sizeof part)) > 0;) text.append(part, size);
  close(_output);
  int status = 0;
  waitpid(_process, &status, 0);
  // Adds the process id, so that the outputs of two processes that crashed are never equal.
  return status == 0 ? text : Format("Process {0} ended with status {1}\n{2}", _process, status, text);
}

void Fork::EndThreads() {
  FrameLoop::RunUntil([] { return !TaskQueue::IsBusy(); });
  TaskQueue::RunPosted();
  TaskQueue::Shutdown();
  const std::filesystem::directory_iterator threads("/proc/self/task");
  if (std::distance(begin(threads), end(threads)) > 1) throw std::runtime_error("Other threads run at a fork");
}

}  // namespace tour
