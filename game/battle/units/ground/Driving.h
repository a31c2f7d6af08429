#pragma once

#include <vector>

#include "game/assets/effects/ParticleSystems.h"
#include "game/battle/units/core/BattleUnitBase.h"

class BattleUnitToNavMeshInclineAligner;
namespace engine {
class AudioSource;
class NavAgent;
}  // namespace engine

// Adjusts a vehicle's wheels, dust and engine sound to its movement, on every client.
class DrivingEffects : public engine::Component {
 public:
  void OnEnable() override;
  void OnFrame() override;
  void OnDisable() override;
  static void Describe(engine::ClassBuilder<DrivingEffects>& is);

 private:
  void SetMoving(bool isMoving);

  std::vector<engine::Ref<engine::SceneObject>> _wheels;  // they turn about their x axis
  float _wheelRadius = 0.14f;                             // metres
  ParticleSystems _movementParticles;
  engine::Ref<engine::AudioSource> _movementAudioSource;
  float _delayBeforeDisableMovementEffectsAfterStop = 0.2f;

  engine::Vec3 _lastPosition;
  float _lastRotY = 0;
  float _sleepTime = 0;  // seconds without movement
  bool _isMoving = false;
};

// Moves a unit over the ground, on the client that controls it. Each control of a vehicle owns a BattleUnitDriver. The
// view must have a navigation agent. It may have an aligner, which tilts it on slopes.
class BattleUnitDriver {
 public:
  BattleUnitDriver(const BattleUnitBase& unit, float speed);
  ~BattleUnitDriver();

  engine::NavAgent& Agent() const { return *_agent; }
  // For vehicles that steer themselves: turns towards the next corner of the path, and only then drives there.
  // `turnShare` is the fraction of the remaining rotation to turn in this frame.
  void RotateToNavMeshDestination(float turnShare);
  void RotateTo(const engine::Vec3& point, float turnShare);  // turns on the spot

  void ReportPose();  // call it once a frame
  engine::Vec3 Position() const { return _body->Position(); }

 private:
  const BattleUnitBase& _unit;
  const engine::Ref<engine::SceneObject> _body;
  const engine::Ref<engine::NavAgent> _agent;
  const engine::Ref<BattleUnitToNavMeshInclineAligner> _aligner;  // may be null
  engine::Vec3 _reportedPosition, _reportedRotation;
};
