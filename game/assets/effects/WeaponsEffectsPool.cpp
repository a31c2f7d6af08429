#include "game/assets/effects/WeaponsEffectsPool.h"

#include "engine/base/Time.h"
#include "engine/effects/ParticleSystem.h"
#include "game/assets/effects/WeaponsImpactEffectManager.h"
#include "game/core/singletons/SceneSingleton.h"

using namespace engine;

namespace WeaponsEffectsPool {

namespace {

// Runs the timers of inactive effects, because coroutines of inactive objects stop.
class EffectTimers : public SceneSingletonDestroyable<EffectTimers> {};

Routine WaitAndCall(float seconds, Callback<> call) {
  co_await WaitSeconds(seconds);
  call();
}

}  // namespace

void BasePoolObject::Restore() {
  Owner().SetActive(true);
}

void BasePoolObject::ResetState() {
  Owner().SetActive(false);
}

void BasePoolObject::ResetAndReturnToPool(float delaySeconds) {
  ResetState();
  CallLater(delaySeconds, {this, &BasePoolObject::ReturnToPool});
}

void BasePoolObject::ResetAndReturnToPool() {
  ResetState();
  ReturnToPool();
}

void BasePoolObject::ReturnToPool() {
  if (_manager) _manager->ReturnToPool(Owner().Name(), *this);
}

RoutineHandle BasePoolObject::CallLater(float seconds, Callback<> call) {
  return EffectTimers::Instance().StartRoutine(WaitAndCall(seconds, std::move(call)));
}

ENGINE_DESCRIBE(BasePoolObject) {
  is.Fields<&BasePoolObject::_startPoolSize, &BasePoolObject::_maxPoolSize>();
}

ENGINE_DESCRIBE(MockPoolObject) {
  is.Base<BasePoolObject>();
}

// --- effects with a fixed duration

void ReturnToPoolAfterSeconds::OnFrame() {
  _enableTime += Time::Delta();
  if (_counter++ > 0 && _enableTime >= returnToPoolDelay) ResetAndReturnToPool();
}

void ReturnToPoolAfterSeconds::ResetState() {
  BasePoolObject::ResetState();
  _enableTime = 0;
  _counter = 0;
}

ENGINE_DESCRIBE(ReturnToPoolAfterSeconds) {
  is.Base<BasePoolObject>();
  is.Fields<&ReturnToPoolAfterSeconds::returnToPoolDelay>();
}

// Moves the effect to the object immediately. OnFrame would do this only in the next frame, but the effect is already
// drawn in this one.
void FollowingWeaponEffect::Init(SceneObject& trToFollow) {
  _trToFollow = &trToFollow;
  Follow();
}

void FollowingWeaponEffect::OnFrame() {
  ReturnToPoolAfterSeconds::OnFrame();
  Follow();
}

void FollowingWeaponEffect::Follow() {
  if (_trToFollow) Owner().SetPositionAndRotation(_trToFollow->Position(), _trToFollow->Rotation());
}

void FollowingWeaponEffect::ResetState() {
  ReturnToPoolAfterSeconds::ResetState();
  _trToFollow = nullptr;
}

ENGINE_DESCRIBE(FollowingWeaponEffect) {
  is.Base<ReturnToPoolAfterSeconds>();
}

// --- effects that end with their particles

void PooledParticlesEffect::Restore() {
  BasePoolObject::Restore();
  PlayParticles();
}

void PooledParticlesEffect::OnFrame() {
  if (!IsAnyAlive(_particleSystems)) ResetAndReturnToPool();
}

void PooledParticlesEffect::ResetState() {
  BasePoolObject::ResetState();
  ClearParticles();
}

ENGINE_DESCRIBE(PooledParticlesEffect) {
  is.Base<BasePoolObject>();
  is.Fields<&PooledParticlesEffect::_particleSystems>();
}

// --- rockets

void PooledRocketEffect::OnHit() {
  if (!Owner().IsActiveSelf()) return;  // already hit; the rocket must not be put into the pool twice
  if (ParticleSystem* const trail = _trailParticleEffect.Get()) {
    _attachedTrailPose = Place{trail->Owner().LocalPosition(), trail->Owner().LocalRotation()};
    trail->Owner().SetParent(nullptr);
    _trailReturn = CallLater(trail->duration - trail->PlayTime(), {this, &PooledRocketEffect::ReturnEffectToParent});
  }
  ResetAndReturnToPool(_destroyDelayAfterHit);
}

// Attaches the previous trail to the rocket again, because the pool may reuse the rocket before that trail has ended.
void PooledRocketEffect::Restore() {
  _trailReturn.Stop();
  ReturnEffectToParent();
  BasePoolObject::Restore();
}

void PooledRocketEffect::OnDestroy() {
  ParticleSystem* const trail = _attachedTrailPose ? _trailParticleEffect.Get() : nullptr;
  if (trail) SceneObject::Destroy(&trail->Owner(), trail->duration - trail->PlayTime());
}

void PooledRocketEffect::ReturnEffectToParent() {
  const std::optional<Place> home = std::exchange(_attachedTrailPose, {});
  if (!home || !_trailParticleEffect) return;
  SceneObject& trail = _trailParticleEffect->Owner();
  trail.SetParent(&Owner());
  trail.SetLocalPosition(home->position);
  trail.SetLocalRotation(home->rotation);
}

ENGINE_DESCRIBE(PooledRocketEffect) {
  is.Base<BasePoolObject>();
  is.Fields<&PooledRocketEffect::_destroyDelayAfterHit, &PooledRocketEffect::_trailParticleEffect>();
}

}  // namespace WeaponsEffectsPool
