#pragma once

#include <vector>

#include "engine/scene/SceneObject.h"

namespace engine {
class ParticleSystem;
}

// A muzzle flash. It plays when its object is activated, and deactivates the object at its end.
class MuzzleEffect : public engine::Component {
 public:
  virtual float pbDuration() const = 0;  // seconds
  // Restarts the flash while its object is active.
  virtual void Sample() = 0;
  static void Describe(engine::ClassBuilder<MuzzleEffect>& is);
};

// Shows one of several prepared meshes, at a random angle.
class MuzzleEffectMesh : public MuzzleEffect {
 public:
  float pbDuration() const override { return _playbackDuration; }
  void Sample() override;

  void OnEnable() override;
  static void Describe(engine::ClassBuilder<MuzzleEffectMesh>& is);

 private:
  void Show(int index);
  engine::Routine Hide();

  float _playbackDuration = 0.05f;
  std::vector<engine::Ref<engine::SceneObject>> _meshes;
  // The first flash after an activation uses a random mesh of this range, which excludes the last index.
  int _muzzleEffectFirst = 0, _muzzleEffectLast = 0;
  engine::RoutineHandle _hiding;
};

// Plays particles. It may detach from the weapon, so that its smoke stays where it was.
class MuzzleEffectParticle : public MuzzleEffect {
 public:
  float pbDuration() const override;
  void Sample() override;
  void ResetState();

  void OnEnable() override { Sample(); }
  void OnFrame() override;
  void OnDisable() override;
  static void Describe(engine::ClassBuilder<MuzzleEffectParticle>& is);

 private:
  float _playbackDuration = 2;  // seconds; only used without particles
  bool Reparent = false;
  float reparentDelay = 0.2f;
  engine::Ref<engine::ParticleSystem> Particles;  // by default, the particle system of this object
  float _enableTime = 0;
  bool reparented = false;
};

// The copies of effect templates that one muzzle plays. The pool owns them.
class MuzzleEffectsPool {
 public:
  static constexpr int cParticlePoolSize = 3;

  MuzzleEffectsPool() = default;
  MuzzleEffectsPool(const MuzzleEffectsPool&) = delete;

  // Creates inactive copies of `effect`, unless this pool already has some. A particle effect gets several copies, so
  // that the smoke of several shots can overlap. Any other effect gets one.
  void Add(const engine::SceneObject& effect, engine::SceneObject* muzzle, int layer);
  // Uses the copies in turn.
  void Play(const engine::SceneObject& effect, engine::SceneObject* muzzle, int layer);
  void Clear();
  int Count() const { return static_cast<int>(_copies.size()); }

 private:
  struct Copy {
    engine::Ref<const engine::SceneObject> effect;
    engine::Ref<engine::SceneObject> object;
  };
  std::vector<Copy> _copies;  // ordered by use; the last one played is at the end
};
