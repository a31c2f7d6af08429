/*
 * Plays muzzle flashes from copies that hang on the weapon's muzzle. MuzzleEffectsPool clones an
 * effect on first use, then hands out its copies in turn, moves the chosen one to the muzzle and
 * activates it. A mesh flash shows one random mesh and switches its object off after a delay; a
 * particle flash lets its particle system switch the object off when it ends.
 */
#include "game/battle/world/effects/MuzzleEffect.h"

#include <algorithm>

#include "engine/base/Log.h"
#include "engine/base/Time.h"
#include "engine/effects/ParticleSystem.h"
#include "game/assets/effects/WeaponsEffectsPool.h"
#include "game/core/utils/Utils.h"

using namespace engine;

ENGINE_DESCRIBE(MuzzleEffect) {
  is.Base<Component>();
}

// --- Meshes

void MuzzleEffectMesh::OnEnable() {
  const int index = Random::Range(_muzzleEffectFirst, _muzzleEffectLast);
  if (index >= 0 && index < std::ssize(_meshes)) return Show(index);
  Log::Error("you try to get muzzle effect index that largest then count or less zero! Index:{0}, child count:{1}",
             index, Owner().ChildCount());
}

void MuzzleEffectMesh::Sample() {
  Show(Random::Range(0, static_cast<int>(_meshes.size())));
}

void MuzzleEffectMesh::Show(int index) {
  const SceneObject* const muzzle = Owner().Parent();
  if (muzzle && muzzle->Layer() != Owner().Layer()) Utils::SetLayerRecursively(Owner(), muzzle->Layer());
  for (int i = 0; i < std::ssize(_meshes); ++i) {
    if (!_meshes[i]) continue;
    _meshes[i]->SetActive(i == index);
    if (i == index) _meshes[i]->SetLocalEulerAngles({0, 0, Random::Value() * 360});
  }
  // The timer of an earlier shot must end here, or it would hide this flash too soon.
  _hiding.Stop();
  _hiding = StartRoutine(Hide());
}

Routine MuzzleEffectMesh::Hide() {
  // Keeps the flash visible for at least a frame, even with a duration of zero.
  co_await NextFrame();
  co_await WaitSeconds(_playbackDuration);
  Owner().SetActive(false);
}

ENGINE_DESCRIBE(MuzzleEffectMesh) {
  is.Base<MuzzleEffect>();
  is.Fields<&MuzzleEffectMesh::_playbackDuration, &MuzzleEffectMesh::_meshes, &MuzzleEffectMesh::_muzzleEffectFirst,
            &MuzzleEffectMesh::_muzzleEffectLast>();
}

// --- Particles

float MuzzleEffectParticle::pbDuration() const {
  return Particles ? Particles->duration : _playbackDuration;
}

void MuzzleEffectParticle::Sample() {
  ResetState();
  if (!Particles) Particles = GetComponent<ParticleSystem>();
  if (!Particles) return;
  // A looping system would not end by itself, so its stop action would not switch the object off.
  Particles->isLooping = false;
  Particles->stopAction = ParticleStopAction::DisableObject;
  Particles->Stop();
  Particles->Play();
}

void MuzzleEffectParticle::ResetState() {
  reparented = false;
  _enableTime = 0;
}

void MuzzleEffectParticle::OnFrame() {
  // After `reparentDelay` seconds the flash is detached once and stops following the weapon. The
  // pool's Play attaches it to the muzzle again, and Sample restarts the count.
  if (!Reparent || reparented || (_enableTime += Time::Delta()) < reparentDelay) return;
  reparented = true;
  Owner().SetParent(nullptr);
}

// Keeps the object inactive, otherwise the flash would play when the weapon is raised again.
void MuzzleEffectParticle::OnDisable() {
  Owner().SetActive(false);
}

ENGINE_DESCRIBE(MuzzleEffectParticle) {
  is.Base<MuzzleEffect>();
  is.Fields<&MuzzleEffectParticle::_playbackDuration, &MuzzleEffectParticle::Reparent,
            &MuzzleEffectParticle::reparentDelay, &MuzzleEffectParticle::Particles>();
}

// --- Pool

void MuzzleEffectsPool::Add(const SceneObject& effect, SceneObject* muzzle, int layer) {
  // A copy may have been destroyed together with its parent. Dropping such entries lets the check
  // below see when the effect has to be cloned again.
  std::erase_if(_copies, [](const Copy& copy) { return !copy.object; });
  if (std::ranges::any_of(_copies, [&](const Copy& copy) { return copy.effect.Get() == &effect; })) return;
  // Particle flashes can overlap in quick fire, so they get `cParticlePoolSize` copies; another
  // flash has a single copy, which is restarted.
  for (int left = effect.GetComponent<MuzzleEffectParticle>() ? cParticlePoolSize : 1; left > 0; --left) {
    SceneObject& object = SceneObject::Clone(effect);
    object.SetActive(false);
    object.SetName(effect.Name());
    object.SetParent(muzzle, false);
    Utils::SetLayerRecursively(object, layer);
    // The effect belongs to this muzzle, so it must not return to one of the battle's pools.
    if (auto* const timer = object.GetComponent<WeaponsEffectsPool::ReturnToPoolAfterSeconds>()) {
      timer->SetEnabled(false);
    }
    _copies.push_back({&effect, &object});
  }
}

void MuzzleEffectsPool::Play(const SceneObject& effect, SceneObject* muzzle, int layer) {
  Add(effect, muzzle, layer);
  const auto next = std::ranges::find_if(_copies, [&](const Copy& copy) { return copy.effect.Get() == &effect; });
  SceneObject& object = *next->object;
  // Sends the copy to the back, so the one used longest ago comes next: A1, B, A2 becomes B, A2,
  // A1. `object` is bound before this, because `next` may refer to another copy afterwards.
  std::rotate(next, next + 1, _copies.end());

  if (object.Parent() != muzzle) object.SetParent(muzzle, false);
  object.SetLocalPosition({});
  object.SetLocalRotation({});
  if (object.Layer() != layer) Utils::SetLayerRecursively(object, layer);
  const bool wasAwake = object.IsActiveSelf();
  object.SetActive(true);
  // A flash plays when it is activated, but its child particle systems are activated after it and miss that. So play it
  // again.
  MuzzleEffect* const flash = object.GetComponent<MuzzleEffect>();
  // Activating an object that is already active does not trigger OnEnable, so a mesh flash that is
  // still showing needs Sample; one that was inactive has just been started by OnEnable.
  if (flash && (wasAwake || dynamic_cast<MuzzleEffectParticle*>(flash))) flash->Sample();
}

void MuzzleEffectsPool::Clear() {
  for (const Copy& copy : std::exchange(_copies, {})) SceneObject::Destroy(copy.object.Get());
}
