#pragma once

#include <map>
#include <string>
#include <vector>

#include "engine/base/Enum.h"

namespace soak {

// The results of a run, on one screen.
struct Report {
  ENGINE_NESTED_ENUM(Check, uint8_t, Accounts, Pay, Leaks, Crashes, Errors, Stuck, Secrets);

  void Fail(Check check, std::string why) { failures[check].push_back(std::move(why)); }
  bool IsWell() const { return failures.empty(); }
  void Print() const;

  std::map<std::string, int> actions;
  std::map<Check, std::string> examined;  // for each check, a text that says what it has examined
  std::map<Check, std::vector<std::string>> failures;
};

}  // namespace soak
