#pragma once

#include <optional>
#include <vector>

#include "engine/animation/Pose.h"
#include "engine/scene/SceneObject.h"

// Turns its bone a little further after the frame's animation. The next frame begins without the turn, so that it never
// adds up, not even on bones that no clip moves.
class BoneTransformWeight : public engine::Component {
 public:
  ENGINE_NESTED_ENUM(ChildCompensationType, int32_t, OnlyFirstLayer, RecursiveLayer);

  float weight = 1;                 // 1: the bone is left alone; 0: it has all of the turn
  engine::Vec3 additionalRotation;  // degrees
  int invovledParentsLevel = 0;     // so many of the bones above it turn too, each one less
  float compensationPrecision = 0;  // 0..1: how far the bone and what hangs on it are then pulled back
  ChildCompensationType compensationType = ChildCompensationType::OnlyFirstLayer;

  // The same two steps by hand, for what lies below another node: note where it stands, and later pull it back there.
  void BuildCompensationMask(engine::SceneObject& node);
  void RecursiveCompensation(const engine::SceneObject& node, float precision);

  void OnCreate() override;
  void OnFrame() override { TakeTurnsBack(); }
  void OnLateFrame() override;
  void OnDisable() override { TakeTurnsBack(); }
  static void Describe(engine::ClassBuilder<BoneTransformWeight>& is);

 private:
  struct Place {
    engine::Ref<engine::SceneObject> object;
    engine::Placement place;
  };
  static std::vector<Place>& Untouched();
  static void Touch(engine::SceneObject& bone);
  static void TakeTurnsBack();
  void CacheBelow(engine::SceneObject& node);
  void Turn(engine::SceneObject& bone, float share) const;
  static void PullBack(const Place& recorded, float precision);

  std::vector<engine::Ref<engine::SceneObject>> _cachedChilds;  // itself and all below it, but for targets
  std::vector<Place> _compensationMask;                         // in the world, parents first
};

// Makes its bone flinch: quickly away, and back again.
class BoneShaker : public engine::Component {
 public:
  // Shares of the whole turn in a sixtieth of a second. Without a speed of its own, the way back is as fast.
  float shakeSpeed = 0.05f;
  std::optional<float> returnSpeed;
  float shakePower = 1;  // degrees for a hit's direction of length 1
  float compensationPrecision = 0.5f;
  int involvedParentsLevel = 0;
  engine::Vec3 targetRotation;  // degrees

  // In a flinch, it goes on from where the bone is.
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
