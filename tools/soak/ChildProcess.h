#pragma once

#include <filesystem>
#include <functional>
#include <optional>
#include <string>
#include <vector>

#include "backend/LineReader.h"

namespace soak {

// A child process of the soak test. It is killed when this object is destroyed, or when the soak test itself ends or
// crashes.
class ChildProcess {
 public:
  // Starts `program`. Its standard input is a socket for both directions. Its output is appended to `log`, or sent over
  // the socket if `log` is empty.
  ChildProcess(const std::filesystem::path& program, std::vector<std::string> arguments,
               const std::filesystem::path& log = {});
  // A copy of this process that runs `live` and exits with its result. It shares unchanged memory with this process. No
  // other thread may run at this moment.
  ChildProcess(const std::function<int()>& live, const std::filesystem::path& log);
  ChildProcess(const ChildProcess&) = delete;
  ~ChildProcess();

  int Id() const { return _process; }
  void Say(const std::string& line) const;
  std::optional<std::string> Hear() { return _reader.Read(0); }
  // Nothing while the process runs; then its exit code, or the negated signal that ended it.
  std::optional<int> Outcome();
  void Kill();

 private:
  void Begin(const std::function<void()>& live, const std::filesystem::path& log);

  int _process = 0, _line = -1;
  backend::LineReader _reader{-1};
  std::optional<int> _outcome;
};

}  // namespace soak
