/*
 * Starts a program or a function in a forked process and talks to it over a socket pair. Both
 * constructors lead to Begin, which connects the child's standard streams and keeps the parent's
 * end for Say and the reader. Outcome collects the exit status once and remembers it, and the
 * destructor kills a child that still runs.
 */
#include "tools/soak/ChildProcess.h"

#include <fcntl.h>
#include <sys/prctl.h>
#include <sys/socket.h>
#include <sys/wait.h>
#include <unistd.h>

#include <csignal>
#include <cstdio>
#include <stdexcept>
#include <system_error>

#include "engine/device/Programs.h"

namespace fs = std::filesystem;

namespace soak {

ChildProcess::ChildProcess(const fs::path& program, std::vector<std::string> arguments, const fs::path& log) {
  arguments.insert(arguments.begin(), program);
  const std::vector<char*> words = engine::ToArgv(arguments);
  Begin([&] { execv(program.c_str(), words.data()); }, log);
}

ChildProcess::ChildProcess(const std::function<int()>& live, const fs::path& log) {
  // fork copies just the calling thread, so a lock held by another one would stay locked in the
  // child.
  if (std::distance(fs::directory_iterator("/proc/self/task"), {}) != 1) {
    throw std::logic_error("a process with several threads cannot be copied");
  }
  std::fflush(nullptr);  // otherwise both processes would write the buffered output
  // With noexcept, an exception ends the child instead of unwinding into the parent's copied code.
  const auto end = [&]() noexcept { std::exit(live()); };
  Begin(end, log);
}

void ChildProcess::Begin(const std::function<void()>& live, const fs::path& log) {
  int ends[2];
  const pid_t parent = getpid();
  if (socketpair(AF_UNIX, SOCK_STREAM | SOCK_CLOEXEC, 0, ends) != 0 || (_process = fork()) < 0) {
    throw std::system_error(errno, std::generic_category(), "no process can be started");
  }
  if (_process == 0) {
    prctl(PR_SET_PDEATHSIG, SIGKILL);
    const int output = log.empty() ? ends[1] : open(log.c_str(), O_WRONLY | O_CREAT | O_APPEND | O_CLOEXEC, 0600);
    dup2(ends[1], STDIN_FILENO);
    dup2(output, STDOUT_FILENO);
    dup2(output, STDERR_FILENO);
    close_range(STDERR_FILENO + 1, ~0u, 0);  // closes inherited sockets, which belong to the other child processes
    // If the parent died before prctl, no signal would come, so the child checks its parent
    // itself.
    if (getppid() == parent) live();
    _exit(127);
  }
  close(ends[1]);
  _line = ends[0];
  _reader = backend::LineReader(_line);
}

ChildProcess::~ChildProcess() {
  Kill();
  close(_line);
}

// Ignores errors. If the process has stopped, the caller notices that because it sends nothing any more.
void ChildProcess::Say(const std::string& line) const {
  const std::string text = line + "\n";
  send(_line, text.data(), text.size(), MSG_NOSIGNAL | MSG_DONTWAIT);
}

std::optional<int> ChildProcess::Outcome() {
  int status = 0;
  if (!_outcome && waitpid(_process, &status, WNOHANG) == _process) {
    // Exit code 3 gives 3, death by SIGKILL gives -9.
    _outcome = WIFEXITED(status) ? WEXITSTATUS(status) : -WTERMSIG(status);
  }
  return _outcome;
}

void ChildProcess::Kill() {
  if (Outcome()) return;
  kill(_process, SIGKILL);
  waitpid(_process, nullptr, 0);
  _outcome = -SIGKILL;
}

}  // namespace soak
