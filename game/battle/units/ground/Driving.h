#pragma once

#include <vector>

#include "game/assets/effects/ParticleSystems.h"
#include "game/battle/units/core/BattleUnitBase.h"

class BattleUnitToNavMeshInclineAligner;
namespace engine {
class AudioSource;
class NavAgent;
}  // namespace engine

// On what rolls: its wheels, its dust and its motor follow how it moves, on every client.
class DrivingEffects : public engine::Component {
 public:
  void OnEnable() override;
  void OnFrame() override;
  void OnDisable() override;
  static void Describe(engine::ClassBuilder<DrivingEffects>& is);

 private:
  void SetMoving(bool isMoving);

  std::vector<engine::Ref<engine::SceneObject>> _wheels;  // turning around x
  float _wheelRadius = 0.14f;                             // metres
  ParticleSystems _movementParticles;
  engine::Ref<engine::AudioSource> _movementAudioSource;
  float _delayBeforeDisableMovementEffectsAfterStop = 0.2f;

  engine::Vec3 _lastPosition;
  float _lastRotY = 0;
  float _sleepTime = 0;  // seconds that it has stood still
  bool _isMoving = false;
};

// Moves a unit's body over the ground, on the client that acts for its owner: a part of its control. The view has a
// navigation agent, and one that tilts with the ground has an aligner.
class BattleUnitDriver {
 public:
  BattleUnitDriver(const BattleUnitBase& unit, float speed);
  ~BattleUnitDriver();

  engine::NavAgent& Agent() const { return *_agent; }
  // For a body that turns by itself: first towards the next corner of its way, and then it drives there.
  void RotateToNavMeshDestination(float turnShare);
  void RotateTo(const engine::Vec3& point, float turnShare);  // where it stands

  void ReportPose();  // once a frame
  engine::Vec3 Position() const { return _body->Position(); }

 private:
  const BattleUnitBase& _unit;
  const engine::Ref<engine::SceneObject> _body;
  const engine::Ref<engine::NavAgent> _agent;
  const engine::Ref<BattleUnitToNavMeshInclineAligner> _aligner;  // or none
  engine::Vec3 _reportedPosition, _reportedRotation;
};
