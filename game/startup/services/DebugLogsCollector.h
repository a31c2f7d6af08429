#pragma once

#include <array>
#include <optional>
#include <string>

#include "engine/base/Log.h"
#include "game/core/singletons/Singleton.h"

// Keeps the last lines of the log, without warnings, for reports by players.
class DebugLogsCollector : public Singleton<DebugLogsCollector> {
 public:
  static constexpr size_t MAX_CAPACITY = 150;

  void Start();  // starts, or clears the lines and starts again
  void Dispose();
  std::string GetAsOneString() const;  // oldest line first

 private:
  struct Entry {
    engine::LogLine line;
    float time;  // real seconds since the start
  };
  void OnLine(const engine::LogLine& line);

  std::array<std::optional<Entry>, MAX_CAPACITY> _ring;
  size_t _next = 0;
};
