#pragma once

#include <string_view>

#include "game/profile/items/ItemFamilies.h"

struct JSON_Grenade;

// The slots for grenades in a kit.
ENGINE_ENUM(GrenadeSlotType, int32_t, None, Explosive, Tactical, Last);

class Grenade : public IConsumableCCItem {
 public:
  Grenade() = default;
  explicit Grenade(const JSON_Grenade& json);

  CCItemType ItemType() const override { return CCItemType::GRENADE; }
  std::string ToString() const override;
  bool IsUsedByLocalUser() const override;
  void EquipToLocalUser(bool delayedRequest) override;

  // Derives the type of a grenade from its name, for servers that do not send a type. Returns Explosive and logs an
  // error if the name is unknown.
  static ::GrenadeType DetermineGrenadeTypeByItsSystemName(std::string_view systemName);

  ::GrenadeType GrenadeType = ::GrenadeType::None;
  GrenadeSlotType Slot = GrenadeSlotType::None;
  uint32_t Ammo = 0;  // maximum number of throws per life
  int Damage = 0;     // damage points
};
