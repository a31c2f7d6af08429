#pragma once

#include <string>

#include "game/core/types/BattleTeam.h"

class Wear;

// Skins, gloves, masks and backpacks that have no file in their asset group are made of the model of their name.

// Null where the catalogue has none.
const Wear* FindCatalogueWear(int itemID);

// Where the model of a skin stands, by the skin's path: "thirdlook/Japan", or "firstlook/Japan" for arms.
std::string FighterModelPath(std::string_view path);
// Reads the model below "Models/Fighters/" in these gloves now, so that a spawn need not. It may be missing. As a
// team's skin it is also read in the colours of the other side.
void PrepareFighterModel(const std::string& skin, const std::string& gloves, BattleTeam team = BattleTeam::None);
// What one of this team wears over his skin's own paints before the player's eyes: his side is blue to him and the
// other one red, like their markers, also where he fights for Terror.
std::string SidePaints(BattleTeam team, bool isEnemy);
// Both, of which either may be empty.
std::string PaintOver(const std::string& paints, const std::string& upper);
