#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/Event.h"

// This folder has the app, the device and its network, and platform services (store, accounts, adverts, notifications)
// with local replacements.

namespace engine {

// The running program.
class App {
 public:
  struct Settings {
    std::string name = "Game";
    std::string identifier = "game";  // the name of its data folder
    std::string version = "0";
    std::vector<std::string> secretNames;  // parameters and members whose values are masked in logs
    std::string dataFolder;                // for the player's own files; empty: the desktop's default folder
    std::vector<std::string> arguments;    // the command line of the process
  };
  static void Start(Settings settings);
  static const std::string& Name();
  static const std::string& Identifier();
  static const std::string& Version();
  static const std::string& DataFolder();  // exists, ends in "/"

  // The memory used by the process, in bytes.
  struct MemoryUse {
    int64_t resident = 0, reserved = 0;  // in physical memory, and in the whole address space
    int64_t heapUsed = 0, heapReserved = 0;
  };
  static MemoryUse Memory();
  static double FreeMemoryShare();  // memory available to programs, as a fraction of all memory
  // Raised when the machine runs out of memory. Handlers free caches and other data that can be loaded again.
  static Event<> OnLowMemory;
  static void WatchMemory();  // raises OnLowMemory if necessary; call it in each frame

  // Raised in each frame after the player has closed the window. A handler sets `isBusy` if something must still be
  // finished, such as a change that is being sent to a server. The program quits when no handler sets it, or after two
  // seconds.
  static Event<bool& /* isBusy */> OnClosing;

  // Quits the game. After main has ended, the process restarts with the same arguments. Returns false if that is not
  // possible.
  static bool Restart();
  // Removes an option and its value from these arguments.
  static void RemoveRestartOption(std::string_view option);
  // Call this at the end of main. Restarts the process if that was requested.
  static int End(int exitCode = 0);
};

}  // namespace engine
