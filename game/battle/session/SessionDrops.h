#pragma once

#include <optional>

#include "game/battle/contracts/Ids.h"
#include "game/battle/session/loading/LocalPlayerPickWeaponRequestController.h"

class BattleManager;
class BattleWeapon;
class DropWeaponBehaviour;
class IBattlePlayer;
namespace battle {
struct DroppedPickedWeaponsStateEvent;
struct PickDroppedWeaponEvent;
struct PickDroppedWeaponResponse;
}  // namespace battle
namespace engine {
class Dictionary;
}

// Handles the server's messages about weapons that fighters drop and pick up. The weapons on the ground belong to
// DroppedWeaponController.
class SessionDrops : public engine::Object {
 public:
  explicit SessionDrops(BattleManager& battle) : _battle(battle) {}

  void InitDroppedPickedWeapons(const battle::DroppedPickedWeaponsStateEvent& state);
  void DropWeapon(ActorId actorID, const engine::Dictionary& wpnData, bool isDroppedDueToWeaponReplacing);
  void PickDroppedWeapon(const battle::PickDroppedWeaponResponse& response);
  void PickDroppedWeaponForThirdLook(const battle::PickDroppedWeaponEvent& event);

  void OfferDroppedWeapon(DropWeaponBehaviour* found);  // `found`: the weapon within the local player's reach, or null
  LocalPlayerPickWeaponRequestController LocalPlayerPickWeaponRequestManager;

 private:
  BattleWeapon& CreateDropperBattleWeaponForPicking(const engine::Dictionary& wpnData, IBattlePlayer& owner,
                                                    std::optional<int16_t> loadedAmmo,
                                                    std::optional<int16_t> reservedAmmo);

  BattleManager& _battle;  // owns this object
};
