#include "engine/storage/FileErrors.h"

#include <algorithm>
#include <map>

#include "engine/base/Log.h"

namespace engine {

static std::map<std::string, std::string, std::less<>>& LoggedFaults() {
  static auto& logged = *new std::map<std::string, std::string, std::less<>>;
  return logged;
}

void FileErrors::Report(std::string_view name, std::string fault, std::string_view cause) {
  auto& logged = LoggedFaults();
  if (const auto known = logged.find(cause); known != logged.end()) fault = known->second;
  // Log each error only once. Otherwise, an error in one script would be logged again for each script that includes it.
  if (std::ranges::none_of(logged, [&](const auto& one) { return one.second == fault; })) Log::Error("{0}", fault);
  if (!cause.empty()) logged.emplace(cause, fault);
  logged[std::string(name)] = std::move(fault);
}

void FileErrors::Forget(std::string_view name) {
  auto& logged = LoggedFaults();
  if (const auto known = logged.find(name); known != logged.end()) logged.erase(known);
}

}  // namespace engine
