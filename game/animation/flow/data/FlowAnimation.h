#pragma once

#include <array>
#include <vector>

#include "engine/animation/Pose.h"
#include "engine/base/Curve.h"
#include "engine/describe/ClassInfo.h"
#include "engine/storage/Asset.h"
#include "game/animation/rig/SceletonBones.h"
#include "game/animation/states/CustomBlendTree.h"

// Three curves over one time; one without keys is 0.
struct FlowCurve {
  engine::Curve x, y, z;

  bool IsEmpty() const { return x.Keys().empty() && y.Keys().empty() && z.Keys().empty(); }
  engine::Vec3 At(float time) const { return {x.Evaluate(time), y.Evaluate(time), z.Evaluate(time)}; }
  // As degrees, and so much of that turn.
  engine::Quat TurnAt(float time, float weight) const;
  static void Describe(engine::ClassBuilder<FlowCurve>& is);
};

struct FlowAnimationBoneKey {
  SceletonBoneID boneID = SceletonBoneID::Hips;
  FlowCurve animationCurve;
  static void Describe(engine::ClassBuilder<FlowAnimationBoneKey>& is);
};

// What moves the two targets of a limb.
struct FlowLimbKeys {
  FlowCurve effectorPosition, effectorRotation, hintPosition;
  static void Describe(engine::ClassBuilder<FlowLimbKeys>& is);
};

// The offsets of one moment, which can be weighted and added up.
struct FlowAnimationRuntimeOutput {
  struct Limb {
    engine::Placement effector;
    engine::Vec3 hint;
  };
  std::vector<std::pair<SceletonBoneID, engine::Quat>> rotationOutputData;
  std::vector<std::pair<SceletonBoneID, engine::Vec3>> positionOutputData;
  Limb leftArm, rightArm, leftLeg, rightLeg;

  FlowAnimationRuntimeOutput GetWeighted(float weight) const;
  void Add(const FlowAnimationRuntimeOutput& other);  // a bone keeps one entry
};

// A small movement that is added to a pose: offsets of bones and of the limbs' targets, over a time from 0 to 1.
struct FlowAnimation {
  std::vector<FlowAnimationBoneKey> boneRotationKeys, bonePositionKeys;
  FlowLimbKeys leftArm, rightArm, leftLeg, rightLeg;

  // For tools. A fighter's layer reads the curves themselves, which allocates nothing.
  FlowAnimationRuntimeOutput GetWeighted(float weight, float time) const;
  static void Describe(engine::ClassBuilder<FlowAnimation>& is);
};

// Such movements, placed by the direction in which he goes. All fighters share them.
using StreamBlendTree = CustomBlendTree<FlowAnimation>;

// The two steps with which a standing fighter follows a turn.
struct TurnSettings {
  FlowCurve hipsCurve;                       // over both steps
  engine::Curve kneeAltCurve, footAltCurve;  // over each
  static void Describe(engine::ClassBuilder<TurnSettings>& is);
};
struct StandTurnSettings {
  TurnSettings leftTurn, rightTurn;  // by the foot that goes first
  static void Describe(engine::ClassBuilder<StandTurnSettings>& is);
};

class CharacterAnimationFlowData : public engine::Asset {
 public:
  StreamBlendTree crouchMoveBlendTree, aimMoveBlendTree, jumpBlendTree;
  StandTurnSettings standTurnSettings;
  static void Describe(engine::ClassBuilder<CharacterAnimationFlowData>& is);
};
