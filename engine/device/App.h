#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "engine/base/Event.h"

// This folder is the machine under the game: the app, the device and its network, and a platform's services (store,
// accounts, adverts, notifications) with their local stand-ins.

namespace engine {

// The running program.
class App {
 public:
  struct Settings {
    std::string name = "Game";
    std::string identifier = "game";  // names its data folder
    std::string version = "0";
    std::vector<std::string> secretNames;  // of the parameters and members whose values no log may show
    std::string dataFolder;                // where the player's own files lie; empty: the desktop's usual place
    std::vector<std::string> arguments;    // of the process
  };
  static void Start(Settings settings);
  static const std::string& Name();
  static const std::string& Identifier();
  static const std::string& Version();
  static const std::string& DataFolder();  // exists, ends in "/"

  // What the process takes, in bytes.
  struct MemoryUse {
    int64_t resident = 0, reserved = 0;  // really in memory, and set aside in all
    int64_t heapUsed = 0, heapReserved = 0;
  };
  static MemoryUse Memory();
  static double FreeMemoryShare();  // what programs may still take, of all that the machine has
  // The machine runs out of memory: whoever keeps what can be had again lets go of it.
  static Event<> OnLowMemory;
  static void WatchMemory();  // the program calls it each frame

  // The player closes the game's window. Whoever has something to finish, such as a change that a server must hear of,
  // says so; this is raised each frame until nobody does, or for two seconds.
  static Event<bool& /* isBusy */> OnClosing;

  // Quits the game; once main has ended it, the process starts anew with the same arguments. False when it cannot.
  static bool Restart();
  // The last call of main: starts the process anew if that was asked for.
  static int End(int exitCode = 0);
};

}  // namespace engine
