#pragma once

#include <cstdint>
#include <optional>
#include <string>

#include "game/battle/contracts/ILookController.h"

namespace engine {
class SceneObject;
}
class IBattleInputController;
class IFirstLookBattlePlayer;
struct SoldierControlSettings;

enum class MoveBlocker : uint8_t { Bomb, SteeredUnit, Round, Training };

// Movement and view of a local body. The zoom events are those of its look controller.
class ISoldierController : public ZoomEvents {
 public:
  virtual ~ISoldierController() = default;

  virtual IFirstLookBattlePlayer& LocalPlayer() const = 0;
  virtual IBattleInputController* InputCtrl() const = 0;  // null until the battle has created it

  // --- Life cycle, called by the body
  virtual void Spawn(const engine::Vec3& position, const engine::Vec3& rotation) = 0;
  virtual void CustomUpdate() = 0;
  virtual void Kill() = 0;
  // Adds or releases a blocker. The player cannot move until every blocker has been released, or until the next spawn.
  virtual void BlockMoveController(MoveBlocker who, bool block) = 0;
  virtual void BlockLookController(bool block) = 0;
  virtual void SetSoldierCamerasEnabled(bool wpnCamera, bool mainCamera) = 0;

  // --- Movement
  virtual const SoldierControlSettings& Settings() const = 0;  // speeds and jump height
  virtual void UpdateSpeed(std::optional<float> speed, std::optional<float> crouchSpeed, std::optional<float> runSpeed,
                           std::optional<float> sprintSpeed) = 0;
  virtual void UpdateSpeedMultiplier(float totalSpeedMultiplier) = 0;  // applies until the player dies
  virtual bool IsRunning() const = 0;
  virtual bool IsSprinting() const = 0;
  virtual const std::string& ColliderTag() const = 0;  // tag of the ground below the player
  // The position sent to the server. The body may be shown at a slightly earlier one.
  virtual engine::Vec3 CalculatorPosition() const = 0;
  // The orientation sent to the server. x: the normalised pitch, 0 is up, 0.5 level, at most 0.96; y: the yaw in
  // degrees.
  virtual engine::Vec3 Orientation() const = 0;
  virtual void SetOrientation(const engine::Vec3& yawAndPitch) = 0;  // turns the body to the yaw x, in degrees
  virtual void OnDoubleTapJump() = 0;           // called when the player has tapped the screen twice to jump
  engine::Event<bool> OnSprintBtnStateChanged;  // the argument: whether to show the sprint button

  // --- View; documented in ILookController
  virtual ILookController* LookController() const = 0;
  virtual engine::AudioSource* AudioSource() const = 0;
  virtual engine::Camera* MainCamera() const = 0;
  virtual engine::Camera* WeaponCamera() const = 0;
  virtual engine::SceneObject* ShootingOrigin() const = 0;  // object of the main camera
  virtual std::unique_ptr<engine::Texture> GetCapturedView(int screenWidth, int screenHeight) = 0;
  virtual ZoomState zoomState() const = 0;
  virtual bool IsZoomingIn() const = 0;
  virtual bool IsCanHitTarget() const = 0;
  virtual void SetAimInput(bool aim) = 0;
  virtual void ResetLookAutoAimProperties() = 0;
  virtual void SetWeapon(BattleWeapon& weapon) = 0;
  virtual void Shot(int systemNameHash, WeaponType wt, BaseWeaponViewController& viewCtrl, float shotProgres) = 0;
  virtual void Shot(int durationMSec, int systemNameHash, WeaponType wt, BaseWeaponViewController& viewCtrl,
                    float shotingTime) = 0;
  virtual void ExplosionShake(float power) = 0;
};
