#pragma once

#include "game/core/types/BattleTeam.h"
#include "game/core/types/ItemTypes.h"

// Teams and their skins: the wear type Shirts carries the skin of Swat, Pants that of Terror.
namespace Utils {

bool IsCCWearTypeReservedForSkin(CCWearType wt);
bool IsSkinWearIsSkin(SkinWearType skinWearType);
bool IsWearMustContainDefault(CCWearType wt);
CCWearType GetWearByTeam(BattleTeam team);
SkinWearType GetSkinWearByTeam(BattleTeam team);
BattleTeam GetTeamByWear(CCWearType wearType);
BattleTeam GetTeamBySkinWear(SkinWearType skinWearType);
BattleTeam GetOpositeTeam(BattleTeam team);  // Swat for None
SkinWearType ToSkinWearType(CCWearType wearType);
int ToArrayIndex(BattleTeam team);  // Swat 0, Terror 1, None -2

}  // namespace Utils
