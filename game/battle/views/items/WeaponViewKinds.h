#pragma once

#include "game/animation/rig/trailing/MachineGunBelt.h"
#include "game/assets/effects/ParticleSystems.h"
#include "game/battle/contracts/AmmoData.h"
#include "game/battle/views/items/WeaponViewController.h"

// First-person weapons with special animations.

namespace engine {
class LineRenderer;
}

// A shotgun may be reloaded shell by shell. The shotgun is tilted before the first shell and raised after the last one.
// These movements are part of the time for these two shells.
class ShotgunViewController : public WeaponViewController {
 public:
  void SetWeapon(BattleWeapon*) override { _ammo.reset(); }
  void OnUpdateAmmo(int loaded, int magazineSize, int reserve) override { _ammo = {loaded, magazineSize, reserve}; }
  void Shot() override;
  void Shot(int durationMSec) override;
  void PlayPartialReload(int reloadIterationDurMSec, int loadedAmmo, int maxLoadedAmmo) override;
  void InterruptReloading() override;

  // How long it takes to tilt the weapon before loading shells, and to raise it again.
  static int TiltTimeMSec(int iterationMSec);
  static void Describe(engine::ClassBuilder<ShotgunViewController>& is);

 private:
  void InitEvents(BaseStateHandler& handler) override;
  void OnReloadStateEvents(StateEventType type);

  std::optional<AmmoData> _ammo;
};

class SniperRifleViewController : public WeaponViewController {
 public:
  bool IsAutomatic = false;  // if false, the receiver is empty after each shot until the bolt is worked

  void Shot() override;
  void Shot(int durationMSec) override { TimedShot(durationMSec); }
  static void Describe(engine::ClassBuilder<SniperRifleViewController>& is);

 private:
  void InitEvents(BaseStateHandler& handler) override;
  void OnShotAnimationEvents(StateEventType type);
  void OnBoltStateEvents(StateEventType type) override;
};

class HandGunBoltAfterShotViewController : public WeaponViewController {
 public:
  using WeaponViewController::Shot;
  void Shot(int durationMSec) override { TimedShot(durationMSec); }
  static void Describe(engine::ClassBuilder<HandGunBoltAfterShotViewController>& is);
};

// Turns its object by one step in each call of Rotate, for example the barrels of a machine gun.
class RotationDummy : public engine::Component {
 public:
  engine::Vec3 rotationAxis;
  float AngleRotationPerCall = 0;  // degrees

  void Rotate();
  static void Describe(engine::ClassBuilder<RotationDummy>& is);
};

class FirstLookMachineGunViewController : public WeaponViewController {
 public:
  engine::Ref<RotationDummy> shotRotationDummy;  // may be null
  engine::Ref<MachineGunBelt> belt;              // may be null

  void Shot() override;
  void Shot(int durationMSec) override;  // turns the barrels by two steps
  static void Describe(engine::ClassBuilder<FirstLookMachineGunViewController>& is);
};

// A flamethrower. Its flame and sound continue while the player keeps firing; otherwise the pilot light hisses.
class FirstLookFlamerViewController : public WeaponViewController {
 public:
  engine::Ref<engine::SceneObject> shotLoopEffect;
  engine::Ref<engine::AudioSource> idleAudioSource, shotAudioSource;
  void ParentEffect();

  void OnCreate() override;
  void OnEnable() override;
  static void Describe(engine::ClassBuilder<FirstLookFlamerViewController>& is);

 private:
  void InitEvents(BaseStateHandler& handler) override;
  void OnSoundsLoaded() override;
  void OnWeaponShotEvents(StateEventType type);
  void Burn();
  void PlayLoop(engine::AudioSource* source, std::string_view eventIdentName) const;

  ParticleSystems shotParticles;
  float _particlesOwed = 0;
};

// A melee weapon. Each callback is called at most once. A new strike discards the callbacks of the previous one.
class KnifeWeaponViewController : public WeaponViewController {
 public:
  using WeaponViewController::Shot;
  void Shot() override;
  void Launch(Done onShotHit);
  // A quick strike while another weapon is in use. At its end, the view is deactivated.
  void LaunchQuickShot(Done onQuickShotAnimCompleted, Done onQuickShotHit);
  // Animation event: 0 for a normal strike, 1 for a quick one.
  void OnHitEventHandler(int hitType);

  static void Describe(engine::ClassBuilder<KnifeWeaponViewController>& is);

 private:
  void InitEvents(BaseStateHandler& handler) override;
  void OnQuickShot(StateEventType type);

  Done _onQuickShotAnimCompleted, _onQuickShotHit, _onShotHit;
};

class GrenadeLauncherWeaponViewController : public WeaponViewController {
 public:
  // Shows the predicted trajectory, if the server's config allows it.
  void UpdateLaunchTrajectoryLineRendererMaterial();
  void OnSendToPool() override;
  static void Describe(engine::ClassBuilder<GrenadeLauncherWeaponViewController>& is);

 private:
  engine::Ref<engine::LineRenderer> _lrComp;
  engine::Ref<engine::Material> _lrMat;
  int _lrLayer = 0;
};

class FirstLookHandGunShieldViewController : public WeaponViewController {
 public:
  engine::Ref<engine::SceneObject> ShieldContainer;  // the shield's position in the other hand
  static void Describe(engine::ClassBuilder<FirstLookHandGunShieldViewController>& is);
};

// Marks where a weapon ejects cartridge cases.
class BulletExtractor : public engine::Component {
 public:
  static void Describe(engine::ClassBuilder<BulletExtractor>& is);
};

// Marks the model of a copter.
class CopterViewController : public engine::Component {
 public:
  static void Describe(engine::ClassBuilder<CopterViewController>& is);
};
