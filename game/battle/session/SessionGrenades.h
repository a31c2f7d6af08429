#pragma once

#include "game/battle/contracts/Ids.h"

class BattleGrenade;
class BattleManager;
class IBattlePlayer;
namespace battle {
struct LaunchGrenadeBattleUnitResponse;
struct LaunchRemoteExplosiveBattleUnitBlowResponse;
struct PickGrenadeEvent;
struct ThrowGrenadeBattleUnitThrowTrajectoryResponse;
}  // namespace battle

// Handles the server's messages about grenades that fighters draw, throw, detonate and pick up. Functions whose
// parameter is a response are for the local player. Grenades in flight are battle units: see SessionUnits.
class SessionGrenades {
 public:
  explicit SessionGrenades(BattleManager& battle) : _battle(battle) {}

  void LaunchGrenadeBattleUnit(const battle::LaunchGrenadeBattleUnitResponse& response);
  void ThrowGrenadeBattleUnit(const battle::ThrowGrenadeBattleUnitThrowTrajectoryResponse& response);
  void LaunchRemoteExplosiveBattleUnitBlow(const battle::LaunchRemoteExplosiveBattleUnitBlowResponse& response);
  void LaunchGrenadeBattleUnitByThirdPerson(ActorId actorID, uint8_t grenadeSlotIndex);
  void LaunchRemoteExplosiveBattleUnitBlowByThirdPerson(ActorId actorID, uint8_t grenadeSlotIndex);
  void PickGrenade(const battle::PickGrenadeEvent& event);

 private:
  void PlayLaunchGrenadeSoundEffect(IBattlePlayer& bp, const BattleGrenade& gr) const;
  // Returns the local player's grenade in this slot. Null, and logs an error, if the slot is empty.
  BattleGrenade* OwnGrenade(const char* operation, uint8_t grenadeSlotIndex) const;

  BattleManager& _battle;  // owns this object
};
