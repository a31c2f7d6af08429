#pragma once

#include "engine/scene/SceneObject.h"
#include "game/core/types/WeaponType.h"

struct WeaponRecoilDaraWrap;

// Turns the view at each shot, and lets it recover.
class SceneRecoilController : public engine::Component {
 public:
  // The camera's rotation in degrees: `originRotation` with the recoil added.
  virtual engine::Vec3 ShakeRotation() const = 0;
  virtual float fovShift() const = 0;     // degrees
  virtual engine::Quat zAdd() const = 0;  // roll that is included in ShakeRotation

  virtual void Resurrect() {}
  virtual void Shake(int systemNameHash, WeaponType wt, bool zoomStateLogical, float shotingProgress) = 0;
  virtual void CustomUpdate(int systemNameHash, WeaponType wt, const engine::Vec3& originRotation, bool zoomState) = 0;

  static void Describe(engine::ClassBuilder<SceneRecoilController>& is);
};

// Uses the weapon's asset in "Weapons/Recoil/Camera/", or else that of its type. Without either, there is no recoil.
class CustomShakeController : public SceneRecoilController {
 public:
  engine::Vec3 ShakeRotation() const override { return _shakeRotation; }
  float fovShift() const override { return _fovShift; }
  engine::Quat zAdd() const override { return _zAdd; }

  void Shake(int systemNameHash, WeaponType wt, bool zoomStateLogical, float shotingProgress) override;
  void CustomUpdate(int systemNameHash, WeaponType wt, const engine::Vec3& originRotation, bool zoomState) override;

  static void Describe(engine::ClassBuilder<CustomShakeController>& is);

 private:
  engine::Quat RecoilByDurations(const WeaponRecoilDaraWrap& data);

  bool UpdateInFixedTime = false;
  engine::Vec3 _shakeRotation;
  // The current recoil, and the recoil right after the latest shot.
  engine::Vec3 targetRecoilCameraRotation, _currentRecoilAdds;
  float _fovShift = 0;
  engine::Quat _zAdd;
  float _shakeTimeStampSec = 0;  // time of the latest shot
};
