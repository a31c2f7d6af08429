#pragma once

#include <map>
#include <vector>

#include "game/profile/CCItem.h"

// Something that is fitted to a weapon.
class WeaponPart : public CCItem {
 public:
  // The kind of a part is also the weapon's slot for it.
  ENGINE_NESTED_ENUM(Type, uint8_t, NONE = 0, OPTIC = 1, MUZZLE = 2, UNDERBARREL = 3, MAGAZINE = 4, BUTT = 5, SKIN = 6,
                     TRINKET = 7, AMMO = 8, OPTIC_EXTEND = 255);

  CCItemType ItemType() const override { return CCItemType::WEAPON_PART; }

  Type PartType = Type::NONE;
  float Power = 0;  // points that it adds
};

// The parts of one weapon, one of each kind.
class WeaponPartSlot {
 public:
  // Null where no part is fitted.
  WeaponPart* operator[](WeaponPart::Type type) const {
    const auto found = _parts.find(type);
    return found == _parts.end() ? nullptr : found->second.Get();
  }
  void SetSlot(WeaponPart& part) { _parts[part.PartType] = &part; }

 private:
  std::map<WeaponPart::Type, engine::Ref<WeaponPart>> _parts;
};

class Weapon : public CCItem {
 public:
  CCItemType ItemType() const override { return CCItemType::WEAPON; }

  WeaponPartSlot IncludedPartsSlot;                    // what it comes with
  std::vector<engine::Ref<WeaponPart>> PossibleParts;  // what fits it
};
