#pragma once

namespace engine {
class SceneObject;
}
class BattleWeapon;
class IControllerProcessor;
class IFirstLookBattlePlayer;
struct PlayerMotionState;

// What the controllers of shots, melee attacks and boosters need from a local body, in first person or over the
// shoulder.
class IHands {
 public:
  virtual ~IHands() = default;

  virtual IFirstLookBattlePlayer& Fighter() = 0;              // the player whose hands these are
  virtual const engine::SceneObject& ShotOrigin() const = 0;  // shots follow its forward axis
  virtual const PlayerMotionState& MotionState() const = 0;
  virtual void SetShooting(bool isShooting) = 0;  // sets the SHOOTING flag of the motion state

  // --- The item or action that occupies the hands
  virtual IControllerProcessor* controllerProcessor() const = 0;
  virtual bool IsInProcessorChanging() const = 0;
  virtual void PutWeaponAside() = 0;  // hides the weapon without an animation, for a grenade or a quick melee attack
  virtual void ShowCurrentWeaponAfterTemporaryHiding() = 0;

  // --- Notifications
  virtual void StartWeaponReloading() = 0;
  virtual void OnWeaponReloadingHasFinishedCallback(BattleWeapon& weapon) = 0;
  virtual void OnWeaponSwitchingHasBeenFinished() = 0;
};
