#pragma once

#include <optional>

#include "engine/base/Event.h"
#include "game/core/types/BattleTeam.h"
#include "game/core/types/ItemTypes.h"
#include "game/core/types/WeaponState.h"

// This folder turns input actions into commands to a fighter, a spectator or a player in the tutorial.

enum class GrenadeSlotType : int32_t;
namespace engine {
class Component;
}

// The input controllers command the battle only through these interfaces. Implementations must derive from
// engine::Object, because the controllers keep a Ref to them.

struct ControlledWeapon {
  int SlotIndex = 0;  // counts from 0
  WeaponState CurrentState = WeaponState::ReadyToShooting;
  bool CanReload = false, IsCloseCombatWeapon = false, IsKillstreakWeapon = false;
};

// Commands to the local player. Movement, view, crouching and jumping are missing here, because the player's
// controllers read them from IBattleInputController.
class IControlledFighter {
 public:
  virtual ~IControlledFighter() = default;

  virtual bool IsDead() const = 0;
  virtual BattleTeam Team() const = 0;
  virtual bool IsBusy() const = 0;  // with a weapon, a booster, a grenade or the knife

  // --- shooting. The second button fires from the hip.
  virtual void OnFirstShotButtonInputStart() = 0;
  virtual void OnFirstShotButtonInputEnd() = 0;
  virtual void OnSecondShotButtonInputStart() = 0;
  virtual void OnSecondShotButtonInputEnd() = 0;
  virtual bool Zoom() const = 0;
  virtual void SetZoom(bool zoom) = 0;
  virtual bool IsAiming() const = 0;
  virtual void SetIsAiming(bool isAiming) = 0;
  // Cancels the shot of a weapon that aims while the fire button is held and fires when it is released. The zoom ends,
  // too, unless the aim button is held.
  virtual void CancelZoom() = 0;
  virtual bool TryLaunchColdWeaponForQuickShot() = 0;
  virtual void OnInputQuickShot() = 0;

  // --- weapons
  virtual std::optional<ControlledWeapon> CurrentWeapon() const = 0;
  virtual bool ChangeWeapon(int slot) = 0;  // `slot` counts from 1; returns false if the change was refused
  virtual void TryToStartReloading() = 0;
  virtual void Inspect() = 0;
  virtual void DropCurrentWeapon() = 0;
  virtual void PickDroppedWeapon(engine::Component* dropped) = 0;

  // --- gear
  virtual void TryDoLaunchGrenadeRequestSwing(GrenadeSlotType) = 0;
  virtual void TryFinishLaunchGrenadeSwing(GrenadeSlotType) = 0;
  virtual void PutGrenadeAway(GrenadeSlotType) = 0;  // cancels the throw
  virtual bool HasReadyToBlowRemoteExplosiveGrenades() const = 0;
  virtual void LaunchRemoteExplosiveGrenadeBlow(GrenadeSlotType) = 0;
  virtual void LaunchBooster() = 0;
  virtual void LaunchKillStreak(int index) = 0;  // `index` counts from 0
  virtual void TryPlaceBattleUnit() = 0;

  engine::Event<> OnWeaponReloadingFinishedEvent;
  engine::Event<const ControlledWeapon&> OnWeaponSwitchingHasBeenStartedEvent;
};

// Ignores all commands. Base class for spectators, who cannot fight.
class IdleFighter : public IControlledFighter {
 public:
  bool IsDead() const override { return false; }
  BattleTeam Team() const override { return BattleTeam::None; }
  bool IsBusy() const override { return false; }
  void OnFirstShotButtonInputStart() override {}
  void OnFirstShotButtonInputEnd() override {}
  void OnSecondShotButtonInputStart() override {}
  void OnSecondShotButtonInputEnd() override {}
  bool Zoom() const override { return false; }
  void SetZoom(bool) override {}
  bool IsAiming() const override { return false; }
  void SetIsAiming(bool) override {}
  void CancelZoom() override {}
  bool TryLaunchColdWeaponForQuickShot() override { return false; }
  void OnInputQuickShot() override {}
  std::optional<ControlledWeapon> CurrentWeapon() const override { return std::nullopt; }
  bool ChangeWeapon(int) override { return false; }
  void TryToStartReloading() override {}
  void Inspect() override {}
  void DropCurrentWeapon() override {}
  void PickDroppedWeapon(engine::Component*) override {}
  void TryDoLaunchGrenadeRequestSwing(GrenadeSlotType) override {}
  void TryFinishLaunchGrenadeSwing(GrenadeSlotType) override {}
  void PutGrenadeAway(GrenadeSlotType) override {}
  bool HasReadyToBlowRemoteExplosiveGrenades() const override { return false; }
  void LaunchRemoteExplosiveGrenadeBlow(GrenadeSlotType) override {}
  void LaunchBooster() override {}
  void LaunchKillStreak(int) override {}
  void TryPlaceBattleUnit() override {}
};

// Commands to a spectator.
class IControlledSpectator : public IdleFighter {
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
  ShotWithMainWeapon,
  Grenade,
  ChangeWeapon,
  LaunchRocketLauncherKillstreak,
  ShotWithRocketLauncher
};

// Commands to the battle's popups, killstreaks and mode, and the events to which the controllers react.
class IControlledBattle {
 public:
  virtual ~IControlledBattle() = default;

  virtual void ShowTabScorePopup() = 0;
  virtual void ShowGameMenuPopup() = 0;
  virtual void ShowChatPopup() = 0;
  virtual void SetIsSecondFireBtnPressed(bool isPressed) = 0;

  virtual void TryFinishKillstreak(int index) = 0;  // `index` counts from 0
  virtual bool IsBombMode() const = 0;
  virtual void SendBombRequest(BombRequest) = 0;

  virtual bool IsTutorialActive() const = 0;
  virtual TutorialStepKind CurrentTutorialStep() const = 0;

  engine::Event<> OnLocalPlayerKilled;
  engine::Event<engine::Component*> OnFoundDroppedWeaponEvent;  // the dropped weapon within the player's reach, or null
  engine::Event<KillStreakType> OnKillstreakHasBeenLaunchedEvent, OnKillstreakLaunchingHasBeenInterruptedEvent,
      OnKillstreakHasBeenActivatedEvent, OnKillstreakHasBeenFinishedEvent;
};
