#pragma once

#include <optional>

#include "game/battle/contracts/Ids.h"

class BattleManager;
class BattleWeapon;
class IBattlePlayer;
class ThirdLookBattlePlayer;
enum class WeaponPartType : uint8_t;
namespace battle {
struct PickWeaponEvent;
struct ReloadWeaponResponse;
struct SwitchWeaponEvent;
struct WeaponAmmoData;
}  // namespace battle

// Handles the server's messages about weapons, melee weapons and boosters that fighters hold. Functions without an
// actor id are for the local player.
class SessionWeapons {
 public:
  explicit SessionWeapons(BattleManager& battle) : _battle(battle) {}

  using InterruptedReload = std::optional<battle::WeaponAmmoData>;
  void SwitchWeapon(const battle::SwitchWeaponEvent& event);
  // Returns the player to this slot, because the server has refused the switch.
  void HardSwitchWeapon(uint8_t wpnSlotIndex, const InterruptedReload& interrupted);
  void SwitchingWeaponByThirdPerson(const battle::SwitchWeaponEvent& event);
  void InterruptReloading(const InterruptedReload& interrupted);
  void ReloadWeapon(const battle::ReloadWeaponResponse& response);
  void ReloadWeaponByThirdPerson(ActorId actorID);

  void MakeSpecialShot(uint8_t wpnSlotIndex);
  void MakeSpecialShotForThirdLook(ActorId actorID, uint8_t wpnSlotIndex);
  void LaunchColdWeapon(bool isQuickShot);
  void DiscardLaunchColdWeapon(bool isQuickShot);
  void LaunchColdWeaponByThirdPerson(ActorId actorID, bool isQuickShot);
  void ActivateBooster(int16_t boosterID, std::optional<int16_t> boosterUsedCount);
  void ActivateBoosterForThirdLook(ActorId actorID);

  // Adds a weapon that the game mode gives to a player.
  void PickWeapon(const battle::PickWeaponEvent& event);
  void PickWeaponForThirdLook(const battle::PickWeaponEvent& event);
  void AttachWeaponPart(int weaponID, WeaponPartType partType, int whenAttachingWillFinish);
  void DetachWeaponPart(int weaponID, WeaponPartType partType, int whenDetachingWillFinish);

 private:
  void DrawForThirdLook(ThirdLookBattlePlayer& player, uint8_t slotIndex, std::optional<int> finishTime);
  BattleWeapon* CreatePickedWeapon(const battle::PickWeaponEvent& event, IBattlePlayer& owner);

  BattleManager& _battle;  // owns this object
};
