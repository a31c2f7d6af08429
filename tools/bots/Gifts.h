#pragma once

#include <string>
#include <vector>

#include "engine/base/Object.h"

class HeadlessGame;

// Gives the player the named killstreaks and grenades one after the other, and presses the keys that use them. The
// player cannot die meanwhile.
class Gifts : public engine::Object {
 public:
  Gifts(HeadlessGame& game, std::string_view names);  // "Turret,Dog,Smoke"

 private:
  void OnInput();

  HeadlessGame& _game;
  std::vector<std::string> _names;
  size_t _next = 0;
  float _givenAt = 0;
};
