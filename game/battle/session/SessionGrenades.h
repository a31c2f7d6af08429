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

// What the server says of the grenades that fighters draw, throw, set off and pick up. The answers are the local
// player's. Those that fly are battle units.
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
  BattleGrenade* OwnGrenade(const char* operation, uint8_t grenadeSlotIndex) const;  // or null, with an error

  BattleManager& _battle;  // which owns this
};
