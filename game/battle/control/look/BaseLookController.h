#pragma once

#include <vector>

#include "engine/scene/SceneObject.h"
#include "game/battle/contracts/ILookController.h"
#include "game/battle/control/aim/AutoAimConfiguration.h"

// This folder turns the look input into where the local fighter faces and what his cameras show.

class CameraExternalShakeController;
class CameraZoomController;
class Combatant;
class IFirstLookBattlePlayer;
class SceneRecoilController;
class WeaponShakeController;
enum class ImpactType : int32_t;

// What the eyes of a local fighter share, however he is seen. It keeps his heading and his pitch, mixes the aim's help
// into them, and has the parts that zoom and shake his view. The kinds put those together.
class BaseLookController : public engine::Component, public ILookController {
 public:
  // Until the first spawn it is blocked, and its cameras sleep.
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

  // The hand and the help: against each other they add up, and in one direction the stronger counts.
  static float Mix(float input, float assist);

  static void Describe(engine::ClassBuilder<BaseLookController>& is);

 protected:
  // --- turning
  virtual float PitchOfSpawn(const engine::Vec3& rotation) const { return rotation.x; }
  // The pitch after a frame's tilt, within its limits.
  virtual float Tilted(float pitch, float tilt) const = 0;
  // What of the input and the help turns him in this frame.
  virtual engine::Vec2 Turn(engine::Vec2 input, engine::Vec2 assist);
  virtual bool LooksForTarget() const;  // to tell whether a shot by hand would hit
  BattleWeapon* WeaponInHand() const;
  bool IsZoomWanted() const;
  bool IsHelpDue() const;  // so soon after a shot by hand

  // --- the view
  virtual void ShakeWeapon(float seconds);  // an aimed shot
  void UpdateRecoil(const engine::Vec3& originRotation);

  // The template's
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
  float _targetDistance = 0;  // of the one last picked
  bool _isCanHitTarget = false;
  bool _isForceTargetAttack = false;  // the help goes the whole way at once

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

  int _axisSmoothAmount = 4;  // frames of look input that are averaged
  engine::Ref<engine::AudioSource> _audioSource;
  bool CurveShakeTestOff = false;  // an aimed weapon without a sight does not kick

  float _x = 0, _y = 0, _zoomFactor = 1;
  std::vector<engine::Vec2> _axisPositions;  // the last frames' input, oldest first
  bool _isBlocked = true;
  bool _autoAimEnabled = true;         // the player is not blinded
  float _forceTargetAttackReload = 1;  // seconds since the help was last given its time
};
