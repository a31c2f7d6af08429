#pragma once

#include <vector>

#include "engine/scene/SceneObject.h"
#include "game/battle/contracts/ILookController.h"
#include "game/battle/control/aim/AutoAimConfiguration.h"

// This folder turns the look input into where the local fighter faces and what his cameras show.

class CameraExternalShakeController;
class CameraWalkController;
class CameraZoomController;
class Combatant;
class IFirstLookBattlePlayer;
class RecoilAnimation;
class SceneRecoilController;
class WeaponShakeController;
enum class ImpactType : int32_t;

// The eyes of the fighter who is seen in first person. It keeps his heading and his pitch, mixes the aim's help into
// them, and puts sights, steps, recoil and blasts together into his cameras and the place of his weapon.
class LookController : public engine::Component, public ILookController {
 public:
  // Until the first spawn it is blocked, and its cameras sleep.
  void Init(ISoldierController& soldierCtrl, IBattle& battle, const ShotAssistSetting& shotAssistSettings) override;
  void Spawn(const engine::Vec3& rotation) override;
  void Kill() override;
  void Block(bool block) override { _isBlocked = block; }
  bool IsBlocked() const override { return _isBlocked; }
  void CustomUpdateAutoAim() override;
  void CustomUpdateCameraView() override;

  float X() const override { return _x; }
  float Y() const override { return _y; }
  void ResetRotation(float horizontal, float vertical);
  engine::AudioSource* AudioSource() const override { return _audioSource.Get(); }
  engine::Camera* MainCamera() const override { return _mainCamera.Get(); }
  engine::Camera* WeaponCamera() const override { return _weaponCamera.Get(); }
  std::unique_ptr<engine::Texture> CaptureView(int screenWidth, int screenHeight) override;

  ZoomState zoomState() const override;
  bool IsZoomingIn() const override;
  float ZoomFactor() const override { return _zoomFactor; }
  void SetZoomFactor(float factor) override { _zoomFactor = factor; }
  void SetAimInput(bool aim) override;
  bool IsCanHitTarget() const override { return _isCanHitTarget; }
  void ResetAutoAimProperties() override;

  void SetWeapon(BattleWeapon& weapon) override;
  void Shot(int systemNameHash, WeaponType wt, BaseWeaponViewController& viewCtrl, float shotProgres) override;
  void Shot(int durationMSec, int systemNameHash, WeaponType wt, BaseWeaponViewController& viewCtrl,
            float shotingTime) override;
  void Land(bool inAir) override;
  void ExplosionShake(float power) override;

  // The hand and the help: against each other they add up, and in one direction the stronger counts.
  static float Mix(float input, float assist);
  static float ClampAngle(float angle, float min, float max);  // taken as -180..180

  static void Describe(engine::ClassBuilder<LookController>& is);

 private:
  void SetupShotAssist(const ShotAssistSetting& settings);
  void RelayZoomEvents();
  engine::Vec2 SmoothedInput();
  bool AreHandsFullOtherwise() const;
  engine::Vec2 GetAxisCorrection();
  bool FindCorrection(engine::Vec2& axisAdd, const BattleWeapon& weapon, bool forceClamped);
  bool IsAimHelped() const;
  void Kick(int systemNameHash, WeaponType wt, const BaseWeaponViewController& viewCtrl, float progress, float seconds);
  void OnEffectStart(Combatant&, ImpactType type, uint8_t);
  void OnEffectEnd(Combatant&, ImpactType type);
  BattleWeapon* WeaponInHand() const;
  bool IsZoomWanted() const;

  // The template's
  float yMinLimit = -90, yMaxLimit = 90;  // degrees
  int _axisSmoothAmount = 4;              // frames of look input that are averaged
  engine::Ref<engine::Camera> _mainCamera, _weaponCamera;
  engine::Ref<CameraExternalShakeController> _camExternalShakeCtrl;
  engine::Ref<SceneRecoilController> _camShakeCtrl;
  engine::Ref<CameraZoomController> _camZoomCtrl;
  engine::Ref<CameraWalkController> _camWalkCtrl;
  engine::Ref<WeaponShakeController> _weaponShakeCtrl;
  engine::Ref<engine::AudioSource> _audioSource;
  engine::Ref<engine::SceneObject> _weaponContainer;
  bool CurveShakeTestOff = false;  // an aimed weapon without a sight does not kick
  engine::Ref<RecoilAnimation> _recoilAnimation;
  bool _useRecoilAnimation = false;

  engine::Ref<ISoldierController> _soldierCtrl;
  engine::Ref<IFirstLookBattlePlayer> _localPlayer;
  engine::Ref<IBattle> _battle;
  engine::Ref<BattleWeapon> _curWpn;
  float _x = 0, _y = 0, _zoomFactor = 1;
  std::vector<engine::Vec2> _axisPositions;  // the last frames' input, oldest first
  bool _isBlocked = true;

  AutoAimConfiguration _autoAimConfiguration;
  bool _autoAimEnabled = true;  // he is not blinded
  bool _isCanHitTarget = false;
  bool _isForceTargetAttack = false;   // the help goes the whole way at once
  float _forceTargetAttackReload = 1;  // seconds since the help was last given its time
};
