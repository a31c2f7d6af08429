#pragma once

#include <optional>
#include <string>
#include <vector>

#include "tools/viewer/Equipment.h"
#include "tools/viewer/Studio.h"

// Draws rows of pictures of a fighter's movements.
struct Movements {
  std::vector<std::string> names;  // prefixes of the names of the movements; "all" selects all
  std::string skin = "Ranger";
  Equipment equipment;
  bool isFirstLook = false;
  int pictures = 8;                  // number of pictures in each row
  std::optional<engine::Vec2> view;  // yaw and pitch in degrees; none: the movement's own
  bool showsBones = false;           // draws the bones and the IK targets over the fighter
  bool isTraced = false;             // logs the state changes of legs and hands

  // Returns false if the movement, skin or weapon does not exist.
  bool Draw(Studio& studio) const;
  static std::string AllNames();

  bool DrawOwnView(Studio& studio) const;
  static std::string OwnViewNames();
};
