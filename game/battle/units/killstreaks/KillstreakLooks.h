#pragma once

#include "game/battle/views/wear/WearSlotsControler.h"

class IBattlePlayer;

// How killstreaks change the appearance of a fighter.
namespace KillstreakLooks {

using Costume = WearSlotsControler::Costume;

// The costume for a skin's system name. `look` is "firstlook/" for the local player's arms, or "thirdlook/". Returns an
// empty costume if there is no such skin.
Costume Suit(const std::string& look, const std::string& skin);
// Loads the suit's model in advance, in the colours of both sides, so that the suit is visible at once.
void PreloadSuit(const std::string& look, const std::string& skin);
Costume Disguise(const std::string& skin);

// Whether the whole body is visible, and not only the first-person arms.
bool IsWhole(const IBattlePlayer& fighter);
// Applies a suit (`part` is `&Costume::model`) or a disguise (`&Costume::paints`) to a fighter whose whole body is
// visible. An empty `look` removes it. A fighter may wear both at the same time. While he wears one, his accessories
// are hidden.
void Dress(const IBattlePlayer& fighter, std::string Costume::*part, const std::string& look);
// Applies `paints` to all weapons of the fighter, and to a shield in the hand. If `paints` is empty, removes the
// disguise.
void DisguiseWeapons(const IBattlePlayer& fighter, const std::string& paints);
// Gives a fighter whose whole body is visible the bone proportions of this skin. If `skin` is empty, restores those of
// the fighter's own skin.
void Build(const IBattlePlayer& fighter, const std::string& skin);

}  // namespace KillstreakLooks
