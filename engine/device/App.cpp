/*
 * Keeps the program's settings, measures its memory and restarts it on request. Start comes first,
 * because names, data folder and restart arguments are read from the settings it stores. A restart
 * has two steps: Restart sets a flag and quits the frame loop, then End starts the program again
 * when main is finished.
 */
#include "engine/device/App.h"

#include <SDL.h>
#include <malloc.h>
#include <unistd.h>

#include <algorithm>
#include <cstdlib>
#include <filesystem>
#include <fstream>

#include "engine/base/Log.h"
#include "engine/base/Time.h"
#include "engine/device/Heap.h"
#include "engine/device/Programs.h"
#include "engine/scene/FrameLoop.h"

namespace engine {

Event<> App::OnLowMemory;
Event<bool&> App::OnClosing;

namespace {

App::Settings settings;
bool isRestarting = false;
bool isMemoryLow = false;

// The desktop's folder for a program's own files. Creates it if necessary.
std::string DefaultDataFolder() {
  // An empty variable counts as unset, but SDL would take it for the root of the file system.
  const char* const home = std::getenv("XDG_DATA_HOME");
  if (home && !*home) unsetenv("XDG_DATA_HOME");
  char* path = SDL_GetPrefPath("", settings.identifier.c_str());
  // As a fallback, uses a folder in which nothing can be written, so that login secrets do not end up in some other
  // folder.
  const std::string folder = path ? path : "/dev/null/";
  SDL_free(path);
  return folder;
}

}  // namespace

void App::Start(Settings made) {
  ReturnLargeBlocks();
  settings = std::move(made);
  Log::SetSecretNames(settings.secretNames);
  // The default folder is only looked up and created when DataFolder is first called.
  if (settings.dataFolder.empty()) return;
  std::filesystem::create_directories(settings.dataFolder);
  if (!settings.dataFolder.ends_with('/')) settings.dataFolder += '/';
}

const std::string& App::Name() {
  return settings.name;
}
const std::string& App::Identifier() {
  return settings.identifier;
}
const std::string& App::Version() {
  return settings.version;
}
const std::string& App::DataFolder() {
  if (settings.dataFolder.empty()) settings.dataFolder = DefaultDataFolder();
  return settings.dataFolder;
}

App::MemoryUse App::Memory() {
  int64_t reservedPages = 0, residentPages = 0;
  std::ifstream("/proc/self/statm") >> reservedPages >> residentPages;
  const int64_t pageSize = sysconf(_SC_PAGESIZE);
  const struct mallinfo2 heap = mallinfo2();
  // Large blocks that malloc maps separately are not part of its arena, so they are added to both
  // numbers.
  return {.resident = residentPages * pageSize,
          .reserved = reservedPages * pageSize,
          .heapUsed = static_cast<int64_t>(heap.uordblks + heap.hblkhd),
          .heapReserved = static_cast<int64_t>(heap.arena + heap.hblkhd)};
}

double App::FreeMemoryShare() {
  std::ifstream file("/proc/meminfo");
  double all = 1, kilobytes = 0;
  // Reads a name, a number and the rest of the line, which may be empty because some entries have
  // no unit. The total precedes the available memory in this file.
  for (std::string name, unit; file >> name >> kilobytes && std::getline(file, unit);) {
    if (name == "MemTotal:") all = kilobytes;
    if (name == "MemAvailable:") return kilobytes / all;
  }
  return 1;
}

void App::WatchMemory() {
  static double nextCheck = 0;
  if (Time::RealSinceStart() < nextCheck) return;
  nextCheck = Time::RealSinceStart() + 10;
  // Two limits prevent repeated events when the share wavers. A fall to 4% raises the event, 7%
  // still counts as low, and only a check that finds at least 10% allows the next event.
  const bool isLow = FreeMemoryShare() < (isMemoryLow ? 0.1 : 0.05);
  if (isLow && !isMemoryLow) OnLowMemory();
  isMemoryLow = isLow;
}

bool App::Restart() {
  if (settings.arguments.empty()) return false;
  isRestarting = true;
  FrameLoop::Quit();
  return true;
}

void App::RemoveRestartOption(std::string_view option) {
  std::vector<std::string>& all = settings.arguments;
  const auto found = std::ranges::find(all, option);
  // Removes nothing if the option is missing, and only the option itself if no value follows it.
  all.erase(found, std::ranges::next(found, 2, all.end()));
}

int App::End(int exitCode) {
  if (isRestarting) RestartProgram(settings.arguments);
  return exitCode;
}

}  // namespace engine
