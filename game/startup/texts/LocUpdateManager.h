#pragma once

// Lays the texts that the web server has corrected or added over those that came with the game.
class LocUpdateManager {
 public:
  // At the end of every start-up: merged texts live in memory only.
  static void UpdateLocalize();
};
