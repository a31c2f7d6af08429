#pragma once

#include <string_view>

#include "game/profile/items/ItemFamilies.h"

struct JSON_Grenade;

// The places for grenades in a kit.
ENGINE_ENUM(GrenadeSlotType, int32_t, None, Explosive, Tactical, Last);

class Grenade : public IConsumableCCItem {
 public:
  Grenade() = default;
  explicit Grenade(const JSON_Grenade& json);

  CCItemType ItemType() const override { return CCItemType::GRENADE; }
  std::string ToString() const override;
  bool IsUsedByLocalUser() const override;
  void EquipToLocalUser(bool delayedRequest) override;

  // For servers that name no type. Explosive, with an error, for a name that it does not know.
  static ::GrenadeType DetermineGrenadeTypeByItsSystemName(std::string_view systemName);

  ::GrenadeType GrenadeType = ::GrenadeType::None;
  GrenadeSlotType Slot = GrenadeSlotType::None;
  uint32_t Ammo = 0;  // how many a fighter may throw
  int Damage = 0;     // points
};
