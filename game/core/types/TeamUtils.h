#pragma once

#include "game/core/types/BattleTeam.h"
#include "game/core/types/ItemTypes.h"

// Teams and their skins. CCWearType::Shirts stores the skin for Swat, CCWearType::Pants the one for Terror.
namespace Utils {

bool IsCCWearTypeReservedForSkin(CCWearType wt);
bool IsSkinWearIsSkin(SkinWearType skinWearType);
bool IsWearMustContainDefault(CCWearType wt);
CCWearType GetWearByTeam(BattleTeam team);
SkinWearType GetSkinWearByTeam(BattleTeam team);
BattleTeam GetTeamByWear(CCWearType wearType);
BattleTeam GetTeamBySkinWear(SkinWearType skinWearType);
BattleTeam GetOpositeTeam(BattleTeam team);  // Swat if the team is None
SkinWearType ToSkinWearType(CCWearType wearType);
int ToArrayIndex(BattleTeam team);  // Swat 0, Terror 1, None -2

}  // namespace Utils
