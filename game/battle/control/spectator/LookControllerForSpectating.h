/*
 * Lets a spectator fill the role of a look controller. Only the setup, the frame update and the
 * getters for the main camera and the audio source have a real effect; the others do nothing or
 * give fixed answers.
 */
#pragma once

#include "engine/scene/SceneObject.h"
#include "game/battle/contracts/ILookController.h"

// Turns the spectator's body by the look input, unless the camera is at a fighter's head. The functions for aiming do
// nothing.
class LookControllerForSpectating : public engine::Component, public ILookController {
 public:
  void Init(ISoldierController& soldierCtrl, IBattle&, const ShotAssistSetting&) override;
  engine::AudioSource* AudioSource() const override { return _audioSource.Get(); }
  engine::Camera* MainCamera() const override { return _mainCamera.Get(); }
  // A spectator has no separate camera for a weapon, so callers must be ready for null.
  engine::Camera* WeaponCamera() const override { return nullptr; }

  void Spawn(const engine::Vec3&) override {}
  void Kill() override {}
  void Block(bool) override {}
  // Stays true whatever Block is told.
  bool IsBlocked() const override { return true; }
  void CustomUpdateAutoAim() override {}
  void CustomUpdateCameraView() override {}
  // X and Y stay 0 even while the view turns; the angles in use are the private ones below.
  float X() const override { return 0; }
  float Y() const override { return 0; }
  std::unique_ptr<engine::Texture> CaptureView(int, int) override;
  ZoomState zoomState() const override { return ZoomState::ZoomedOut; }
  bool IsZoomingIn() const override { return false; }
  float ZoomFactor() const override { return 0; }
  void SetZoomFactor(float) override {}
  void SetAimInput(bool) override {}
  bool IsCanHitTarget() const override { return false; }
  void ResetAutoAimProperties() override {}
  void SetWeapon(BattleWeapon&) override {}
  void Shot(int, WeaponType, BaseWeaponViewController&, float) override {}
  void Shot(int, int, WeaponType, BaseWeaponViewController&, float) override {}
  void Land(bool) override {}
  void ExplosionShake(float) override {}

  void OnStart() override;
  void OnFrame() override;
  static void Describe(engine::ClassBuilder<LookControllerForSpectating>& is);

 private:
  // At 1, a frame of 0.02 s closes 2 % of the gap to the target angles.
  float _rotationSpeed = 1;  // fraction of the remaining rotation, per second
  engine::Ref<engine::Camera> _mainCamera;
  engine::Ref<engine::AudioSource> _audioSource;

  engine::Ref<ISoldierController> _soldierController;
  // These are the target angles. Input changes them at once, and the visible rotation trails
  // behind.
  float _horizontal = 0, _vertical = 0;  // degrees
};
