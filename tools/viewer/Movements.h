#pragma once

#include <optional>
#include <string>
#include <vector>

#include "tools/viewer/Equipment.h"
#include "tools/viewer/Studio.h"

// Rows of pictures of what a fighter can do.
struct Movements {
  std::vector<std::string> names;  // those that begin with one of these; "all" are all
  std::string skin = "Ranger";
  Equipment equipment;
  bool isFirstLook = false;
  int pictures = 8;                  // in a row
  std::optional<engine::Vec2> view;  // yaw and pitch, in place of each movement's own
  bool showsBones = false;           // over the fighter, with the targets of his limbs
  bool isTraced = false;             // the log tells when his legs and hands change their states

  // False when there is no such movement, skin or weapon.
  bool Draw(Studio& studio) const;
  static std::string AllNames();

  bool DrawOwnView(Studio& studio) const;
  static std::string OwnViewNames();
};
