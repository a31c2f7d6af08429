#pragma once

#include <optional>

#include "engine/base/Event.h"
#include "game/core/types/BattleTeam.h"
#include "game/core/types/ItemTypes.h"
#include "game/core/types/WeaponState.h"

// This folder turns input actions into what a fighter, a spectator or a pupil of the tutorial is asked to do.

enum class GrenadeSlotType : int32_t;
namespace engine {
class Component;
}

// All that the battle's input controllers ask of others. Whoever stands behind one of these is an engine::Object. What
// he does not override he cannot do: it does nothing, and answers false or none.

struct ControlledWeapon {
  int SlotIndex = 0;  // from 0
  WeaponState CurrentState = WeaponState::ReadyToShooting;
  bool CanReload = false, IsCloseCombatWeapon = false, IsKillstreakWeapon = false;
};

// The local player, with his shot, grenade and cold-weapon controllers. He reads moving, looking, crouching and jumping
// from IBattleInputController.
class IControlledFighter {
 public:
  virtual ~IControlledFighter() = default;

  virtual bool IsDead() const { return false; }
  virtual BattleTeam Team() const { return BattleTeam::None; }
  virtual bool IsBusy() const { return false; }  // with a weapon, a booster, a grenade or the knife

  // --- shooting. The second button fires from the hip.
  virtual void OnFirstShotButtonInputStart() {}
  virtual void OnFirstShotButtonInputEnd() {}
  virtual void OnSecondShotButtonInputStart() {}
  virtual void OnSecondShotButtonInputEnd() {}
  virtual bool Zoom() const { return false; }
  virtual void SetZoom(bool /*zoom*/) {}
  virtual bool IsAiming() const { return false; }
  virtual void SetIsAiming(bool /*isAiming*/) {}
  virtual void CancelZoom() {}  // drops a shot that zooms in by itself; a zoom by the aim button stays
  virtual bool TryLaunchColdWeaponForQuickShot() { return false; }
  virtual void OnInputQuickShot() {}

  // --- weapons
  virtual std::optional<ControlledWeapon> CurrentWeapon() const { return std::nullopt; }
  virtual bool ChangeWeapon(int /*slot, from 1*/) { return false; }  // never by force
  virtual void TryToStartReloading() {}
  virtual void Inspect() {}
  virtual void DropCurrentWeapon() {}
  virtual void PickDroppedWeapon(engine::Component* /*dropped*/) {}

  // --- gear
  virtual void TryDoLaunchGrenadeRequestSwing(GrenadeSlotType) {}
  virtual void TryFinishLaunchGrenadeSwing(GrenadeSlotType) {}
  virtual bool HasReadyToBlowRemoteExplosiveGrenades() const { return false; }
  virtual void LaunchRemoteExplosiveGrenadeBlow(GrenadeSlotType) {}
  virtual void LaunchBooster() {}
  virtual void LaunchKillStreak(int /*index, from 0*/) {}
  virtual void TryPlaceBattleUnit() {}

  engine::Event<> OnWeaponReloadingFinishedEvent;
  engine::Event<const ControlledWeapon&> OnWeaponSwitchingHasBeenStartedEvent;
};

// The player object of somebody who only watches.
class IControlledSpectator : public IControlledFighter {
 public:
  virtual void FollowNextPlayer() = 0;
  virtual void FollowPrevPlayer() = 0;
  virtual void UnfollowPlayer() = 0;
  virtual void ToggleViewType() = 0;
};

ENGINE_ENUM(BombRequest, uint8_t, DropBomb, PlantBombStarted, PlantBombInterrupted, DefuseBombStarted,
            DefuseBombInterrupted);
// The steps of the tutorial that change what the controls do.
enum class TutorialStepKind {
  Other,
  Overlook,
  Grenade,
  ChangeWeapon,
  LaunchRocketLauncherKillstreak,
  ShotWithRocketLauncher
};

// The battle around him: its mode, killstreaks, dropped weapons, display and tutorial.
class IControlledBattle {
 public:
  virtual ~IControlledBattle() = default;

  virtual void ShowTabScorePopup() {}
  virtual void ShowGameMenuPopup() {}
  virtual void ShowChatPopup() {}
  virtual void SetIsSecondFireBtnPressed(bool /*isPressed*/) {}

  virtual void TryFinishKillstreak(int /*index, from 0*/) {}
  virtual bool IsBombMode() const { return false; }
  virtual void SendBombRequest(BombRequest) {}

  virtual bool IsTutorialActive() const { return false; }
  virtual TutorialStepKind CurrentTutorialStep() const { return TutorialStepKind::Other; }

  engine::Event<> OnLocalPlayerKilled;
  engine::Event<engine::Component*> OnFoundDroppedWeaponEvent;  // the one within his reach, or null
  engine::Event<KillStreakType> OnKillstreakHasBeenLaunchedEvent, OnKillstreakLaunchingHasBeenInterruptedEvent,
      OnKillstreakHasBeenActivatedEvent, OnKillstreakHasBeenFinishedEvent;
};
