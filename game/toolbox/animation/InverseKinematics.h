#pragma once

#include <map>
#include <string>
#include <vector>

#include "engine/animation/Pose.h"
#include "engine/scene/SceneObject.h"

// Moves the hand of one arm to a target, with the elbow pointing towards a hint. Placed on the arm's collarbone. The
// bones may have any length. In the rest pose the elbow must point backwards, as in a fighter's skeleton.
class InverseKinematics : public engine::Component {
 public:
  engine::Ref<engine::SceneObject> upperArm, forearm, hand, elbow, target;
  // Degrees, added to the solver's result.
  engine::Vec3 uppperArm_OffsetRotation, forearm_OffsetRotation, hand_OffsetRotation;
  bool handMatchesTargetRotation = true;
  float weight = 1;
  bool IsManualUpdate = false;  // false: solves in OnLateFrame

  bool IsNeedToCalculated() const { return weight > 0; }
  bool IsCanBeCalculated() const { return upperArm && forearm && hand && elbow && target; }
  void RecalculateIK();
  // In world space, before the last solve.
  engine::Vec3 originHandPosition, originElbowPosition;
  engine::Quat originHandRotation;

  // --- fixed rotations for the joints below the hand with "Digit" in their names
  void AddPhalanxRotation(const std::string& name, const engine::Quat& rotation) { _phalanxRotations[name] = rotation; }
  void InitPhalanxRotations();  // stores the current rotations
  void ClearPhalanxRotations() { _phalanxRotations.clear(); }
  void AllignPhalanx() const;

  void OnStart() override;
  void OnLateFrame() override;
  static void Describe(engine::ClassBuilder<InverseKinematics>& is);

 private:
  void CollectPhalanx(const engine::SceneObject& below);

  engine::Pose _arm;  // poses of the arm's three bones in world space
  std::vector<engine::Ref<engine::SceneObject>> _phalanxTransforms;
  std::map<std::string, engine::Quat> _phalanxRotations;
};

// The solvers of both arms, and the parent object of their targets.
class InverseKinematicsController : public engine::Component {
 public:
  engine::Ref<engine::SceneObject> MainIKRoot;
  engine::Ref<InverseKinematics> leftIK, rightIK;

  // Convert from world space to the space of `MainIKRoot`. If that is null, the values are returned unchanged.
  engine::Vec3 GetLocalPositionForHandler(const engine::Vec3& worldPosition) const;
  engine::Quat GetLocalRotationForHandler(const engine::Quat& worldRotation) const;
  void RecalculateIK() const;  // solves the right arm first
  static void Describe(engine::ClassBuilder<InverseKinematicsController>& is);
};
