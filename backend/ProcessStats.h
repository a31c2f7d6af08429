#pragma once

#include <cstdint>
#include <map>
#include <string>
#include <string_view>

namespace backend {

// What a process holds at one moment. Whoever takes it again and again sees what grows.
struct ProcessStats {
  static constexpr const char* kAction = "BackendProcessStats";  // in the console, for all server processes
  static constexpr std::string_view kMark = "[ProcessStats] ";

  // Its heap in kilobytes, its handles and its threads.
  static ProcessStats Collect();

  std::string ToString() const;  // "handles=12 heapKB=5310"
  static ProcessStats Parse(std::string_view text);
  // One line of the log: the mark, who it is, and the counts.
  void Log(std::string_view who) const;

  std::map<std::string, int64_t> counts;
};

}  // namespace backend
