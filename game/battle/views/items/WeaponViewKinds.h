#pragma once

#include "game/animation/rig/trailing/MachineGunBelt.h"
#include "game/assets/effects/ParticleSystems.h"
#include "game/battle/contracts/AmmoData.h"
#include "game/battle/views/items/WeaponViewController.h"

// The weapons in the player's own hands that move in ways of their own.

namespace engine {
class LineRenderer;
}

// May be reloaded shell by shell: each that the server reports is played in the time that is left for it.
class ShotgunViewController : public WeaponViewController {
 public:
  void SetWeapon(BattleWeapon*) override { _ammo.reset(); }
  void OnUpdateAmmo(int loaded, int magazineSize, int reserve) override { _ammo = {loaded, magazineSize, reserve}; }
  void Shot() override;
  void Shot(int durationMSec) override;
  void PlayPartialReload(int reloadIterationDurMSec, int loadedAmmo, int maxLoadedAmmo) override;
  void InterruptReloading() override;

  // How long the weapon takes to be tilted for the shells, and to be righted again.
  static int EdgeTimeMSec(int iterationMSec);
  static void Describe(engine::ClassBuilder<ShotgunViewController>& is);

 private:
  void InitEvents(BaseStateHandler& handler) override;
  void OnReloadStateEvents(StateEventType type);

  std::optional<AmmoData> _ammo;
};

class SniperRifleViewController : public WeaponViewController {
 public:
  bool IsAutomatic = false;  // else its receiver is empty from a shot until the bolt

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

// A part that turns a step at each call.
class RotationDummy : public engine::Component {
 public:
  engine::Vec3 rotationAxis;
  float AngleRotationPerCall = 0;  // degrees

  void Rotate();
  static void Describe(engine::ClassBuilder<RotationDummy>& is);
};

class FirstLookMachineGunViewController : public WeaponViewController {
 public:
  engine::Ref<RotationDummy> shotRotationDummy;  // or none
  engine::Ref<MachineGunBelt> belt;              // likewise

  void Shot() override;
  void Shot(int durationMSec) override;  // turns it twice
  static void Describe(engine::ClassBuilder<FirstLookMachineGunViewController>& is);
};

// The stream and the roar go on for as long as one shot follows the other; between them the pilot light hisses.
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

// A blade. Each callback of a strike comes at most once, and a new strike forgets those of the last.
class KnifeWeaponViewController : public WeaponViewController {
 public:
  using WeaponViewController::Shot;
  void Shot() override;
  void Launch(Done onShotHit);
  // A strike between the shots of another weapon. When it is over, the blade falls asleep.
  void LaunchQuickShot(Done onQuickShotAnimCompleted, Done onQuickShotHit);
  // From the clips: 0 for a strike, 1 for a quick one.
  void OnHitEventHandler(int hitType);

  static void Describe(engine::ClassBuilder<KnifeWeaponViewController>& is);

 private:
  void InitEvents(BaseStateHandler& handler) override;
  void OnQuickShot(StateEventType type);

  Done _onQuickShotAnimCompleted, _onQuickShotHit, _onShotHit;
};

class GrenadeLauncherWeaponViewController : public WeaponViewController {
 public:
  // Shows the line of the flight, where the server allows it.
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
  engine::Ref<engine::SceneObject> ShieldContainer;  // where the other hand holds the shield
  static void Describe(engine::ClassBuilder<FirstLookHandGunShieldViewController>& is);
};

// Marks where a weapon throws out its cases.
class BulletExtractor : public engine::Component {
 public:
  static void Describe(engine::ClassBuilder<BulletExtractor>& is);
};

// Marks the model of a copter.
class CopterViewController : public engine::Component {
 public:
  static void Describe(engine::ClassBuilder<CopterViewController>& is);
};
