#pragma once

#include "backend/battle/kits/Dossier.h"
#include "backend/battle/kits/Gear.h"
#include "game/core/types/BattleTeam.h"

// Calculates a fighter's equipment from what he owns, the catalogue and the tuning. Has no state.
namespace backend::GearBuilder {

// Returns the fighter's equipment with this kit. Ignores items that the catalogue does not contain. If two items are
// for the same slot, only the first one counts. If the kit is missing or has no weapons, the fighter gets the default
// weapons. A kit has clothes for both teams, and he wears those for `team`.
Gear Equip(const OwnedGear& ownedGear, int kit, BattleTeam team, const UsedItems& used = {});

// Returns a weapon of the catalogue with its standard parts, for modes that give weapons to fighters. Returns nothing
// for an unknown id.
std::optional<WeaponStats> WeaponOf(int id);
// GrenadeOf returns a grenade without counts, and KillstreakOf a killstreak without a slot. Nothing for an unknown id.
std::optional<GrenadeStats> GrenadeOf(int id);
std::optional<KillstreakStats> KillstreakOf(int id);
// Returns the armour that this piece of clothing gives, or 0 for an unknown id.
int ArmourOf(int wear);

}  // namespace backend::GearBuilder
