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

// A part that is fitted to a weapon in battle.
struct BattleWeaponPart {
  explicit BattleWeaponPart(const battle::WeaponPartsDC& record);

  std::string SystemName;  // empty for one that the catalogue lacks
  WeaponPartType PartType = WeaponPartType::NONE;
  ::BattleAdditionalValues BattleAdditionalValues;
  engine::Ref<WeaponPartViewController> weaponPartView;  // set by the weapon's model
  bool WasDetached = false;                              // so that it may be put back
};

// A weapon's parts, one of a type, in the server's order.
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
