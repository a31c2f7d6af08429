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

// What the display shows for a zoom.
struct ZoomOverlay;

// The course of a zoom, as the look controller and its soldier tell it.
struct ZoomEvents {
  engine::Event<> OnZoomIn, OnZoomOut;        // zooming begins
  engine::Event<> OnZoomingIn, OnZoomingOut;  // zooming is complete
  engine::Event<float> OnZoomProgressUpdate;  // 0..1 of its time, and on beyond
  engine::Event<const ZoomOverlay&> OnZoomOverlay;
};

// The eyes of a local body: a component on its object, which its soldier drives.
class ILookController : public ZoomEvents {
 public:
  virtual ~ILookController() = default;

  virtual void Init(ISoldierController& soldierCtrl, IBattle& battle, const ShotAssistSetting& shotAssistSettings) = 0;
  virtual void Spawn(const engine::Vec3& rotation) = 0;
  virtual void Kill() = 0;
  virtual void Block(bool block) = 0;
  virtual bool IsBlocked() const = 0;

  // A frame: the first turns the body, before it moves; the second sets the cameras, after it.
  virtual void CustomUpdateAutoAim() = 0;
  virtual void CustomUpdateCameraView() = 0;

  // Degrees: to the right, and down.
  virtual float X() const = 0;
  virtual float Y() const = 0;
  virtual engine::AudioSource* AudioSource() const = 0;
  virtual engine::Camera* MainCamera() const = 0;
  virtual engine::Camera* WeaponCamera() const = 0;
  // What he sees, a third as wide and high. Null without a graphics driver.
  virtual std::unique_ptr<engine::Texture> CaptureView(int screenWidth, int screenHeight) = 0;

  // --- aiming
  virtual ZoomState zoomState() const = 0;
  virtual bool IsZoomingIn() const = 0;
  virtual float ZoomFactor() const = 0;  // of the look's speed
  virtual void SetZoomFactor(float factor) = 0;
  virtual void SetAimInput(bool aim) = 0;
  // Without auto-shot: an enemy is near enough to the middle of the view for the aim to be helped onto him.
  virtual bool IsCanHitTarget() const = 0;
  // For half a second, or until a shot, the help goes the whole way at once.
  virtual void ResetAutoAimProperties() = 0;

  // --- what moves the view
  virtual void SetWeapon(BattleWeapon& weapon) = 0;
  // Of a launcher, and of every other weapon.
  virtual void Shot(int systemNameHash, WeaponType wt, BaseWeaponViewController& viewCtrl, float shotProgres) = 0;
  virtual void Shot(int durationMSec, int systemNameHash, WeaponType wt, BaseWeaponViewController& viewCtrl,
                    float shotingTime) = 0;
  virtual void Land(bool inAir) = 0;
  virtual void ExplosionShake(float power) = 0;
};
