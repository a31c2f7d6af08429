#pragma once

#include <string>
#include <vector>

#include "tools/viewer/Studio.h"

class FighterFigure;

// What a fighter carries in the pictures, by system names.
struct Equipment {
  std::string weapon = "MG_Badger";
  std::vector<std::string> parts;  // and a paint. The weapon goes without those that it has no slot for
  std::vector<std::string> wears;

  // These answer false where a name has no model.
  bool FitParts(engine::SceneObject& made) const;
  bool GiveTo(FighterFigure& figure) const;

  // A row of pictures of "Weapons/..." or "Wears/..." added to this equipment, on fighters in each of these skins: a
  // weapon from the side, in his hands and before his eyes, a wear from where it is seen best.
  bool DrawRow(Studio& studio, const std::string& model, const std::vector<std::string>& skins) const;
};
