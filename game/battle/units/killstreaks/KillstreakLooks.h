#pragma once

#include "game/battle/views/wear/WearSlotsControler.h"

class IBattlePlayer;

// How killstreaks change the looks of a fighter.
namespace KillstreakLooks {

using Costume = WearSlotsControler::Costume;

// Of a skin by its system name: `look` is "firstlook/" for the player's own arms, or "thirdlook/". Empty without it.
Costume Suit(const std::string& look, const std::string& skin);
// Read ahead, a suit costs no frame of the fight.
void PreloadSuit(const std::string& look, const std::string& skin);
Costume Disguise(const std::string& skin);

// Else of him are only seen his arms.
bool IsWhole(const IBattlePlayer& fighter);
// A whole fighter's suit is the model, and his disguise the paints: he may have both, and each ends by itself. Empty
// takes it off. His accessories are off meanwhile.
void Dress(const IBattlePlayer& fighter, std::string Costume::*part, const std::string& look);
// All that he has, also the shield in his hand; empty: none.
void DisguiseWeapons(const IBattlePlayer& fighter, const std::string& paints);
// A whole fighter's bones stand as those of this skin do; empty: as his own skin's.
void Build(const IBattlePlayer& fighter, const std::string& skin);

}  // namespace KillstreakLooks
