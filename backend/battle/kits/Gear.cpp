#include "backend/battle/kits/Gear.h"

#include <algorithm>

using namespace battle;

namespace backend {

void Gear::Take(WeaponStats weapon) {
  const uint8_t slot = weapon.sent.WeaponSlot;
  KeepWeapons([slot](const WeaponStats& other) { return other.sent.WeaponSlot != slot; });
  const auto bySlot = [](const WeaponStats& other) { return other.sent.WeaponSlot; };
  const auto place = std::ranges::upper_bound(weapons, slot, {}, bySlot);
  kit.Weapons->insert(kit.Weapons->begin() + (place - weapons.begin()), {slot, weapon.sent});
  weapons.insert(place, std::move(weapon));
}

void Gear::KeepWeapons(const std::function<bool(const WeaponStats&)>& isMeant) {
  std::erase_if(weapons, [&](const WeaponStats& weapon) { return !isMeant(weapon); });
  KitWeaponsDC& slots = kit.Weapons.emplace();
  for (const WeaponStats& weapon : weapons) slots.emplace_back(weapon.sent.WeaponSlot, weapon.sent);
}

}  // namespace backend
