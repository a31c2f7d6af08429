#include "engine/device/App.h"

#include <SDL.h>
#include <malloc.h>
#include <unistd.h>

#include <filesystem>
#include <fstream>

#include "engine/device/Programs.h"
#include "engine/scene/FrameLoop.h"

namespace engine {

namespace {

App::Settings settings;
bool isRestarting = false;

// The desktop's place for a program's own files, made if it is not there.
std::string UsualDataFolder() {
  char* path = SDL_GetPrefPath("", settings.identifier.c_str());
  // Nothing can be written below the last one, so that no login secret ends up in some folder of other things.
  const std::string folder = path ? path : "/dev/null/";
  SDL_free(path);
  return folder;
}

}  // namespace

void App::Start(Settings made) {
  settings = std::move(made);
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
  if (settings.dataFolder.empty()) settings.dataFolder = UsualDataFolder();
  return settings.dataFolder;
}

App::MemoryUse App::Memory() {
  int64_t reservedPages = 0, residentPages = 0;
  std::ifstream("/proc/self/statm") >> reservedPages >> residentPages;
  const int64_t pageSize = sysconf(_SC_PAGESIZE);
  const struct mallinfo2 heap = mallinfo2();
  return {.resident = residentPages * pageSize,
          .reserved = reservedPages * pageSize,
          .heapUsed = static_cast<int64_t>(heap.uordblks + heap.hblkhd),
          .heapReserved = static_cast<int64_t>(heap.arena + heap.hblkhd)};
}

bool App::Restart() {
  if (settings.arguments.empty()) return false;
  isRestarting = true;
  FrameLoop::Quit();
  return true;
}

int App::End(int exitCode) {
  if (isRestarting) RestartProgram(settings.arguments);
  return exitCode;
}

}  // namespace engine
