#include "engine/storage/FileErrors.h"

#include <algorithm>
#include <map>

#include "engine/base/Log.h"

namespace engine {

static std::map<std::string, std::string, std::less<>>& ToldFaults() {
  static auto& told = *new std::map<std::string, std::string, std::less<>>;
  return told;
}

void FileErrors::Report(std::string_view name, std::string fault, std::string_view cause) {
  auto& told = ToldFaults();
  if (const auto known = told.find(cause); known != told.end()) fault = known->second;
  // All scripts that include a faulty one report the same error.
  if (std::ranges::none_of(told, [&](const auto& one) { return one.second == fault; })) Log::Error("{0}", fault);
  if (!cause.empty()) told.emplace(cause, fault);
  told[std::string(name)] = std::move(fault);
}

void FileErrors::Forget(std::string_view name) {
  auto& told = ToldFaults();
  if (const auto known = told.find(name); known != told.end()) told.erase(known);
}

}  // namespace engine
