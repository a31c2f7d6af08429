#pragma once

#include "engine/base/Callback.h"
#include "engine/scene/SceneObject.h"
#include "game/assets/effects/ParticleSystems.h"

class WeaponsImpactEffectManager;

// The short effects of weapons. Each effect returns itself to the manager's pool when it has ended.
namespace WeaponsEffectsPool {

class BasePoolObject : public engine::Component {
 public:
  // The pool sizes in the template. Only for tools: WeaponsImpactEffectManager uses those in WeaponImpactAssetData.
  int StartPoolSize() const { return _startPoolSize; }
  int MaxPoolSize() const { return _maxPoolSize; }

  virtual void Restore();
  static void Describe(engine::ClassBuilder<BasePoolObject>& is);

 protected:
  virtual void ResetState();
  virtual void ResetAndReturnToPool(float delaySeconds);
  virtual void ResetAndReturnToPool();
  virtual void ReturnToPool();  // the name of the effect's object selects the pool
  // Calls `call` after `seconds` of game time. Unlike a coroutine of the effect, this also works while the effect is
  // inactive.
  static engine::RoutineHandle CallLater(float seconds, engine::Callback<> call);

 private:
  friend class ::WeaponsImpactEffectManager;

  int _startPoolSize = 2, _maxPoolSize = 2;
  engine::Ref<WeaponsImpactEffectManager> _manager;
};

// An effect that never ends by itself. Its owner activates and deactivates it, like the flames on a burning fighter.
class MockPoolObject : public BasePoolObject {
 public:
  static void Describe(engine::ClassBuilder<MockPoolObject>& is);
};

// An effect with a fixed duration. It lasts at least two frames.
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
  int _counter = 0;  // number of frames since the start of the effect
};

// An effect with a fixed duration that follows an object.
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

// An effect that ends when its last particle has died.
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

// A rocket in flight. It disappears when it hits, but its trail stays in the air for the rest of the trail's duration.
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
  // While the trail is detached: the local pose to which it will return on the rocket. Otherwise empty.
  std::optional<Place> _attachedTrailPose;
  engine::RoutineHandle _trailReturn;
};

}  // namespace WeaponsEffectsPool
