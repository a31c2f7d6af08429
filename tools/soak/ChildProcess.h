#pragma once

#include <filesystem>
#include <functional>
#include <optional>
#include <string>
#include <vector>

#include "backend/LineReader.h"

namespace soak {

// A process that the soak has started. It ends with this object, and with the soak's own process however that ends.
class ChildProcess {
 public:
  // Its standard input is a line in both directions. What it prints is added to the log, or without one comes over
  // that line.
  ChildProcess(const std::filesystem::path& program, std::vector<std::string> arguments,
               const std::filesystem::path& log = {});
  // A copy of this process, which does this instead and ends with its answer. It shares the memory that neither of the
  // two changes. No other thread may run when it is made.
  ChildProcess(const std::function<int()>& live, const std::filesystem::path& log);
  ChildProcess(const ChildProcess&) = delete;
  ~ChildProcess();

  int Id() const { return _process; }
  void Say(const std::string& line) const;
  std::optional<std::string> Hear() { return _reader.Read(0); }
  // Nothing while it runs; else its exit code, or the signal that has ended it, below 0.
  std::optional<int> Outcome();
  void Kill();

 private:
  void Begin(const std::function<void()>& live, const std::filesystem::path& log);

  int _process = 0, _line = -1;
  backend::LineReader _reader{-1};
  std::optional<int> _outcome;
};

}  // namespace soak
