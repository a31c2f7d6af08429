#include <unordered_map>

#include "engine/base/Log.h"
#include "engine/render/Sprite.h"
#include "engine/render/Texture.h"
#include "game/core/utils/Ico.h"
#include "game/core/utils/Utils.h"
#include "game/profile/Weapon.h"
#include "game/profile/Wear.h"
#include "game/shop/ShopManager.h"

using engine::Log;

namespace Utils {

// --- pictures

namespace {

// Which kind of picture is taken from an icon: Ico::Texture2D or Ico::Sprite.
template <class Picture>
using PictureOf = Picture* (Ico::*)();

bool IsStub(const engine::Asset* picture) {
  return picture && picture->Name() == Ico::kStubName;
}

template <class Picture>
Picture* ParseForWear(Wear* w, PictureOf<Picture> pictureOf) {
  if (!w) return nullptr;
  Picture* picture = ((IsCCWearTypeReservedForSkin(w->WearType) ? w->IcoBig() : w->Ico()).*pictureOf)();
  if (IsStub(picture)) Log::Error("[Utis.ParseTextureForWear] Can't parse texture for wear {0}.", w->SystemName);
  return picture;
}

// A weapon that comes with a skin shows the skin.
template <class Picture>
Picture* ParseForWeapon(Weapon* w, PictureOf<Picture> pictureOf) {
  if (!w) return nullptr;
  Picture* picture = nullptr;
  if (WeaponPart* skin = w->IncludedPartsSlot[WeaponPart::Type::SKIN]) {
    picture = (skin->Ico().*pictureOf)();
    if (IsStub(picture)) picture = (skin->IcoBig().*pictureOf)();
  }
  if (!picture || IsStub(picture)) picture = (w->Ico().*pictureOf)();
  if (IsStub(picture)) Log::Error("[Utis.ParseTextureForWeapon] Can't parse texture for weapon {0}.", w->SystemName);
  return picture;
}

}  // namespace

bool IsStubTexture(const engine::Texture* t) {
  return IsStub(t);
}
bool IsStubSprite(const engine::Sprite* s) {
  return IsStub(s);
}

engine::Texture* ParseTextureForWear(Wear* w) {
  return ParseForWear(w, &Ico::Texture2D);
}
engine::Sprite* ParseSpriteForWear(Wear* w) {
  return ParseForWear(w, &Ico::Sprite);
}
engine::Texture* ParseTextureForWeapon(Weapon* w) {
  return ParseForWeapon(w, &Ico::Texture2D);
}
engine::Sprite* ParseSpriteForWeapon(Weapon* w) {
  return ParseForWeapon(w, &Ico::Sprite);
}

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

int GetSlotByWeaponType(WeaponType wt) {
  const auto& slots = ShopManager::Instance().WpnSlotToTypeBindDict;
  if (const auto found = slots.find(wt); found != slots.end()) return found->second;
  Log::Error("Have not slot for weapon type {0}", wt);
  return 0;
}

int GetAdditionalPowerByPart(const Weapon& selectedWeapon) {
  using Type = WeaponPart::Type;
  float sum = 0;
  for (const Type type : {Type::OPTIC, Type::AMMO, Type::MUZZLE, Type::MAGAZINE, Type::UNDERBARREL, Type::BUTT}) {
    std::optional<float> best;
    for (const auto& part : selectedWeapon.PossibleParts) {
      if (part->PartType == type && (!best || part->Power > *best)) best = part->Power;
    }
    sum += best.value_or(0);
  }
  return engine::RoundToInt(sum);
}

}  // namespace Utils
