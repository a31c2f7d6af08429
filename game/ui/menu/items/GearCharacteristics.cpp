#include "game/ui/menu/items/GearCharacteristics.h"

#include <algorithm>

#include "game/profile/items/BaseUpgrade.h"
#include "game/profile/items/KillStreak.h"
#include "game/profile/items/Wear.h"

namespace {

template <class Item>
struct ItemStat {
  float Item::*value;
  std::string_view term;
  TextFormat format = TextFormat::Number;
};

using enum TextFormat;
constexpr ItemStat<Wear> kWearStats[] = {
    {&Wear::Additional_Armor, "Items/txtArmor"},
    {&Wear::Additional_MovementSpeed, "Items/txtMovementSpeed", Percent},
    {&Wear::Additional_HeadshotProtection, "Items/txtHeadshotProtection", Percent},
    {&Wear::Additional_Health, "Items/txtHealth"},
    {&Wear::Additional_Grenades, "Items/txtGrenades"},
    {&Wear::Additional_ExplosionProtection, "Items/txtExplosionProtection", Percent},
    {&Wear::Additional_HeadDamage, "Items/txtHeadDamage", Percent},
    {&Wear::Additional_GrenadeDamage, "Items/txtGrenadeDamage", Percent},
    {&Wear::Additional_ArmorPenetration, "Items/txtArmorPenetration", Percent},
    {&Wear::Additional_DamageProtection, "Items/txtDamageProtection", Percent},
    {&Wear::Additional_MachineGunProtection, "Items/txtMachineGunProtection", Percent},
    {&Wear::Additional_SubMachineGunProtection, "Items/txtSubMachineGunProtection", Percent},
    {&Wear::Additional_GatlingGunProtection, "Items/txtGatlingGunProtection", Percent},
    {&Wear::Additional_ShotgunProtection, "Items/txtShotgunProtection", Percent},
    {&Wear::Additional_SniperRifleProtection, "Items/txtSniperRifleProtection", Percent},
    {&Wear::Additional_HandgunProtection, "Items/txtHandgunProtection", Percent},
    {&Wear::Additional_KnifeProtection, "Items/txtKnifeProtection", Percent},
    {&Wear::Additional_SubMachineGunDamage, "Items/txtSubMachineGunDamage", Percent},
    {&Wear::Additional_SniperRifleDamage, "Items/txtSniperRifleDamage", Percent},
    {&Wear::Additional_ShotgunDamage, "Items/txtShotgunDamage", Percent},
    {&Wear::Additional_GatlingGunDamage, "Items/txtGatlingGunDamage", Percent},
    {&Wear::Additional_MachineGunDamage, "Items/txtMachineGunDamage", Percent},
    {&Wear::Additional_HandgunDamage, "Items/txtHandgunDamage", Percent},
    {&Wear::Additional_KnifeDamage, "Items/txtKnifeDamage", Percent},
};
constexpr ItemStat<KillStreak> kKillStreakStats[] = {
    {&KillStreak::Range, "Items/txtRange", Meters},
    {&KillStreak::Damage, "Items/txtDamage"},
    {&KillStreak::Mobility, "Items/txtMobility", Percent},
    {&KillStreak::Ammo, "Items/txtAmmo"},
    {&KillStreak::Health, "Items/txtHealth"},
    {&KillStreak::Armor, "Items/txtArmor"},
    {&KillStreak::Strength, "Items/txtStrength"},
    {&KillStreak::DurationSec, "Items/txtDuration"},
};

template <class Item>
const Item& HighestLevelOf(const Item& item) {
  const auto* const top =
      item.Upgrade ? dynamic_cast<const Item*>(item.Upgrade->GetLastLevel().RewardShopItem.Get()) : nullptr;
  return top ? *top : item;
}

template <class Item, size_t kCount>
std::vector<ItemCharacteristic> RowsOf(const ItemStat<Item> (&stats)[kCount], const Item& item, const Item* other) {
  const Item& top = HighestLevelOf(item);
  std::vector<ItemCharacteristic> rows;
  for (const ItemStat<Item>& stat : stats) {
    const std::optional<float> compared = other ? std::optional(other->*stat.value) : std::nullopt;
    const float max = std::max({item.*stat.value, top.*stat.value, compared.value_or(0)});
    rows.push_back({stat.term, item.*stat.value, max, compared, stat.format});
    if (rows.back().IsEmpty() && max > 0) rows.back().text = "0";
  }
  return rows;
}

}  // namespace

std::vector<ItemCharacteristic> GearCharacteristics::Rows(const Wear& wear, const Wear* other) {
  return RowsOf(kWearStats, wear, other);
}

std::vector<ItemCharacteristic> GearCharacteristics::Rows(const KillStreak& killStreak, const KillStreak* other) {
  std::vector<ItemCharacteristic> rows = RowsOf(kKillStreakStats, killStreak, other);
  // Killstreaks with a gun, a sprayer or a blade have a range, all others a radius of effect.
  using enum KillStreakType;
  constexpr KillStreakType kGuns[] = {Turret,        HelicopterTurret, Copter,   MGPlane,
                                      WeaponPursuer, SnowStorm,        BioStorm, Samurai};
  if (std::ranges::find(kGuns, killStreak.KType) == std::end(kGuns)) rows.front().term = "Items/txtRadius";
  // 0 seconds mean that there is no time limit, so the difference would be misleading.
  if (killStreak.DurationSec == 0 || (other && other->DurationSec == 0)) rows.back().other.reset();
  return rows;
}

std::vector<ItemCharacteristic> GearCharacteristics::RowsWithCost(const KillStreak& killStreak,
                                                                  const KillStreak* other) {
  std::vector<ItemCharacteristic> rows = Rows(killStreak, other);
  rows.insert(rows.begin(), {"Items/txtStreakCost", static_cast<float>(killStreak.CostExecution)});
  return rows;
}
