#pragma once

#include "engine/navigation/Navigation.h"

class BattleManager;

namespace soak {

// Plays battles with the keys and the mouse of one client: fights, respawns, and closes popups.
class AutoPlayer {
 public:
  // Call it in each frame. Releases all keys, then closes popups or fights.
  void OnFrame();
  // Releases all keys.
  static void Rest();

 private:
  void Fight(const BattleManager& battle);

  double _nextAnswer = 0;  // seconds on the real clock
  engine::NavPath _way;
};

}  // namespace soak
