#pragma once

#include "game/assets/effects/WeaponsEffectsPool.h"

// Things that fly to a target by themselves, once they are given one.

namespace engine {
class AudioSource;
class ParticleSystem;
class TrailRenderer;
}  // namespace engine

// A flight by physics steps. It has arrived when it is within a step of its target, or has passed it.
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
  virtual float StepShare() const { return 1; }
  virtual void Arrive() { ResetAndReturnToPool(); }

  std::optional<engine::Vec3> target;
  engine::Vec3 direction, Speed;
  float flatSpeed = 150;

 private:
  float lastDist = 0;  // squared
};

// Goes back to its pool when it has arrived.
class Tracer : public SteppedTracer {
 public:
  engine::Ref<engine::AudioSource> TracerAudio;
  static void Describe(engine::ClassBuilder<Tracer>& is);

 private:
  float StepShare() const override;
  void ResetState() override;
};

// May stay stuck in its target, and then flies no more until it is restored.
class ArrowTracer : public SteppedTracer {
 public:
  float deepToTarget = 2;  // metres short of it
  bool returnToPool = false;

  void Restore() override;
  static void Describe(engine::ClassBuilder<ArrowTracer>& is);

 private:
  bool CanMove() const override { return _canMove; }
  void Arrive() override;

  bool _canMove = true;
};

// Particles that fly frame by frame, after a few at their start. Its time in the world counts from then.
class BulletTracer : public WeaponsEffectsPool::ReturnToPoolAfterSeconds {
 public:
  void Play(const engine::Vec3& startPos, const engine::Vec3& target);

  void OnFrame() override;
  static void Describe(engine::ClassBuilder<BulletTracer>& is);

 private:
  void ResetState() override;

  engine::Ref<engine::ParticleSystem> _pSystem;
  float _movementSpeed = 1;  // metres a second
  int _frameDelayCount = 2, _curFrameDelayCount = 0;
  std::optional<engine::Vec3> _target;
};

// Goes on for ever, by the same way in each frame.
class SpeedTracer : public engine::Component {
 public:
  float flatSpeed = 15;
  engine::Vec3 Speed;
  bool active = true;

  void OnStart() override { Speed *= flatSpeed; }
  void OnFrame() override;
  static void Describe(engine::ClassBuilder<SpeedTracer>& is);
};
