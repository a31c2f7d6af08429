/*
 * Samples the heap, handle and thread figures of this process as named numbers, and turns them
 * into one line of text and back. ToString writes the pairs in the order of the map's keys, and
 * Parse reads that same form.
 */
#include "backend/ProcessStats.h"

#include <filesystem>
#include <sstream>

#include "engine/base/Log.h"
#include "engine/device/App.h"

using namespace engine;

namespace backend {

namespace {

int64_t CountEntries(const char* folder) {
  // A default-constructed iterator is the end. Listing /proc/self/fd opens a descriptor of its
  // own, which is counted too.
  return std::distance(std::filesystem::directory_iterator(folder), {});
}

}  // namespace

ProcessStats ProcessStats::Collect() {
  return {{{"heapKB", App::Memory().heapUsed / 1024},
           {"handles", CountEntries("/proc/self/fd")},
           {"threads", CountEntries("/proc/self/task")}}};
}

std::string ProcessStats::ToString() const {
  std::string text;
  for (const auto& [name, count] : counts) text += Format(text.empty() ? "{0}={1}" : " {0}={1}", name, count);
  return text;
}

ProcessStats ProcessStats::Parse(std::string_view text) {
  ProcessStats stats;
  std::istringstream words{std::string(text)};
  // Skips blanks, then reads up to '=': "handles=12 heapKB=5310" gives two entries, and the loop
  // ends when no name is left.
  for (std::string name; std::getline(words >> std::ws, name, '=');) words >> stats.counts[name];
  return stats;
}

void ProcessStats::Log(std::string_view who) const {
  Log::Info("{0}{1} {2}", kLinePrefix, who, ToString());
}

}  // namespace backend
