#include "game/ui/battle/panels/messages/FragSigns.h"

#include "engine/base/Log.h"
#include "engine/ui/Signs.h"
#include "game/battle/modes/score/FragKill.h"
#include "game/core/types/BattleUnitType.h"
#include "game/core/types/WeaponUtils.h"
#include "game/net/battle/events/CombatEvents.h"
#include "game/profile/catalogue/ShopManager.h"
#include "game/profile/items/Grenade.h"
#include "game/profile/items/KillStreak.h"
#include "game/profile/items/Weapon.h"

using namespace engine;

namespace {

constexpr const char* kSuicideSign = "Killicons_suicide";

std::string SignOr(std::string name) {
  return Signs::All().Find(name) ? name : kSuicideSign;
}

template <class List>
auto KillingItemIn(const List& items, const FragKill& frag) {
  return frag.KillerDamageSourceInnerID ? FindItem(items, *frag.KillerDamageSourceInnerID) : nullptr;
}

// Returns the name of the model's kill icon, else of its outline, else of the outline of its weapon class.
std::string SignNameOf(const Weapon& weapon) {
  for (const std::string& name : {Utils::GetFragSpriteName(weapon.ModelName), weapon.ModelName}) {
    if (Signs::All().Find(name)) return name;
  }
  return Format("class_{0}", weapon.WeaponType);
}

std::string GetKilledWeaponName(const FragKill& frag) {
  if (const Weapon* const weapon = KillingItemIn(ShopManager::Instance().Weapons, frag)) return SignNameOf(*weapon);
  const auto type = static_cast<WeaponType>(frag.KillerDamageSourceInnerType.value_or(0));
  switch (type) {
    case WeaponType::FLAMER:
      return "kill_FL_Flamethrower";
    case WeaponType::GATLING_GUN:
      return "kill_GG_MG0815";
    case WeaponType::HAND_GUN_SHIELD:
      return "kill_Shield";
    default:
      break;
  }
  const KillStreak* const usedKillstreak = FragSigns::KillstreakOfWeapon(frag);
  const std::string own = usedKillstreak ? "kill_" + usedKillstreak->SystemName : "";
  return Signs::All().Find(own) ? own : SignOr(Format("class_{0}", type));
}

std::string GetKilledRocketName(const FragKill& frag) {
  if (const KillStreak* const rocket = KillingItemIn(ShopManager::Instance().KillStreaks, frag))
    return "kill_" + rocket->SystemName;
  if (frag.KillerDamageSourceInnerID) {
    Log::Error(
        "[InGameFragMessageViewV2.GetSpriteName] Can't find shop killstreak to get its system name! KillstreakID={0}",
        *frag.KillerDamageSourceInnerID);
  } else {
    Log::Error(
        "[InGameFragMessageViewV2.GetSpriteName] Can't get KillerDamageSourceInnerID of killstreak to get its system "
        "name!");
  }
  return kSuicideSign;
}

std::string GetKilledGrenadeName(const FragKill& frag) {
  const Grenade* const grenade = KillingItemIn(ShopManager::Instance().Grenades, frag);
  return grenade ? Utils::GetFragSpriteName(grenade->SystemName) : "kill_Grenade";
}

std::string GetKilledBattleUnitName(const FragKill& frag) {
  if (!frag.KillerDamageSourceInnerType) return kSuicideSign;
  const auto type = static_cast<BattleUnitType>(*frag.KillerDamageSourceInnerType);
  switch (type) {
    case BattleUnitType::Turret:
      return "kill_TR_GatlingTurret";
    case BattleUnitType::Rocket:
      return GetKilledRocketName(frag);
    case BattleUnitType::Grenade:
      return GetKilledGrenadeName(frag);
    case BattleUnitType::RadioCar:
      return "kill_RCar";
    case BattleUnitType::PlaneBombingLineProjectile:
      return "kill_PlaneBombingLineProjectile";
    case BattleUnitType::RocketArtilleryProjectile:
      return "kill_RocketArtillery";
    case BattleUnitType::Dog:
      return "kill_Dog";
    case BattleUnitType::ClusterExplosiveGrenadeChild:
      return "kill_ClusterExplosiveGrenadeChild";
    case BattleUnitType::TurretMovable:
      return "kill_MiasTurret";
    case BattleUnitType::Copter:
    case BattleUnitType::CopterFlamer:
    case BattleUnitType::MGPlane:
    case BattleUnitType::RocketHoming:
    case BattleUnitType::WeaponPursuer:
      return Format("kill_{0}", type);
    default:
      Log::Warning("[SmallFragMessageItem.GetSpriteName] Unknown battle unit type '{0}'", type);
      return kSuicideSign;
  }
}

}  // namespace

std::string FragSigns::GetSpriteName(const FragKill& frag) {
  if (frag.IsSuicide()) return kSuicideSign;
  if (frag.PlayerHitZone == PlayerHitZone::NUTS) return "Killicons_nuts";
  if (frag.PlayerHitZone == PlayerHitZone::HEAD) return HEADSHOT_ICON_NAME;
  return GetCauseSpriteName(frag);
}

std::string FragSigns::GetCauseSpriteName(const FragKill& kill) {
  const FragKill frag = kill.WithLauncher();
  if (frag.KillerType == battle::KillerType::Weapon) return GetKilledWeaponName(frag);
  if (frag.KillerType == battle::KillerType::BattleUnit) return GetKilledBattleUnitName(frag);
  Log::Warning("[SmallFragMessageItem.GetSpriteName] Unknown killer type {0}", frag.KillerType);
  return kSuicideSign;
}

Sprite* FragSigns::Load(const std::string& spriteName) {
  if (Sprite* const sign = Signs::All().Find(spriteName)) return sign;
  Log::Error("Kill table frag item UISpriteData is null for sprite with name {0}", spriteName);
  return Signs::All().Find(kSuicideSign);
}

// The weapon of a killstreak has the killstreak's id as a negative number.
KillStreak* FragSigns::KillstreakOfWeapon(const FragKill& frag) {
  const int64_t id = frag.KillerDamageSourceInnerID.value_or(0);
  return FindItem(ShopManager::Instance().KillStreaks, static_cast<int>(-id));
}

Sprite* FragSigns::OfWeapon(const Weapon& weapon) {
  return Load(SignNameOf(weapon));
}
