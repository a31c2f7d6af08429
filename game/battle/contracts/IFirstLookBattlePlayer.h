#pragma once

#include "game/battle/contracts/IBattlePlayer.h"

class BattleBooster;
class IShotController;
class ISoldierController;
namespace engine {
class Camera;
}

// The player at this device: a fighter, or a spectator.
class IFirstLookBattlePlayer : public IBattlePlayer {
 public:
  bool IsLocalPlayer() const final { return true; }

  virtual ISoldierController* SoldierController() const = 0;
  virtual IShotController* ShotController() const = 0;
  virtual engine::Camera* Camera() const = 0;  // his eyes, from which he also shoots

  // --- What his next spawn request asks for
  uint8_t SelectedKitSlot = 1;
  std::optional<uint8_t> LastMainWpnSlotIndex;
  void ResetLastMainWpnSlotIndex() { LastMainWpnSlotIndex.reset(); }

  engine::Event<BattleWeapon&> OnWeaponShot, OnWeaponReloadingStartedEvent, OnWeaponReloadingDataProcessedEvent,
      OnWeaponReloadingInterruptedEvent, OnWeaponReloadingFinishedEvent, OnWeaponSwitchingHasBeenFinishedEvent;
  engine::Event<BattleWeapon&, int> OnWeaponSwitchingHasBeenStartedEvent;
  engine::Event<BattleBooster&> OnLaunchBooster;
  engine::Event<> OnChangeProcessor;  // another controller has taken over his hands
  engine::Event<> OnReturnWeapon;     // it is up again after one had them
};
