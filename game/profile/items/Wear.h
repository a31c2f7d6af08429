#pragma once

#include <array>

#include "game/profile/items/ItemFamilies.h"

struct JSON_Wear;

// A piece of clothing or equipment. Items of the types Shirts and Pants are complete skins, one type for each team.
class Wear : public IUpgradableCCItem, public IPartOfAssemblage {
 public:
  Wear() = default;
  explicit Wear(const JSON_Wear& json);

  CCItemType ItemType() const override { return CCItemType::WEAR; }
  std::string ResourceMenuModelPath() const override;
  bool IsUsedByLocalUser() const override;
  void EquipToLocalUser(bool delayedRequest) override;
  bool Equals(const Wear* other) const { return other && other->ItemID == ItemID; }

  CCWearType WearType = CCWearType::Others;

  // --- Bonuses for the fighter
  float Additional_Armor = 0;
  float Additional_Health = 0;
  float Additional_MovementSpeed = 0;
  float Additional_Grenades = 0;

  // --- Protection against damage
  float Additional_DamageProtection = 0;
  float Additional_HeadshotProtection = 0;
  float Additional_ExplosionProtection = 0;
  float Additional_KnifeProtection = 0;
  float Additional_HandgunProtection = 0;
  float Additional_MachineGunProtection = 0;
  float Additional_GatlingGunProtection = 0;
  float Additional_ShotgunProtection = 0;
  float Additional_SniperRifleProtection = 0;
  float Additional_SubMachineGunProtection = 0;

  // --- Bonuses to the damage that the fighter causes
  float Additional_ArmorPenetration = 0;
  float Additional_HeadDamage = 0;
  float Additional_GrenadeDamage = 0;
  float Additional_KnifeDamage = 0;
  float Additional_HandgunDamage = 0;
  float Additional_MachineGunDamage = 0;
  float Additional_GatlingGunDamage = 0;
  float Additional_ShotgunDamage = 0;
  float Additional_SniperRifleDamage = 0;
  float Additional_SubMachineGunDamage = 0;
};

// All types of wears.
inline constexpr std::array CCWearTypeIEnumerable = {CCWearType::Hats,      CCWearType::Masks,  CCWearType::Gloves,
                                                     CCWearType::Shirts,    CCWearType::Pants,  CCWearType::Boots,
                                                     CCWearType::Backpacks, CCWearType::Others, CCWearType::Heads};
