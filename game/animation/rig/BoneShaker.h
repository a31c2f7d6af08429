#pragma once

#include <optional>
#include <vector>

#include "engine/animation/Pose.h"
#include "engine/scene/SceneObject.h"

// Adds a rotation to its bone after the frame's animation. The rotation is removed before the next frame; otherwise it
// would accumulate on bones that no clip moves.
class BoneTransformWeight : public engine::Component {
 public:
  ENGINE_NESTED_ENUM(ChildCompensationType, int32_t, OnlyFirstLayer, RecursiveLayer);

  float weight = 1;                 // 0: the whole additional rotation; 1: none
  engine::Vec3 additionalRotation;  // degrees
  int invovledParentsLevel = 0;     // number of parent bones that rotate, too, each less than the one below it
  // After the rotation, the bone and its children are moved back towards their previous poses by this fraction, 0 to 1.
  float compensationPrecision = 0;
  ChildCompensationType compensationType = ChildCompensationType::OnlyFirstLayer;

  // The same compensation for the children of another node: BuildCompensationMask records their poses before the node
  // moves, and RecursiveCompensation then moves them back by the fraction `precision`.
  void BuildCompensationMask(engine::SceneObject& node);
  void RecursiveCompensation(const engine::SceneObject& node, float precision);

  void OnCreate() override;
  void OnFrame() override { UndoRotations(); }
  void OnLateFrame() override;
  void OnDisable() override { UndoRotations(); }
  static void Describe(engine::ClassBuilder<BoneTransformWeight>& is);

 private:
  struct Place {
    engine::Ref<engine::SceneObject> object;
    engine::Placement place;
  };
  static std::vector<Place>& PosesBeforeRotation();
  static void Touch(engine::SceneObject& bone);
  static void UndoRotations();
  void CacheBelow(engine::SceneObject& node);
  void Turn(engine::SceneObject& bone, float share) const;
  static void MoveBackPartly(const Place& recorded, float precision);

  // The bone and the active objects below it, except those named "Target...".
  std::vector<engine::Ref<engine::SceneObject>> _cachedChilds;
  std::vector<Place> _compensationMask;  // in world space, parents first
};

// Makes its bone flinch: turns it away quickly, and back again.
class BoneShaker : public engine::Component {
 public:
  // Fractions of the whole rotation per 1/60 s. Without `returnSpeed`, the bone returns at `shakeSpeed`.
  float shakeSpeed = 0.05f;
  std::optional<float> returnSpeed;
  float shakePower = 1;  // degrees, for a hit direction of length 1
  float compensationPrecision = 0.5f;
  int involvedParentsLevel = 0;
  engine::Vec3 targetRotation;  // degrees

  // Starts the flinch, from the bone's current rotation if it is already flinching.
  void ShakeBone();
  void Abort();

  void OnEnable() override;
  void OnDisable() override;
  static void Describe(engine::ClassBuilder<BoneShaker>& is);

 private:
  engine::Routine Shake();

  engine::Ref<BoneTransformWeight> _currentBoneWeightController;
  engine::RoutineHandle _routine;
};
