#include "engine/device/Programs.h"

#include <fcntl.h>
#include <spawn.h>
#include <sys/wait.h>
#include <unistd.h>

#include <cstdlib>
#include <filesystem>

#include "engine/base/Log.h"

namespace engine {

std::vector<char*> ToArgv(std::vector<std::string>& arguments) {
  std::vector<char*> pointers;
  for (std::string& argument : arguments) pointers.push_back(argument.data());
  pointers.push_back(nullptr);
  return pointers;
}

bool HasProgram(const std::string& name) {
  const char* path = std::getenv("PATH");
  for (std::string_view rest = path ? path : ""; !rest.empty();) {
    const size_t end = std::min(rest.find(':'), rest.size());
    if (access((std::filesystem::path(rest.substr(0, end)) / name).c_str(), X_OK) == 0) return true;
    rest.remove_prefix(std::min(end + 1, rest.size()));
  }
  return false;
}

bool StartProgram(std::vector<std::string> arguments) {
  // The processes that were started. Each call removes those that have ended, which would otherwise remain as zombies.
  static std::vector<pid_t> started;
  std::erase_if(started, [](pid_t id) { return waitpid(id, nullptr, WNOHANG) != 0; });

  // The program may run longer than the game, so it does not inherit the terminal and open files.
  posix_spawn_file_actions_t files;
  posix_spawn_file_actions_init(&files);
  for (int file = 0; file < 3; ++file) posix_spawn_file_actions_addopen(&files, file, "/dev/null", O_RDWR, 0);
  posix_spawn_file_actions_addclosefrom_np(&files, 3);
  posix_spawnattr_t attributes;
  posix_spawnattr_init(&attributes);
  posix_spawnattr_setflags(&attributes, POSIX_SPAWN_SETSID);

  pid_t id = 0;
  const int error =
      posix_spawnp(&id, arguments.front().c_str(), &files, &attributes, ToArgv(arguments).data(), environ);
  posix_spawn_file_actions_destroy(&files);
  posix_spawnattr_destroy(&attributes);
  if (error) {
    Log::Error("[Programs] Cannot start '{0}': {1}", arguments.front(), std::strerror(error));
    return false;
  }
  started.push_back(id);
  return true;
}

void RestartProgram(std::vector<std::string> arguments) {
  close_range(3, ~0u, CLOSE_RANGE_CLOEXEC);
  execv("/proc/self/exe", ToArgv(arguments).data());
  Log::Error("[Programs] Cannot start the game anew: {0}", std::strerror(errno));
}

}  // namespace engine
