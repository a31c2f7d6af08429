#pragma once

#include "engine/scene/SceneObject.h"
#include "game/assets/effects/ParticleSystems.h"

// All particle systems below one object, handled as one effect.
class ParticleCollection {
 public:
  explicit ParticleCollection(engine::SceneObject& parent);

  // The object that positions the effect, or null if it has been destroyed.
  engine::SceneObject* Source() const { return _sourceParent.Get(); }

  void Play(bool withChildren);
  void PlayAt(engine::SceneObject& followed);  // plays the effect at this object and moves it with the object
  void Stop() { StopAll(_particles); }
  void SetActive(bool isActive);

 private:
  engine::Ref<engine::SceneObject> _sourceParent;
  ParticleSystems _particles;
};
