/*
 * Translates between teams and the wear types that hold their skins. One small table is searched
 * in both directions, and None is the answer when no row matches. The two skin checks are built on
 * these searches, so a change to the table reaches them as well.
 */
#include "game/core/types/TeamUtils.h"

#include "engine/base/Log.h"

using engine::Log;

namespace Utils {

// CCWearType and SkinWearType have the same numbers for the types that both contain, so the functions below cast one to
// the other.

constexpr struct TeamSkin {
  BattleTeam team;
  CCWearType wear;
} kTeamSkins[] = {{BattleTeam::Swat, CCWearType::Shirts}, {BattleTeam::Terror, CCWearType::Pants}};

bool IsCCWearTypeReservedForSkin(CCWearType wt) {
  return GetTeamByWear(wt) != BattleTeam::None;
}
bool IsSkinWearIsSkin(SkinWearType skinWearType) {
  return GetTeamBySkinWear(skinWearType) != BattleTeam::None;
}
bool IsWearMustContainDefault(CCWearType wt) {
  return wt == CCWearType::Gloves;
}

CCWearType GetWearByTeam(BattleTeam team) {
  for (const TeamSkin& skin : kTeamSkins) {
    if (skin.team == team) return skin.wear;
  }
  return CCWearType::None;
}
SkinWearType GetSkinWearByTeam(BattleTeam team) {
  return static_cast<SkinWearType>(GetWearByTeam(team));
}

BattleTeam GetTeamByWear(CCWearType wearType) {
  for (const TeamSkin& skin : kTeamSkins) {
    if (skin.wear == wearType) return skin.team;
  }
  return BattleTeam::None;
}
BattleTeam GetTeamBySkinWear(SkinWearType skinWearType) {
  // Skin types above Heads, such as Legs, have no counterpart in CCWearType; after the cast they
  // match no row and give None.
  return GetTeamByWear(static_cast<CCWearType>(skinWearType));
}

BattleTeam GetOpositeTeam(BattleTeam team) {
  return team == BattleTeam::Swat ? BattleTeam::Terror : BattleTeam::Swat;
}

SkinWearType ToSkinWearType(CCWearType wearType) {
  // The range excludes None, so passing None also logs an error.
  if (wearType >= CCWearType::Hats && wearType <= CCWearType::Heads) return static_cast<SkinWearType>(wearType);
  Log::Error("Unhandled convertation! type {0}", wearType);
  return SkinWearType::None;
}

int ToArrayIndex(BattleTeam team) {
  // The signed cast turns None from 255 into -1, hence -2; without it the result would be 254.
  // Check for a negative result before indexing.
  return static_cast<int8_t>(team) - 1;
}

}  // namespace Utils
