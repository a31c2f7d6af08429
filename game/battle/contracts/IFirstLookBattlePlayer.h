#pragma once

#include "game/battle/contracts/IBattlePlayer.h"
#include "game/battle/contracts/PlayerMotionState.h"

class BattleBooster;
class FirstLookGrenadesBattleUnitController;
class IBattle;
class IControlledFighter;
class IShotController;
class ISoldierController;
namespace battle {
struct GrenadeDC;
struct ShotAssistConfigDataContract;
struct ShotTarget;
}  // namespace battle
namespace engine {
class Camera;
}

// The player at this device: a fighter or a spectator.
class IFirstLookBattlePlayer : public IBattlePlayer {
 public:
  bool IsLocalPlayer() const final { return true; }

  virtual ISoldierController* SoldierController() const = 0;
  virtual IShotController* ShotController() const = 0;
  virtual engine::Camera* Camera() const = 0;  // the player's eyes, from which shots start

  // Null if the player cannot throw grenades.
  virtual FirstLookGrenadesBattleUnitController* GrenadesCtrl() const { return nullptr; }

  // Receives the commands of the input controller.
  virtual IControlledFighter& Controlled() = 0;

  // --- Called by the battle
  // Called once. `playerData` must have its ActorInfo, and the battle its game mode.
  virtual void Init(ActorId actorNr, const battle::PlayerDataDataContract& playerData,
                    const battle::ShotAssistConfigDataContract& sadc, IBattle& battle) = 0;
  virtual void AddToPool() = 0;  // cleans up when the battle is over
  virtual void Hit(const battle::ShotTarget& shotTarget) = 0;
  virtual void PickWeapon(BattleWeapon& weapon) = 0;  // takes a weapon granted by the server
  virtual void PickGrenade(uint8_t /*slotIndex*/, const battle::GrenadeDC&) {}
  // Like Kill, but the body falls in the next frame, so that the kill cam can follow it.
  virtual void KillSpawnDummyNextFrame(bool endGame, const engine::Vec3& shotImpulse, PlayerHitZone hz,
                                       battle::KillerType kt) = 0;
  virtual engine::SceneObject* DeathView() const = 0;  // the falling body, or null
  // Applies the server's reply to a reload request.
  virtual void ProcessReloadingData(int weaponID, int timeWhenReloadingWillBeFinished, int16_t loadedAmmo,
                                    int16_t reservedAmmo) = 0;

  // --- Movement. The setters return whether the flag has changed.
  virtual const PlayerMotionState& MotionState() const = 0;
  virtual bool SetPlayerMotionState(MotionStateType state, bool value) = 0;
  virtual bool SetInAirLocal(bool inAirLocal) = 0;

  // --- Values for the next spawn request
  uint8_t SelectedKitSlot = 1;
  std::optional<uint8_t> LastMainWpnSlotIndex;
  void ResetLastMainWpnSlotIndex() { LastMainWpnSlotIndex.reset(); }

  engine::Event<BattleWeapon&> OnWeaponShot, OnWeaponReloadingStartedEvent, OnWeaponReloadingDataProcessedEvent,
      OnWeaponReloadingInterruptedEvent, OnWeaponReloadingFinishedEvent, OnWeaponSwitchingHasBeenFinishedEvent;
  engine::Event<BattleWeapon&, int> OnWeaponSwitchingHasBeenStartedEvent;
  engine::Event<BattleBooster&> OnLaunchBooster;
  engine::Event<> OnChangeProcessor;  // another controller has taken the hands
  engine::Event<> OnReturnWeapon;     // the weapon is raised again after another controller had the hands
};
