#pragma once

#include "game/battle/control/look/BaseLookController.h"

class CameraWalkController;
class RecoilAnimation;

// The view of a fighter in first person. Combines zoom, steps, recoil and explosions into the poses of the cameras and
// of the weapon.
class LookController : public BaseLookController {
 public:
  void Init(ISoldierController& soldierCtrl, IBattle& battle, const ShotAssistSetting& shotAssistSettings) override;
  void CustomUpdateCameraView() override;
  engine::Camera* WeaponCamera() const override { return _weaponCamera.Get(); }

  void SetAimInput(bool aim) override;
  void SetWeapon(BattleWeapon& weapon) override;
  void Land(bool inAir) override;

  static float ClampAngle(float angle, float min, float max);  // normalises the angle to -180..180 first

  static void Describe(engine::ClassBuilder<LookController>& is);

 private:
  float ChangePitch(float pitch, float tilt) const override;
  void ShakeWeapon(float seconds) override;

  // --- Set by the template
  engine::Ref<engine::Camera> _weaponCamera;
  engine::Ref<CameraWalkController> _camWalkCtrl;
  engine::Ref<engine::SceneObject> _weaponContainer;
  engine::Ref<RecoilAnimation> _recoilAnimation;
  bool _useRecoilAnimation = false;
};
