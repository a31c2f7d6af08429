#pragma once

#include "engine/base/Callback.h"
#include "engine/scene/SceneObject.h"
#include "game/assets/effects/ParticleSystems.h"

class WeaponsImpactEffectManager;

// The short effects of weapons. Each knows when it is over, and goes back to the manager that made it.
namespace WeaponsEffectsPool {

class BasePoolObject : public engine::Component {
 public:
  // For whoever reads the template: the manager goes by its own table.
  int StartPoolSize() const { return _startPoolSize; }
  int MaxPoolSize() const { return _maxPoolSize; }

  virtual void Restore();
  static void Describe(engine::ClassBuilder<BasePoolObject>& is);

 protected:
  virtual void ResetState();
  virtual void ResetAndReturnToPool(float delaySeconds);
  virtual void ResetAndReturnToPool();
  virtual void ReturnToPool();  // under its object's name
  // In game time. Unlike a routine, it comes while the object sleeps.
  static engine::RoutineHandle CallLater(float seconds, engine::Callback<> call);

 private:
  friend class ::WeaponsImpactEffectManager;

  int _startPoolSize = 2, _maxPoolSize = 2;
  engine::Ref<WeaponsImpactEffectManager> _manager;
};

// Shown and hidden by its owner.
class MockPoolObject : public BasePoolObject {
 public:
  static void Describe(engine::ClassBuilder<MockPoolObject>& is);
};

// Lasts for a time, and at least two frames.
class ReturnToPoolAfterSeconds : public BasePoolObject {
 public:
  float returnToPoolDelay = 2;

  void ForcedUpdate() { OnFrame(); }
  void OnFrame() override;
  static void Describe(engine::ClassBuilder<ReturnToPoolAfterSeconds>& is);

 protected:
  void ResetState() override;

 private:
  float _enableTime = 0;
  int _counter = 0;  // frames
};

// The same, and stays with an object meanwhile.
class FollowingWeaponEffect : public ReturnToPoolAfterSeconds {
 public:
  void Init(engine::SceneObject& trToFollow);
  void OnFrame() override;
  static void Describe(engine::ClassBuilder<FollowingWeaponEffect>& is);

 protected:
  void ResetState() override;

 private:
  void Follow();

  engine::Ref<engine::SceneObject> _trToFollow;
};

// Lasts until its last particle has died.
class PooledParticlesEffect : public BasePoolObject {
 public:
  void Restore() override;
  void OnFrame() override;
  static void Describe(engine::ClassBuilder<PooledParticlesEffect>& is);

 protected:
  void ResetState() override;
  virtual void PlayParticles() { PlayAll(_particleSystems); }
  virtual void ClearParticles() { StopAndClearAll(_particleSystems); }

 private:
  ParticleSystems _particleSystems;
};

// A rocket in flight. It vanishes at its hit, and leaves its trail in the air for the rest of the trail's duration.
class PooledRocketEffect : public BasePoolObject {
 public:
  void OnHit();
  void Restore() override;
  void OnDestroy() override;
  static void Describe(engine::ClassBuilder<PooledRocketEffect>& is);

 private:
  void ReturnEffectToParent();

  float _destroyDelayAfterHit = 0.3f;
  engine::Ref<engine::ParticleSystem> _trailParticleEffect;
  struct Place {
    engine::Vec3 position;
    engine::Quat rotation;
  };
  std::optional<Place> _trailHome;  // within the rocket, while the trail is away
  engine::RoutineHandle _trailReturn;
};

}  // namespace WeaponsEffectsPool
