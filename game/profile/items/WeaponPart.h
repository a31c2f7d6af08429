#pragma once

#include "game/profile/items/CCItem.h"

class Weapon;
struct JSON_WeaponPart;

// An attachment for weapons, such as an optic, a muzzle or a skin.
class WeaponPart : public CCItem {
 public:
  using Type = WeaponPartType;
  static constexpr int kSlots = 8;  // one for each type from OPTIC to AMMO

  WeaponPart() = default;
  // Weapons that the document names but the catalogue lacks are logged and ignored.
  WeaponPart(const JSON_WeaponPart& json, const ItemList<Weapon>& weapons);

  CCItemType ItemType() const override { return CCItemType::WEAPON_PART; }
  std::string ToString() const override;

  bool IsEquippedWithAnyWeapon() const;
  bool IsUsedByLocalUser() const override { return IsEquippedWithAnyWeapon(); }
  void EquipToLocalUser(bool) override {}  // no effect: parts are fitted to a single weapon, through the inventory
  // Marks the part as new or not new. If it is new, also marks the player's weapons that it fits.
  void ChangeNewAddedStatus(bool status) override;

  Type PartType = Type::NONE;
  std::vector<engine::Ref<Weapon>> AllowedWeapons;

  // --- Effects on the weapon
  float Power = 0;  // added to the displayed power
  float FireratePercent = 0;
  float DamagePercent = 0;
  float DamageAtDistancePercent = 0;
  float HeadDamage = 0;
  float ArmorPenetration = 0;
  float RangePoint = 0;  // metres
  float AccuracyPoint = 0;
  float PrecisionInMotionPercent = 0;
  float ZoomPoint = 0;  // magnification of the sight; 0: none
  float AimingTime = 0;
  float ReloadTimePercent = 0;
  float AmmoTotalPercent = 0;
  float AdditionalAmmo = 0;
  float MovementSpeed = 0;
  bool IsInvisibleForRadar = false;
};
