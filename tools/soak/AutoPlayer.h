#pragma once

#include "engine/navigation/Navigation.h"

class BattleManager;

namespace soak {

// Fights with the keys and the mouse of one client, and takes it from a life to the next.
class AutoPlayer {
 public:
  // In each frame: lets go of everything, answers what covers the battle, or fights.
  void OnFrame();
  // No key stays down.
  static void Rest();

 private:
  void Fight(const BattleManager& battle);

  double _nextAnswer = 0;  // seconds on the real clock
  engine::NavPath _way;
};

}  // namespace soak
