#pragma once

#include <string>
#include <vector>

#include "tools/viewer/Studio.h"

class MenuCharacter;
class Puppet;

// The equipment of a fighter in the pictures, by system names.
struct Equipment {
  std::string weapon = "MG_Badger";
  std::vector<std::string> parts;  // may include a paint; parts without a slot on the weapon are left out
  std::vector<std::string> wears;

  // FitParts and Dress return false if a name has no model.
  bool FitParts(engine::SceneObject& made) const;
  bool Dress(engine::SceneObject& fighter) const;
  // Creates the battle's or the menu's fighter with this skin and equipment. Null if a name is unknown.
  Puppet* OnPuppet(const std::string& skin) const;
  MenuCharacter* OnMenuCharacter(const std::string& skin) const;

  // Draws a row of pictures of the model "Weapons/..." or "Wears/...", on a fighter in each of the skins: a weapon from
  // the side, in third person and in first person; a wear from its best side.
  bool DrawRow(Studio& studio, const std::string& model, const std::vector<std::string>& skins) const;
};
