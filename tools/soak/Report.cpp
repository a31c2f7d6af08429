/*
 * Formats the run's actions and the outcome of each examined check into one text, then writes it
 * to standard output at once.
 */
#include "tools/soak/Report.h"

#include <cstdio>

#include "engine/base/Format.h"

using namespace engine;

namespace soak {

void Report::Print() const {
  constexpr size_t kColumns = 3, kMaxFailures = 4;
  std::string text;
  size_t column = 0;
  for (const auto& [action, count] : actions) {
    // Breaks the line after every third action and after the last, so five actions give rows of
    // three and two.
    text += Format("{0,8} {1,-27}{2}", count, action, ++column % kColumns == 0 || column == actions.size() ? "\n" : "");
  }
  for (const auto& [check, what] : examined) {
    const auto failed = failures.find(check);
    text += Format("{0,-7}{1,-9}{2}\n", failed == failures.end() ? "ok" : "FAILED", check, what);
    if (failed == failures.end()) continue;
    const std::vector<std::string>& reasons = failed->second;
    for (size_t i = 0; i < std::min(reasons.size(), kMaxFailures); ++i) text += Format("{0,16}{1}\n", "", reasons[i]);
    // With six reasons, four are listed and this adds "and 2 more".
    if (reasons.size() > kMaxFailures) text += Format("{0,16}and {1} more\n", "", reasons.size() - kMaxFailures);
  }
  std::fputs(text.c_str(), stdout);
}

}  // namespace soak
