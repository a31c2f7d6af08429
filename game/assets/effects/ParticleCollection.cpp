/*
 * Gathers the particle systems below an object once, in the constructor, and then controls them
 * together. Systems added to the object later are not part of the collection.
 */
#include "game/assets/effects/ParticleCollection.h"

#include "engine/effects/ParticleSystem.h"
#include "engine/scene/ParentConstraint.h"

using namespace engine;

ParticleCollection::ParticleCollection(SceneObject& parent) : _sourceParent(&parent) {
  for (ParticleSystem* system : parent.GetComponentsInChildren<ParticleSystem>(true)) _particles.emplace_back(system);
}

void ParticleCollection::Play(bool withChildren) {
  using enum ParticleSystem::Reach;
  for (const Ref<ParticleSystem>& system : _particles) {
    if (system) system->Play(withChildren ? WithChildren : Alone);
  }
}

void ParticleCollection::SetActive(bool isActive) {
  if (_sourceParent) _sourceParent->SetActive(isActive);
}

void ParticleCollection::PlayAt(engine::SceneObject& followed) {
  if (!_sourceParent) return;
  // Removes the constraint of an earlier call first, so that the effect doesn't stay tied to the
  // previous object.
  engine::SceneObject::DestroyNow(_sourceParent->GetComponent<engine::ParentConstraint>());
  _sourceParent->AddComponent<engine::ParentConstraint>().AddSource(followed);
  _sourceParent->SetPositionAndRotation(followed.Position(), followed.Rotation());
  // Activation must come before Play, because inactive systems cannot play.
  SetActive(true);
  Play(true);
}
