#pragma once

#include "game/battle/control/look/BaseLookController.h"

class CameraWalkController;
class RecoilAnimation;

// The eyes of the fighter who is seen in first person. It puts sights, steps, recoil and blasts together into his
// cameras and the place of his weapon.
class LookController : public BaseLookController {
 public:
  void Init(ISoldierController& soldierCtrl, IBattle& battle, const ShotAssistSetting& shotAssistSettings) override;
  void CustomUpdateCameraView() override;
  engine::Camera* WeaponCamera() const override { return _weaponCamera.Get(); }

  void SetAimInput(bool aim) override;
  void SetWeapon(BattleWeapon& weapon) override;
  void Land(bool inAir) override;

  static float ClampAngle(float angle, float min, float max);  // taken as -180..180

  static void Describe(engine::ClassBuilder<LookController>& is);

 private:
  float Tilted(float pitch, float tilt) const override;
  void ShakeWeapon(float seconds) override;

  // The template's
  engine::Ref<engine::Camera> _weaponCamera;
  engine::Ref<CameraWalkController> _camWalkCtrl;
  engine::Ref<engine::SceneObject> _weaponContainer;
  engine::Ref<RecoilAnimation> _recoilAnimation;
  bool _useRecoilAnimation = false;
};
