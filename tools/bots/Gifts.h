#pragma once

#include <string>
#include <vector>

#include "engine/base/Object.h"

class HeadlessGame;

// Brings the player one killstreak or grenade after the other, by its name, and has him use it with his keys. He cannot
// die meanwhile.
class Gifts : public engine::Object {
 public:
  Gifts(HeadlessGame& game, std::string_view names);  // "Turret,Dog,Smoke"

 private:
  void OnInput();

  HeadlessGame& _game;
  std::vector<std::string> _names;
  size_t _next = 0;
  float _since = 0;
};
