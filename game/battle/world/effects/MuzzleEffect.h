#pragma once

#include <vector>

#include "engine/scene/SceneObject.h"

namespace engine {
class ParticleSystem;
}

// A flash on a muzzle. It plays when its object wakes, and puts the object to sleep when it is over.
class MuzzleEffect : public engine::Component {
 public:
  virtual float pbDuration() const = 0;  // seconds
  // Plays it again while it is still awake.
  virtual void Sample() = 0;
  static void Describe(engine::ClassBuilder<MuzzleEffect>& is);
};

// Shows one of several prepared shapes, turned by chance.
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
  int _muzzleEffectFirst = 0, _muzzleEffectLast = 0;  // of which a first flash is picked; the last is left out
  engine::RoutineHandle _hiding;
};

// Plays particles, and may let go of the weapon so that its smoke stays where it was.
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
  float _playbackDuration = 2;  // counts only without particles
  bool Reparent = false;
  float reparentDelay = 0.2f;
  engine::Ref<engine::ParticleSystem> Particles;  // by default those of its own object
  float _enableTime = 0;
  bool reparented = false;
};

// The copies of effect templates that one muzzle plays. It owns them.
class MuzzleEffectsPool {
 public:
  static constexpr int cParticlePoolSize = 3;

  MuzzleEffectsPool() = default;
  MuzzleEffectsPool(const MuzzleEffectsPool&) = delete;

  // Makes sleeping copies, unless it has some: one, or of a particle flash several, so that their smoke overlaps.
  void Add(const engine::SceneObject& effect, engine::SceneObject* muzzle, int layer);
  // The copies take turns.
  void Play(const engine::SceneObject& effect, engine::SceneObject* muzzle, int layer);
  void Clear();
  int Count() const { return static_cast<int>(_copies.size()); }

 private:
  struct Copy {
    engine::Ref<const engine::SceneObject> effect;
    engine::Ref<engine::SceneObject> object;
  };
  std::vector<Copy> _copies;  // the one that was played last comes last
};
