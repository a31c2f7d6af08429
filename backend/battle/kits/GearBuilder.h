#pragma once

#include "backend/battle/kits/Dossier.h"
#include "backend/battle/kits/Gear.h"
#include "game/core/types/BattleTeam.h"

// From what somebody owns, the catalogue and the tuning to what he fights with. It keeps nothing and sends nothing.
namespace backend::GearBuilder {

// Items that the catalogue lacks are left out, and of two for one slot the later. A kit that he lacks, or that has no
// weapon, gets everybody's first weapons. The team says which of his two looks he wears.
Gear Equip(const OwnedGear& ownedGear, int kit, BattleTeam team, const UsedItems& used = {});

// A weapon of the catalogue as a mode hands it out: with the parts that it comes with. Nothing for an unknown id.
std::optional<WeaponStats> WeaponOf(int id);
// The same of a grenade, without its counts, and of a killstreak, without its slot.
std::optional<GrenadeStats> GrenadeOf(int id);
std::optional<KillstreakStats> KillstreakOf(int id);
// What a wear protects; 0 for an unknown id.
int ArmourOf(int wear);

}  // namespace backend::GearBuilder
