#pragma once

#include "backend/battle/kits/Dossier.h"
#include "backend/battle/kits/Gear.h"
#include "game/core/types/BattleTeam.h"

// Calculates a fighter's equipment from what he owns, the catalogue and the tuning. Has no state.
namespace backend::GearBuilder {

// Returns the fighter's equipment with this kit. Ignores items that the catalogue lacks; of two for one slot, the first
// one counts. A missing kit, or one without weapons, gets the default weapons. `team` selects which of the two looks he
// wears.
Gear Equip(const OwnedGear& ownedGear, int kit, BattleTeam team, const UsedItems& used = {});

// A weapon of the catalogue with its standard parts, as modes hand it out. Nothing for an unknown id.
std::optional<WeaponStats> WeaponOf(int id);
// A grenade without counts, and a killstreak without a slot. Nothing for an unknown id.
std::optional<GrenadeStats> GrenadeOf(int id);
std::optional<KillstreakStats> KillstreakOf(int id);
// The armour of a wear; 0 for an unknown id.
int ArmourOf(int wear);

}  // namespace backend::GearBuilder
