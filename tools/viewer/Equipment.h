#pragma once

#include <string>
#include <vector>

#include "tools/viewer/Studio.h"

class MenuCharacter;
class Puppet;

// What a fighter carries in the pictures, by system names.
struct Equipment {
  std::string weapon = "MG_Badger";
  std::vector<std::string> parts;  // and a paint. The weapon goes without those that it has no slot for
  std::vector<std::string> wears;

  // These answer false where a name has no model.
  bool FitParts(engine::SceneObject& made) const;
  bool Dress(engine::SceneObject& fighter) const;
  // A fighter in this skin who carries all this, or null: the battle's, and the menu's.
  Puppet* OnPuppet(const std::string& skin) const;
  MenuCharacter* OnMenuCharacter(const std::string& skin) const;

  // A row of pictures of "Weapons/..." or "Wears/..." added to this equipment, on fighters in each of these skins: a
  // weapon from the side, in his hands and before his eyes, a wear from where it is seen best.
  bool DrawRow(Studio& studio, const std::string& model, const std::vector<std::string>& skins) const;
};
