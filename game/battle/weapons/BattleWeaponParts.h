#pragma once

#include <string>
#include <vector>

#include "engine/base/Object.h"
#include "game/battle/weapons/BattleAdditionalValues.h"
#include "game/core/types/ItemTypes.h"

namespace battle {
struct WeaponPartsDC;
}
class WeaponPartViewController;

// A part that is attached to a weapon in battle.
struct BattleWeaponPart {
  explicit BattleWeaponPart(const battle::WeaponPartsDC& record);

  std::string SystemName;  // empty if the catalogue does not have it
  WeaponPartType PartType = WeaponPartType::NONE;
  ::BattleAdditionalValues BattleAdditionalValues;
  engine::Ref<WeaponPartViewController> weaponPartView;  // set by the weapon's model
  bool WasDetached = false;                              // set by DetachWeaponPart, required by AttachWeaponPart
};

// The parts of a weapon in the server's order, at most one of each type.
class BattleWeaponParts {
 public:
  explicit BattleWeaponParts(const std::vector<battle::WeaponPartsDC>& records);

  BattleWeaponPart* Find(WeaponPartType type);
  const BattleWeaponPart* Optics() const;
  bool ContainsWeaponOptics() const { return Optics(); }
  auto begin() { return _parts.begin(); }
  auto end() { return _parts.end(); }
  auto begin() const { return _parts.begin(); }
  auto end() const { return _parts.end(); }

 private:
  std::vector<BattleWeaponPart> _parts;
};
