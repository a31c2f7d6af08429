#pragma once

#include <string>

#include "engine/base/Event.h"
#include "engine/scene/ParentConstraint.h"
#include "game/animation/rig/BoneProportionsData.h"
#include "game/toolbox/animation/InverseKinematics.h"

// Where a hand and its elbow are, within the solvers' root.
struct IKFlowData {
  engine::Vec3 effectorPosition;
  engine::Quat effectorRotation;
  engine::Vec3 hintPosition;
};

struct IKContrtollerStatePair {
  IKFlowData leftIKState, rightIKState;
};

// In every late frame it gives a model a skin's proportions, and brings its hands back to where the clips had them.
class AnimatorTargetingController : public engine::Component {
 public:
  engine::Ref<InverseKinematicsController> IKController;
  engine::Ref<AnimationRetargetingEvaluator> retargetingEvaluator;
  bool IsRetargetEnabled = false, IsProcessIK = false;

  void SetRetargetData(BoneProportionsData* proportions) { retargetingEvaluator->proportionData = proportions; }
  engine::Event<> onRetargetBonesDone;
  engine::Event<IKContrtollerStatePair&> onProccessIK;  // may move the targets before the arms are bent

  void OnLateFrame() override;
  static void Describe(engine::ClassBuilder<AnimatorTargetingController>& is);

 private:
  IKFlowData StateOf(const InverseKinematics& arm) const;
};

// Solves the right arm once more in every late frame, when others may have moved its target.
class WeaponIKPoseController : public engine::Component {
 public:
  engine::Ref<InverseKinematics> RightIK;

  void OnLateFrame() override;
  static void Describe(engine::ClassBuilder<WeaponIKPoseController>& is);
};

// Keeps its object at one that is found by its path below a root.
class ConstraintTargetWrap : public engine::Component {
 public:
  std::string rootRelatedTranformPath;
  engine::Ref<engine::SceneObject> rootBind;

  void Extract();                                  // each call takes one more source
  engine::ParentConstraint* extractedContraint();  // null while there is nothing to follow
  static void Describe(engine::ClassBuilder<ConstraintTargetWrap>& is);

 private:
  engine::Ref<engine::ParentConstraint> _extractedContraint;
};
