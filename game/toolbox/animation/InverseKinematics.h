#pragma once

#include <map>
#include <string>
#include <vector>

#include "engine/animation/Pose.h"
#include "engine/scene/SceneObject.h"

// Brings one arm's hand to a target, with the elbow towards a hint. It stands on the arm's collarbone. The bones may
// have any lengths; at rest the elbow points back, as a fighter's does.
class InverseKinematics : public engine::Component {
 public:
  engine::Ref<engine::SceneObject> upperArm, forearm, hand, elbow, target;
  engine::Vec3 uppperArm_OffsetRotation, forearm_OffsetRotation, hand_OffsetRotation;  // degrees, on top
  bool handMatchesTargetRotation = true;
  float weight = 1;
  bool IsManualUpdate = false;  // else it solves in every late frame

  bool IsNeedToCalculated() const { return weight > 0; }
  bool IsCanBeCalculated() const { return upperArm && forearm && hand && elbow && target; }
  void RecalculateIK();
  // In the world, before the last solve.
  engine::Vec3 originHandPosition, originElbowPosition;
  engine::Quat originHandRotation;

  // --- turns that are forced on the joints below the hand that have "Digit" in their names
  void AddPhalanxRotation(const std::string& name, const engine::Quat& rotation) { _phalanxRotations[name] = rotation; }
  void InitPhalanxRotations();  // as they stand
  void ClearPhalanxRotations() { _phalanxRotations.clear(); }
  void AllignPhalanx() const;

  void OnStart() override;
  void OnLateFrame() override;
  static void Describe(engine::ClassBuilder<InverseKinematics>& is);

 private:
  void CollectPhalanx(const engine::SceneObject& below);

  engine::Pose _arm;  // three bones, in the world
  std::vector<engine::Ref<engine::SceneObject>> _phalanxTransforms;
  std::map<std::string, engine::Quat> _phalanxRotations;
};

// Both arms' solvers, and the object below which their targets hang.
class InverseKinematicsController : public engine::Component {
 public:
  engine::Ref<engine::SceneObject> MainIKRoot;
  engine::Ref<InverseKinematics> leftIK, rightIK;

  // From the world into that object; without one, they stay as they are.
  engine::Vec3 GetLocalPositionForHandler(const engine::Vec3& worldPosition) const;
  engine::Quat GetLocalRotationForHandler(const engine::Quat& worldRotation) const;
  void RecalculateIK() const;  // the right one first
  static void Describe(engine::ClassBuilder<InverseKinematicsController>& is);
};
