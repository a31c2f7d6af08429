#pragma once

#include <cstdint>
#include <map>
#include <string>
#include <string_view>

namespace backend {

// The resources of this process at one moment. Taken repeatedly, they show leaks.
struct ProcessStats {
  // Console action that logs the stats of all server processes.
  static constexpr const char* kAction = "BackendProcessStats";
  static constexpr std::string_view kLinePrefix = "[ProcessStats] ";

  // Measures the heap in kilobytes, and counts open handles and threads.
  static ProcessStats Collect();

  std::string ToString() const;  // example: "handles=12 heapKB=5310"
  static ProcessStats Parse(std::string_view text);
  // Writes one log line: `kLinePrefix`, `who` and the counts.
  void Log(std::string_view who) const;

  std::map<std::string, int64_t> counts;
};

}  // namespace backend
