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

// The legs and eyes of a local body. Its zoom events are those of its look controller.
class ISoldierController : public ZoomEvents {
 public:
  virtual ~ISoldierController() = default;

  virtual IFirstLookBattlePlayer& LocalPlayer() const = 0;
  virtual IBattleInputController* InputCtrl() const = 0;  // null until the battle has made it

  // --- a life, as the body leads it
  virtual void Spawn(const engine::Vec3& position, const engine::Vec3& rotation) = 0;
  virtual void CustomUpdate() = 0;
  virtual void Kill() = 0;
  // The player stands still until the last blocker lets him go, or until his next life.
  virtual void BlockMoveController(MoveBlocker who, bool block) = 0;
  virtual void BlockLookController(bool block) = 0;
  virtual void SetSoldierCamerasEnabled(bool wpnCamera, bool mainCamera) = 0;

  // --- moving
  virtual const SoldierControlSettings& Settings() const = 0;  // speeds and jump
  virtual void UpdateSpeed(std::optional<float> speed, std::optional<float> crouchSpeed, std::optional<float> runSpeed,
                           std::optional<float> sprintSpeed) = 0;
  virtual void UpdateSpeedMultiplier(float totalSpeedMultiplier) = 0;  // until he dies
  virtual bool IsRunning() const = 0;
  virtual bool IsSprinting() const = 0;
  virtual const std::string& ColliderTag() const = 0;  // of the ground under his feet
  // Where the server has him. The body may show him a little earlier.
  virtual engine::Vec3 CalculatorPosition() const = 0;
  // As it is sent. x: the pitch, from 0 (straight up) over 0.5 to 0.96; y: the heading in degrees.
  virtual engine::Vec3 Orientation() const = 0;
  virtual void SetOrientation(const engine::Vec3& yawAndPitch) = 0;  // turns the body by x degrees
  // For the display: a double tap on the screen jumps, and the sprint button is there while he runs.
  virtual void OnDoubleTapJump() = 0;
  engine::Event<bool> OnSprintBtnStateChanged;

  // --- looking; ILookController says more
  virtual ILookController* LookController() const = 0;
  virtual engine::AudioSource* AudioSource() const = 0;
  virtual engine::Camera* MainCamera() const = 0;
  virtual engine::Camera* WeaponCamera() const = 0;
  virtual engine::SceneObject* ShootingOrigin() const = 0;  // the main camera's object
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
