#pragma once

#include "backend/battle/fight/Fighter.h"
#include "game/net/battle/operations/UnitOperations.h"
#include "game/net/battle/state/BattleUnitDataContract.h"

namespace backend {

class Fight;

// Supplies on the map for the first fighter who reaches them.
class Supplies {
 public:
  explicit Supplies(Fight& fight) : _fight(fight) {}

  // --- For the modes, and for testers. AddProvision and AddCase return the id of the new unit, or 0 if the catalogue
  // does not contain the item.
  enum class Provision : uint8_t { Ammo = 1, HealthAndArmor, Grenade };
  int16_t AddProvision(Provision kind, const engine::Vec3& place, int grenade = 0);
  // The content of a supply case, which falls from the sky.
  enum class Content : uint8_t { Weapon = 1, Killstreak };
  int16_t AddCase(Content content, int item, const engine::Vec3& place);

  // --- Requests
  void PickProvision(Fighter& fighter, const battle::PickProvisionBattleUnitRequest& request);
  void TakeFromCase(Fighter& fighter, const battle::TakeSupplyCaseBattleUnitDropRequest& request);

 private:
  // Returns the supply with this id. Returns null if it does not exist or is too far away from the fighter.
  const battle::BattleUnitDataContract* FindNear(Fighter& fighter, BattleUnitType type, int16_t id) const;
  void RefillAmmo(Fighter& fighter) const;

  Fight& _fight;
};

}  // namespace backend
