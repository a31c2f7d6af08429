#include <unordered_map>

#include "engine/base/Log.h"
#include "game/core/utils/Utils.h"

using engine::Log;

namespace Utils {

// --- teams and skins. CCWearType and SkinWearType number the common wears alike.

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
  switch (team) {
    case BattleTeam::Swat:
      return CCWearType::Shirts;
    case BattleTeam::Terror:
      return CCWearType::Pants;
    default:
      return CCWearType::None;
  }
}
SkinWearType GetSkinWearByTeam(BattleTeam team) {
  return static_cast<SkinWearType>(GetWearByTeam(team));
}

BattleTeam GetTeamByWear(CCWearType wearType) {
  switch (wearType) {
    case CCWearType::Shirts:
      return BattleTeam::Swat;
    case CCWearType::Pants:
      return BattleTeam::Terror;
    default:
      return BattleTeam::None;
  }
}
BattleTeam GetTeamBySkinWear(SkinWearType skinWearType) {
  return GetTeamByWear(static_cast<CCWearType>(skinWearType));
}

BattleTeam GetOpositeTeam(BattleTeam team) {
  return team == BattleTeam::Swat ? BattleTeam::Terror : BattleTeam::Swat;
}

SkinWearType ToSkinWearType(CCWearType wearType) {
  if (wearType >= CCWearType::Hats && wearType <= CCWearType::Heads) return static_cast<SkinWearType>(wearType);
  Log::Error("Unhandled convertation! type {0}", wearType);
  return SkinWearType::None;
}

int ToArrayIndex(BattleTeam team) {
  return static_cast<int8_t>(team) - 1;
}

// --- rules

std::string GetFragSpriteName(std::string_view systemName) {
  static const std::unordered_map<std::string_view, std::string_view> kShared = {
      {"MK2", "Grenade"},
      {"M26", "Grenade"},
      {"M14", "Grenade"},
      {"M67", "Grenade"},
      {"M61", "Grenade"},
      {"M61_Legendary", "Grenade"},
      {"M67_NewYear", "Grenade"},
      {"Halloween", "Grenade"},
      {"GG_M134B02", "GG_M134"},
      {"GG_M134B03", "GG_M134"},
      {"GL_Milkor_A", "GL_Milkor"},
      {"HG_GlockB01_S", "HG_Glock_S"},
      {"MG_AK47B06", "MG_AK47"},
      {"MG_AK47B07", "MG_AK47"},
      {"MG_AK47B08", "MG_AK47"},
      {"MG_AUG2_O", "MG_AUG1_O"},
      {"MG_AUG3_O", "MG_AUG1_O"},
      {"MG_AUG4_O", "MG_AUG1_O"},
      {"MG_M4_O", "MG_M4"},
      {"MG_UMP45D_O", "MG_UMP45D2_O"},
      {"MG_UMP45VKKS_O", "MG_UMP45D2_O"},
      {"OHCA_Candy2", "OHCA_Candy"},
      {"RL_RPG7B02", "RL_RPG7"},
      {"SR_ArcticB01", "SR_Arctic"},
      {"SR_SteyrB01", "SR_Steyr"},
      {"SR_Wildcat2", "SR_Wildcat1"},
  };
  const auto found = kShared.find(systemName);
  return "kill_" + std::string(found == kShared.end() ? systemName : found->second);
}

bool IsWeaponImpliesSniperOverlay(std::string_view modelName, WeaponType weaponType) {
  return weaponType == WeaponType::SNIPER_RIFLE || modelName == "MG_M1Carbine" || modelName == "SR_M1Garand";
}

}  // namespace Utils
