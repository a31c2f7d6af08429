#pragma once

#include <array>
#include <vector>

#include "engine/animation/Pose.h"
#include "engine/base/Curve.h"
#include "engine/describe/ClassInfo.h"
#include "engine/storage/Asset.h"
#include "game/animation/rig/SceletonBones.h"
#include "game/animation/states/CustomBlendTree.h"

// A vector that changes over time, with one curve for each axis. A curve without keys returns 0.
struct FlowCurve {
  engine::Curve x, y, z;

  bool IsEmpty() const { return x.Keys().empty() && y.Keys().empty() && z.Keys().empty(); }
  engine::Vec3 At(float time) const { return {x.Evaluate(time), y.Evaluate(time), z.Evaluate(time)}; }
  // Reads the curves as Euler angles in degrees, and scales the rotation by `weight`.
  engine::Quat TurnAt(float time, float weight) const;
  static void Describe(engine::ClassBuilder<FlowCurve>& is);
};

struct FlowAnimationBoneKey {
  SceletonBoneID boneID = SceletonBoneID::Hips;
  FlowCurve animationCurve;
  static void Describe(engine::ClassBuilder<FlowAnimationBoneKey>& is);
};

// Curves for the two targets of a limb.
struct FlowLimbKeys {
  FlowCurve effectorPosition, effectorRotation, hintPosition;
  static void Describe(engine::ClassBuilder<FlowLimbKeys>& is);
};

// The offsets of a FlowAnimation at one point in time.
struct FlowAnimationRuntimeOutput {
  struct Limb {
    engine::Placement effector;
    engine::Vec3 hint;
  };
  std::vector<std::pair<SceletonBoneID, engine::Quat>> rotationOutputData;
  std::vector<std::pair<SceletonBoneID, engine::Vec3>> positionOutputData;
  Limb leftArm, rightArm, leftLeg, rightLeg;

  FlowAnimationRuntimeOutput GetWeighted(float weight) const;
  void Add(const FlowAnimationRuntimeOutput& other);
};

// A small movement that is added to a pose: offsets of bones and of the limbs' targets over a normalised time.
struct FlowAnimation {
  std::vector<FlowAnimationBoneKey> boneRotationKeys, bonePositionKeys;
  FlowLimbKeys leftArm, rightArm, leftLeg, rightLeg;

  // Returns the offsets at this time, scaled by `weight`. For tools: a fighter's layer evaluates the curves directly to
  // avoid memory allocations.
  FlowAnimationRuntimeOutput GetWeighted(float weight, float time) const;
  static void Describe(engine::ClassBuilder<FlowAnimation>& is);
};

// Animations that are blended by the fighter's direction of movement. All fighters share them.
using StreamBlendTree = CustomBlendTree<FlowAnimation>;

// The steps of a standing fighter whose feet follow the turned body: first one foot, then the other.
struct TurnSettings {
  FlowCurve hipsCurve;                       // time 0 to 1 covers both steps
  engine::Curve kneeAltCurve, footAltCurve;  // time 0 to 1 covers one step
  static void Describe(engine::ClassBuilder<TurnSettings>& is);
};
struct StandTurnSettings {
  TurnSettings leftTurn, rightTurn;  // named after the foot that moves first
  static void Describe(engine::ClassBuilder<StandTurnSettings>& is);
};

class CharacterAnimationFlowData : public engine::Asset {
 public:
  StreamBlendTree crouchMoveBlendTree, aimMoveBlendTree, jumpBlendTree;
  StandTurnSettings standTurnSettings;
  static void Describe(engine::ClassBuilder<CharacterAnimationFlowData>& is);
};
