#pragma once

#include <cstdint>
#include <string>

// Functions of the operating system. The store, asset packs, notifications, permissions, dialogs and vibration have
// services of their own in engine/device/, which call back on the main thread and report a failure where the device
// lacks the feature.
class NativeController {
 public:
  // Quits the game, and starts it again as a new process. Returns false if this is impossible.
  static bool TryRestartActivity();
  static void CloseApp();

  static bool IsAppLaunchedOnChromebook();
  static int64_t GetFreeSpaceSize();  // free bytes on the drive with the player's files; 0 if unknown
  static std::string GetFreeSpaceSizeReadable();
  static void UpdateCursorIcon();  // restores the system's default cursor

  // All stored preferences as "key=value" lines, without values that could be used to log in.
  static std::string GetAllPlayerPrefs();
};
