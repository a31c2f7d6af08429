#pragma once

#include <cstdint>
#include <string>
#include <utility>
#include <variant>
#include <vector>

#include "engine/device/Service.h"

// One thing that happened, for statistics.
struct AnalyticEvent {
  using Value = std::variant<int64_t, double, std::string>;
  using Parameters = std::vector<std::pair<std::string, Value>>;
  std::string name;
  Parameters parameters;

  std::string ToString() const;  // one line of JSON
};

// A service outside of the game that counts what happens in it.
class EventSink {
 public:
  virtual ~EventSink() = default;
  virtual void SetUserId([[maybe_unused]] const std::string& userId) {}
  virtual void LogEvent([[maybe_unused]] const AnalyticEvent& event) {}
};
// How the game is played.
class AnalyticsSdk : public engine::Service<AnalyticsSdk>, public EventSink {
 public:
  // Whether the device has what the service needs; it may fetch what is missing.
  virtual void CheckDependencies(engine::Answer<> done) { engine::Reply(done, engine::kDone); }
};
// Where players come from. Its values are all texts.
class AttributionSdk : public engine::Service<AttributionSdk>, public EventSink {
 public:
  virtual void Start([[maybe_unused]] bool hasConsent) {}
};
