#pragma once

#include <string>

#include "engine/base/Event.h"
#include "engine/scene/ParentConstraint.h"
#include "game/animation/rig/BoneProportionsData.h"
#include "game/toolbox/animation/InverseKinematics.h"

// Positions of a hand and its elbow, relative to the solvers' root.
struct IKFlowData {
  engine::Vec3 effectorPosition;
  engine::Quat effectorRotation;
  engine::Vec3 hintPosition;
};

struct IKContrtollerStatePair {
  IKFlowData leftIKState, rightIKState;
};

// Applies a skin's proportions to a model in OnLateFrame, then moves the hands back to where the clips have put
// them.
class AnimatorTargetingController : public engine::Component {
 public:
  engine::Ref<InverseKinematicsController> IKController;
  engine::Ref<AnimationRetargetingEvaluator> retargetingEvaluator;
  bool IsRetargetEnabled = false, IsProcessIK = false;

  void SetRetargetData(BoneProportionsData* proportions) { retargetingEvaluator->proportionData = proportions; }
  engine::Event<> onRetargetBonesDone;
  // Raised before the arms are bent. Handlers may change the positions of hands and elbows.
  engine::Event<IKContrtollerStatePair&> onProccessIK;

  void OnLateFrame() override;
  static void Describe(engine::ClassBuilder<AnimatorTargetingController>& is);

 private:
  IKFlowData StateOf(const InverseKinematics& arm) const;
};

// Solves the right arm again in OnLateFrame, in case other components have moved its target.
class WeaponIKPoseController : public engine::Component {
 public:
  engine::Ref<InverseKinematics> RightIK;

  void OnLateFrame() override;
  static void Describe(engine::ClassBuilder<WeaponIKPoseController>& is);
};

// Makes its object follow another one, which is found by its path below a root.
class ConstraintTargetWrap : public engine::Component {
 public:
  std::string rootRelatedTranformPath;
  engine::Ref<engine::SceneObject> rootBind;

  void Extract();  // adds the followed object to the constraint; each call adds it again
  // The constraint that moves the object; null if there is nothing to follow.
  engine::ParentConstraint* extractedContraint();
  static void Describe(engine::ClassBuilder<ConstraintTargetWrap>& is);

 private:
  engine::Ref<engine::ParentConstraint> _extractedContraint;
};
