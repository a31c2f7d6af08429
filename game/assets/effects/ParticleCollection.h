#pragma once

#include "engine/scene/SceneObject.h"
#include "game/assets/effects/ParticleSystems.h"

// All particle systems below one object, handled as one effect.
class ParticleCollection {
 public:
  explicit ParticleCollection(engine::SceneObject& parent);

  // By which it is placed; null once it is gone.
  engine::SceneObject* Source() const { return _sourceParent.Get(); }

  void Play(bool withChildren);
  void PlayAt(engine::SceneObject& followed);  // and stays with it
  void Stop() { StopAll(_particles); }
  void SetActive(bool isActive);

 private:
  engine::Ref<engine::SceneObject> _sourceParent;
  ParticleSystems _particles;
};
