#pragma once

#include <memory>

#include "engine/base/Event.h"
#include "engine/base/Math.h"
#include "game/battle/contracts/ZoomState.h"
#include "game/core/types/WeaponType.h"

namespace engine {
class AudioSource;
class Camera;
class Texture;
}  // namespace engine
class BaseWeaponViewController;
class BattleWeapon;
class IBattle;
class ISoldierController;
struct ShotAssistSetting;

// What the HUD shows while zoomed.
struct ZoomOverlay;

// The stages of a zoom, raised by the look controller and relayed by its soldier controller.
struct ZoomEvents {
  engine::Event<> OnZoomIn, OnZoomOut;        // zooming in or out has started
  engine::Event<> OnZoomingIn, OnZoomingOut;  // zooming in or out is complete
  engine::Event<float> OnZoomProgressUpdate;  // elapsed fraction of the zoom time; may exceed 1
  engine::Event<const ZoomOverlay&> OnZoomOverlay;
};

// Controls where a local fighter looks, and the cameras. A component on the fighter's object, updated by the soldier
// controller.
class ILookController : public ZoomEvents {
 public:
  virtual ~ILookController() = default;

  virtual void Init(ISoldierController& soldierCtrl, IBattle& battle, const ShotAssistSetting& shotAssistSettings) = 0;
  virtual void Spawn(const engine::Vec3& rotation) = 0;
  virtual void Kill() = 0;
  virtual void Block(bool block) = 0;
  virtual bool IsBlocked() const = 0;

  virtual void CustomUpdateAutoAim() = 0;     // turns the body; called once a frame, before the body moves
  virtual void CustomUpdateCameraView() = 0;  // updates the cameras; called once a frame, after the move

  // Yaw and pitch in degrees; positive is right and down.
  virtual float X() const = 0;
  virtual float Y() const = 0;
  virtual engine::AudioSource* AudioSource() const = 0;
  virtual engine::Camera* MainCamera() const = 0;
  virtual engine::Camera* WeaponCamera() const = 0;
  // Renders the current view at a third of the given size. Null without a graphics driver.
  virtual std::unique_ptr<engine::Texture> CaptureView(int screenWidth, int screenHeight) = 0;

  // --- Aiming
  virtual ZoomState zoomState() const = 0;
  virtual bool IsZoomingIn() const = 0;
  virtual float ZoomFactor() const = 0;  // multiplies the look speed
  virtual void SetZoomFactor(float factor) = 0;
  virtual void SetAimInput(bool aim) = 0;
  // For manual fire: whether an enemy is close enough to the crosshair for aim assistance.
  virtual bool IsCanHitTarget() const = 0;
  // Lets aim assistance turn the view to the target immediately instead of gradually, for half a second or until a
  // shot.
  virtual void ResetAutoAimProperties() = 0;

  // --- Camera and weapon movement
  virtual void SetWeapon(BattleWeapon& weapon) = 0;
  // Shows the shot of a launcher: recoil, shake and the weapon's animation.
  virtual void Shot(int systemNameHash, WeaponType wt, BaseWeaponViewController& viewCtrl, float shotProgres) = 0;
  // Shows the shot of any weapon that is not a launcher.
  virtual void Shot(int durationMSec, int systemNameHash, WeaponType wt, BaseWeaponViewController& viewCtrl,
                    float shotingTime) = 0;
  virtual void Land(bool inAir) = 0;
  virtual void ExplosionShake(float power) = 0;
};
