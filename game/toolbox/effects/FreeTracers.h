#pragma once

#include "game/assets/effects/WeaponsEffectsPool.h"

// Projectile effects that fly to a target by themselves.

namespace engine {
class AudioSource;
class ParticleSystem;
class TrailRenderer;
}  // namespace engine

// A flight in physics steps. It ends when the distance to the target is less than one step, or the target has been
// passed.
class SteppedTracer : public WeaponsEffectsPool::ReturnToPoolAfterSeconds {
 public:
  void SetTarget(const engine::Vec3& point);
  void SetFlatSpeed(float metresAStep) { flatSpeed = metresAStep; }
  engine::TrailRenderer* Trail() const;

  void OnStart() override { flatSpeed = 1; }
  void OnPhysicsStep() override;
  static void Describe(engine::ClassBuilder<SteppedTracer>& is);

 protected:
  virtual bool CanMove() const { return true; }
  virtual float SpeedFactor() const { return 1; }
  virtual void Arrive() { ResetAndReturnToPool(); }

  std::optional<engine::Vec3> target;
  engine::Vec3 direction, Speed;
  float flatSpeed = 150;

 private:
  float lastDist = 0;  // squared distance to the target in the previous step
};

// A tracer that returns to its pool when it reaches its target.
class Tracer : public SteppedTracer {
 public:
  engine::Ref<engine::AudioSource> TracerAudio;
  static void Describe(engine::ClassBuilder<Tracer>& is);

 private:
  float SpeedFactor() const override;
  void ResetState() override;
};

// An arrow, which can remain stuck in its target. It then does not move until `Restore` is called.
class ArrowTracer : public SteppedTracer {
 public:
  float deepToTarget = 2;  // how far before the target it stops, in metres
  bool returnToPool = false;

  void Restore() override;
  static void Describe(engine::ClassBuilder<ArrowTracer>& is);

 private:
  bool CanMove() const override { return _canMove; }
  void Arrive() override;

  bool _canMove = true;
};

// Particles that are updated in frames. They start to move after a few frames, and their lifetime begins then.
class BulletTracer : public WeaponsEffectsPool::ReturnToPoolAfterSeconds {
 public:
  void Play(const engine::Vec3& startPos, const engine::Vec3& target);

  void OnFrame() override;
  static void Describe(engine::ClassBuilder<BulletTracer>& is);

 private:
  void ResetState() override;

  engine::Ref<engine::ParticleSystem> _pSystem;
  float _movementSpeed = 1;  // metres per second
  int _frameDelayCount = 2, _curFrameDelayCount = 0;
  std::optional<engine::Vec3> _target;
};

// Moves endlessly, by the same distance in each frame.
class SpeedTracer : public engine::Component {
 public:
  float flatSpeed = 15;
  engine::Vec3 Speed;
  bool active = true;

  void OnStart() override { Speed *= flatSpeed; }
  void OnFrame() override;
  static void Describe(engine::ClassBuilder<SpeedTracer>& is);
};
