#pragma once

#include <cstdint>
#include <string>

// What the game asks of the system that runs it. The store, asset packs, notifications, permissions, dialogs and
// vibration are services of their own, in engine/device/; each answers on the main thread and refuses where the device
// has no such thing.
class NativeController {
 public:
  // True: the game quits, and its process starts anew.
  static bool TryRestartActivity();
  static void CloseApp();

  static bool IsAppLaunchedOnChromebook();
  static int64_t GetFreeSpaceSize();  // bytes, where the player's files lie; 0 when the system does not tell
  static std::string GetFreeSpaceSizeReadable();
  static void UpdateCursorIcon();  // back to the system's own arrow

  // Every stored preference, one "key=value" a line, without the values that help to open the account.
  static std::string GetAllPlayerPrefs();
};
