#pragma once

// Applies the web server's corrected and new texts to the built-in ones.
class LocUpdateManager {
 public:
  // Called at the end of every start-up, because merged texts are only kept in memory.
  static void UpdateLocalize();
};
