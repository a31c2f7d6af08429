#pragma once

#include <string>

#include "game/core/types/BattleTeam.h"

class Wear;

// Creates skins, gloves, masks and backpacks from the model of their name, if there is no file in their asset group.

// Null if the catalogue does not have it.
const Wear* FindCatalogueWear(int itemID);

// Whether the model of a fighter shows this item. Boots, head gear and vests are only visible on their icons.
bool IsSeenOnFighter(const Wear& wear);

// The path of a skin's model. `path` is the skin's path: "thirdlook/Japan", or "firstlook/Japan" for the arms.
std::string FighterModelPath(std::string_view path);
// Loads the model below "Models/Fighters/" with these gloves in advance, so that no spawn has to wait for it. A missing
// model is ignored. For a team's skin, it also loads the variant in the other side's colours.
void PrepareFighterModel(const std::string& skin, const std::string& gloves, BattleTeam team = BattleTeam::None);
// The paints that recolour a team's skin to blue for a friend or red for an enemy, like the fighter's marker. Empty
// unless the local player is in the team Terror, because otherwise the skins have these colours already.
std::string SidePaints(BattleTeam team, bool isEnemy);
// The paints that recolour a killstreak's suit to blue for a friend. Empty for an enemy, because the suits are orange
// or red. Also empty without teams, where the local player's own skin is red, too.
std::string SuitPaints(BattleTeam team, bool isEnemy);
// Returns a skin for Model::Load that combines two paint files. `upper` overrides `paints`. Either path may be empty.
std::string PaintOver(const std::string& paints, const std::string& upper);
