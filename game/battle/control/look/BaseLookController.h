#pragma once

#include <vector>

#include "engine/scene/SceneObject.h"
#include "game/battle/contracts/ILookController.h"
#include "game/battle/control/aim/AutoAimConfiguration.h"

// This folder turns the look input into the local fighter's orientation, and into what the cameras show.

class CameraExternalShakeController;
class CameraZoomController;
class Combatant;
class IFirstLookBattlePlayer;
class SceneRecoilController;
class WeaponShakeController;
enum class ImpactType : int32_t;

// Base class for the view of the local fighter, in first person and over the shoulder. Keeps yaw and pitch, adds aim
// assistance, and has the controllers that zoom and shake the view. Subclasses combine the output of these controllers.
class BaseLookController : public engine::Component, public ILookController {
 public:
  // The view is blocked and its cameras are inactive until the first spawn.
  void Init(ISoldierController& soldierCtrl, IBattle& battle, const ShotAssistSetting& shotAssistSettings) override;
  void Spawn(const engine::Vec3& rotation) override;
  void Kill() override;
  void Block(bool block) override { _isBlocked = block; }
  bool IsBlocked() const override { return _isBlocked; }
  void CustomUpdateAutoAim() override;

  float X() const override { return _x; }
  float Y() const override { return _y; }
  void ResetRotation(float horizontal, float vertical);
  engine::AudioSource* AudioSource() const override { return _audioSource.Get(); }
  engine::Camera* MainCamera() const override { return _mainCamera.Get(); }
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
  void ExplosionShake(float power) override;

  // Combines look input and aim assistance: adds them if they have opposite directions, otherwise takes the larger one.
  static float Mix(float input, float assist);

  static void Describe(engine::ClassBuilder<BaseLookController>& is);

 protected:
  // --- Rotation
  virtual float PitchOfSpawn(const engine::Vec3& rotation) const { return rotation.x; }
  // Returns the pitch after this frame's change, within its limits.
  virtual float ChangePitch(float pitch, float tilt) const = 0;
  // Returns this frame's rotation from the look input and the aim assistance.
  virtual engine::Vec2 Turn(engine::Vec2 input, engine::Vec2 assist);
  virtual bool LooksForTarget() const;  // whether to check if a manual shot would hit a target
  BattleWeapon* WeaponInHand() const;
  bool IsZoomWanted() const;
  bool IsAssistActive() const;  // true for a moment after a manual shot

  // --- Camera
  virtual void ShakeWeapon(float seconds);  // called for a shot while aiming
  void UpdateRecoil(const engine::Vec3& originRotation);

  // --- Set by the template
  float yMinLimit = -90, yMaxLimit = 90;  // degrees
  engine::Ref<engine::Camera> _mainCamera;
  engine::Ref<CameraExternalShakeController> _camExternalShakeCtrl;
  engine::Ref<SceneRecoilController> _camShakeCtrl;
  engine::Ref<CameraZoomController> _camZoomCtrl;
  engine::Ref<WeaponShakeController> _weaponShakeCtrl;

  engine::Ref<IBattle> _battle;
  engine::Ref<ISoldierController> _soldierCtrl;
  engine::Ref<IFirstLookBattlePlayer> _localPlayer;
  engine::Ref<BattleWeapon> _curWpn;
  AutoAimConfiguration _autoAimConfiguration;
  float _targetDistance = 0;  // metres to the latest target
  bool _isCanHitTarget = false;
  bool _isForceTargetAttack = false;  // the next correction covers the whole angle at once

 private:
  void SetupShotAssist(const ShotAssistSetting& settings);
  void RelayZoomEvents();
  engine::Vec2 SmoothedInput();
  bool HoldsGrenadeOrDevice() const;
  engine::Vec2 GetAxisCorrection();
  bool FindCorrection(engine::Vec2& axisAdd, const BattleWeapon& weapon, bool forceClamped);
  bool IsAimAssisted() const;
  void Kick(int systemNameHash, WeaponType wt, const BaseWeaponViewController& viewCtrl, float progress, float seconds);
  void OnEffectStart(Combatant&, ImpactType type, uint8_t);
  void OnEffectEnd(Combatant&, ImpactType type);

  int _axisSmoothAmount = 4;  // frames of look input that are averaged
  engine::Ref<engine::AudioSource> _audioSource;
  bool CurveShakeTestOff = false;  // if true, weapons without an attached sight do not shake while aiming

  float _x = 0, _y = 0, _zoomFactor = 1;
  std::vector<engine::Vec2> _axisPositions;  // look input of the last frames, oldest first
  bool _isBlocked = true;
  bool _autoAimEnabled = true;         // false while the player is blinded
  float _forceTargetAttackReload = 1;  // seconds since a shot last activated aim assistance
};
