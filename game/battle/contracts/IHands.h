#pragma once

namespace engine {
class SceneObject;
}
class BattleWeapon;
class IControllerProcessor;
class IFirstLookBattlePlayer;
struct PlayerMotionState;

// What the controllers of shots, the blade and boosters ask of a local body, however that body is seen.
class IHands {
 public:
  virtual ~IHands() = default;

  virtual IFirstLookBattlePlayer& Fighter() = 0;              // whose hands they are
  virtual const engine::SceneObject& ShotOrigin() const = 0;  // shots go along its forward axis
  virtual const PlayerMotionState& MotionState() const = 0;
  virtual void SetShooting(bool isShooting) = 0;  // that flag of the motion state

  // --- what has the hands
  virtual IControllerProcessor* controllerProcessor() const = 0;
  virtual bool IsInProcessorChanging() const = 0;
  virtual void PutWeaponAside() = 0;  // at once, for a grenade or a quick stroke
  virtual void ShowCurrentWeaponAfterTemporaryHiding() = 0;

  // --- the body tells everybody else
  virtual void StartWeaponReloading() = 0;
  virtual void OnWeaponReloadingHasFinishedCallback(BattleWeapon& weapon) = 0;
  virtual void OnWeaponSwitchingHasBeenFinished() = 0;
};
