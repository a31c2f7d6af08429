#pragma once

#include <cstdint>
#include <map>
#include <string>
#include <string_view>

namespace backend {

// What a process holds at one moment. Whoever takes it again and again sees what grows.
struct Census {
  static constexpr const char* kAction = "BackendCensus";  // in the console: each process of the servers tells its own
  static constexpr std::string_view kMark = "[Census] ";

  // Its heap in kilobytes, its handles and its threads.
  static Census OfProcess();

  std::string ToString() const;  // "handles=12 heapKB=5310"
  static Census Parse(std::string_view text);
  // One line of the log: the mark, who it is, and the counts.
  void Tell(std::string_view who) const;

  std::map<std::string, int64_t> counts;
};

}  // namespace backend
