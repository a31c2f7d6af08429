/*
 * Gives soldier controllers their common part: access to the local player and its input, the speed
 * settings, and a look controller. Calls about cameras, zoom, aim assistance and shots are
 * forwarded to _look, while speed changes only alter _settings. Spawning, moving and the frame
 * update are left to derived classes, which use the same objects through the protected references.
 */
#pragma once

#include "game/battle/contracts/ISoldierController.h"
#include "game/battle/control/motor/SoldierControlSettings.h"

// This folder has the movement and view of the local player, with a sub-folder for each aspect. The soldier controllers
// in this folder combine them.

// Base class of the soldier controllers: the body, its speeds, and the look controller on the body's object.
class BaseSoldierController : public engine::Object, public ISoldierController {
 public:
  IFirstLookBattlePlayer& LocalPlayer() const final { return *_localPlayer; }
  // Null if there is no battle, so callers must test the result.
  IBattleInputController* InputCtrl() const final;

  const SoldierControlSettings& Settings() const final { return _settings; }
  void UpdateSpeed(std::optional<float> speed, std::optional<float> crouchSpeed, std::optional<float> runSpeed,
                   std::optional<float> sprintSpeed) final {
    _settings.UpdateSpeed(speed, crouchSpeed, runSpeed, sprintSpeed);
  }
  // Replaces the multiplier and does not combine it with the previous one, so the caller must pass
  // the whole product. SoldierController::Kill sets it back to 1.
  void UpdateSpeedMultiplier(float totalSpeedMultiplier) final {
    _settings.TotalSpeedMultiplier = totalSpeedMultiplier;
  }

  ILookController* LookController() const final { return _look.Get(); }
  // Unlike BlockMoveController, this has no parameter for who asks, so this class cannot tell
  // several blockers apart.
  void BlockLookController(bool block) final { _look->Block(block); }
  engine::AudioSource* AudioSource() const final { return _look->AudioSource(); }
  engine::Camera* MainCamera() const final { return _look->MainCamera(); }
  engine::Camera* WeaponCamera() const final { return _look->WeaponCamera(); }
  engine::SceneObject* ShootingOrigin() const final;
  std::unique_ptr<engine::Texture> GetCapturedView(int screenWidth, int screenHeight) final;
  ZoomState zoomState() const final { return _look->zoomState(); }
  bool IsZoomingIn() const final { return _look->IsZoomingIn(); }
  bool IsCanHitTarget() const final { return _look->IsCanHitTarget(); }
  void SetAimInput(bool aim) final;
  void ResetLookAutoAimProperties() final { _look->ResetAutoAimProperties(); }
  void SetWeapon(BattleWeapon& weapon) final { _look->SetWeapon(weapon); }
  void Shot(int systemNameHash, WeaponType wt, BaseWeaponViewController& viewCtrl, float shotProgres) final {
    _look->Shot(systemNameHash, wt, viewCtrl, shotProgres);
  }
  void Shot(int durationMSec, int systemNameHash, WeaponType wt, BaseWeaponViewController& viewCtrl,
            float shotingTime) final {
    _look->Shot(durationMSec, systemNameHash, wt, viewCtrl, shotingTime);
  }
  void ExplosionShake(float power) final { _look->ExplosionShake(power); }

 protected:
  BaseSoldierController(IFirstLookBattlePlayer& localPlayer, const SoldierControlSettings& settings,
                        const ShotAssistSetting& shotAssistSettings, IBattle& battle);

  const engine::Ref<IFirstLookBattlePlayer> _localPlayer;
  const engine::Ref<IBattle> _battle;
  const engine::Ref<ILookController> _look;

 private:
  // A copy, so speed changes made here do not reach the settings object given to the constructor.
  SoldierControlSettings _settings;
};
