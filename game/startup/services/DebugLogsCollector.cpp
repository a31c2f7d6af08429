/*
 * Stores log lines in a ring of fixed size, where a new line overwrites the oldest one once the
 * ring is full.
 */
#include "game/startup/services/DebugLogsCollector.h"

#include "engine/base/Errors.h"
#include "engine/base/Time.h"

using namespace engine;

void DebugLogsCollector::Start() {
  // Removes an earlier subscription, so that a second Start does not store each line twice.
  Dispose();
  Log::OnLine.Add(this, &DebugLogsCollector::OnLine);
}

void DebugLogsCollector::Dispose() {
  Log::OnLine.Remove(this, &DebugLogsCollector::OnLine);
  _ring.fill(std::nullopt);
  _next = 0;
}

void DebugLogsCollector::OnLine(const LogLine& line) {
  if (line.level == LogLevel::Warning) return;
  _ring[_next] = Entry{line, static_cast<float>(Time::RealSinceStart())};
  _next = (_next + 1) % MAX_CAPACITY;
}

std::string DebugLogsCollector::GetAsOneString() const {
  std::string text;
  for (size_t i = 0; i < MAX_CAPACITY; ++i) {
    // In a full ring, _next is the oldest entry: with 3, the order is 3 to 149, then 0 to 2.
    const std::optional<Entry>& entry = _ring[(_next + i) % MAX_CAPACITY];
    if (!entry) continue;
    const LogLine& line = entry->line;
    text += Format(line.stack.empty() ? "{0} {1} {2}\n" : "{0} {1} {2} S:{3}\n", line.level, entry->time, line.text,
                   SymbolisedStack(line.stack));
  }
  return text;
}
