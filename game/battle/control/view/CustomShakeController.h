#pragma once

#include "engine/scene/SceneObject.h"
#include "game/core/types/WeaponType.h"

struct WeaponRecoilDaraWrap;

// Kicks the view at each shot, and lets it settle.
class SceneRecoilController : public engine::Component {
 public:
  // The camera's whole rotation in degrees: the player's own, with the recoil on top.
  virtual engine::Vec3 ShakeRotation() const = 0;
  virtual float fovShift() const = 0;     // degrees
  virtual engine::Quat zAdd() const = 0;  // the roll in it

  virtual void Resurrect() {}
  virtual void Shake(int systemNameHash, WeaponType wt, bool zoomStateLogical, float shotingProgress) = 0;
  virtual void CustomUpdate(int systemNameHash, WeaponType wt, const engine::Vec3& originRotation, bool zoomState) = 0;

  static void Describe(engine::ClassBuilder<SceneRecoilController>& is);
};

// Goes by the weapon's asset in "Weapons/Recoil/Camera/", or its type's. A weapon with neither has no recoil.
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
  engine::Vec3 targetRecoilCameraRotation, _currentRecoilAdds;  // now, and right after the last shot
  float _fovShift = 0;
  engine::Quat _zAdd;
  float _shakeTimeStampSec = 0;  // of the last shot
};
