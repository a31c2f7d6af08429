#include "backend/battle/kits/Perks.h"

#include "backend/rules/Catalogue.h"
#include "engine/base/Math.h"
#include "engine/base/Parse.h"

using namespace engine;

namespace backend {

namespace {

using enum AbilityPropertyType;

constexpr struct {
  WeaponType type;
  AbilityPropertyType damage, range, reload, ammunition, protection;
} kWeaponPerks[] = {{WeaponType::ONE_HANDED_COLD_ARMS, ABILITY_DAMAGE_COLDARMS, ABILITY_WEAPON_MRANGE_COLDARMS, NONE,
                     NONE, ABILITY_DECDAMAGE_COLDARMS},
                    {WeaponType::TWO_HANDED_COLD_ARMS, ABILITY_DAMAGE_COLDARMS, ABILITY_WEAPON_MRANGE_COLDARMS, NONE,
                     NONE, ABILITY_DECDAMAGE_COLDARMS},
                    {WeaponType::HAND_GUN, ABILITY_DAMAGE_HANDGUN, ABILITY_WEAPON_MRANGE_HANDGUN,
                     ABILITY_RELOAD_HANDGUN, ABILITY_AMMO_HANDGUN, ABILITY_DECDAMAGE_HANDGUN},
                    {WeaponType::MACHINE_GUN, ABILITY_DAMAGE_MACHINEGUN, ABILITY_WEAPON_MRANGE_MACHINEGUN,
                     ABILITY_RELOAD_MACHINEGUN, ABILITY_AMMO_MACHINEGUN, ABILITY_DECDAMAGE_MACHINEGUN},
                    {WeaponType::SUB_MACHINE_GUN, ABILITY_DAMAGE_SUBMACHINEGUN, ABILITY_WEAPON_MRANGE_SUBMACHINEGUN,
                     ABILITY_RELOAD_SUBMACHINEGUN, ABILITY_AMMO_SUBMACHINEGUN, ABILITY_DECDAMAGE_SUBMACHINEGUN},
                    {WeaponType::GATLING_GUN, ABILITY_DAMAGE_GATLINGUN, ABILITY_WEAPON_MRANGE_GATLINGUN,
                     ABILITY_RELOAD_GATLINGUN, ABILITY_AMMO_GATLINGUN, ABILITY_DECDAMAGE_GATLINGUN},
                    {WeaponType::SHOT_GUN, ABILITY_DAMAGE_SHOTGUN, ABILITY_WEAPON_MRANGE_SHOTGUN,
                     ABILITY_RELOAD_SHOTGUN, ABILITY_AMMO_SHOTGUN, ABILITY_DECDAMAGE_SHOTGUN},
                    {WeaponType::SNIPER_RIFLE, ABILITY_DAMAGE_SNIPERRIFLE, ABILITY_WEAPON_MRANGE_SNIPERRIFLE,
                     ABILITY_RELOAD_SNIPERRIFLE, ABILITY_AMMO_SNIPERRIFLE, ABILITY_DECDAMAGE_SNIPERRIFLE}};

}  // namespace

Perks::Perks(const std::map<int, int>& ranks) {
  for (const auto& [id, rank] : ranks) {
    const JSON_Ability_Item* const ability = FindAbility(id, rank);
    if (!ability) continue;
    for (const auto& property : FromJson<std::vector<JSON_Ability_Property>>(ability->v))
      _values[static_cast<AbilityPropertyType>(property.t)] += ParseNumber<float>(property.v).value_or(0);
  }
}

float Perks::Number(AbilityPropertyType type) const {
  const auto value = _values.find(type);
  return value == _values.end() ? 0 : value->second;
}

void Perks::Improve(WeaponStats& weapon) const {
  weapon.headBonus += Share(ABILITY_DAMAGE_HEADSHOT);
  for (const auto& row : kWeaponPerks) {
    if (row.type != weapon.sent.Type) continue;
    weapon.bonus += Share(row.damage);
    const float reach = 1 + Share(row.range);
    weapon.sent.ShortRange *= reach;
    weapon.sent.MediumRange *= reach;
    weapon.sent.LongRange *= reach;
    weapon.sent.ReloadTime = RoundToInt(static_cast<float>(weapon.sent.ReloadTime) * (1 - Share(row.reload)));
    weapon.sent.MaxReservedAmmo =
        RoundToInt(static_cast<float>(weapon.sent.MaxReservedAmmo) * (1 + Share(row.ammunition)));
  }
}

void Perks::Improve(GrenadeStats& grenade) const {
  grenade.blast.bonus += Share(ABILITY_DAMAGE_GRENADE);
}

void Perks::ImproveBody(Gear& gear) const {
  gear.health += static_cast<int>(Number(ABILITY_HEALTH));
  gear.armour += static_cast<int>(Number(ABILITY_ARMOR));
  gear.healthForKill = static_cast<int>(Number(ABILITY_RESTORE_HEALTH_KILL));
  gear.protection.head += Share(ABILITY_DECDAMAGE_HEADSHOT);
  gear.protection.blasts += Share(ABILITY_DECDAMAGE_EXPLOSIVE_GRENADE);
  for (const auto& row : kWeaponPerks) gear.protection.byWeapon[row.type] += Share(row.protection);
}

}  // namespace backend
