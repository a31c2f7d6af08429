/*
 * Adds a temporary rotation to animated bones and varies its strength to make them flinch. In
 * OnLateFrame, a BoneTransformWeight saves the local pose of a bone before changing it. The next
 * OnFrame or OnDisable of any such component restores the saved poses of all of them. BoneShaker
 * supplies the settings and moves the weight from 1 to 0 and back in a routine that runs across
 * frames.
 */
#include "game/animation/rig/BoneShaker.h"

#include "engine/base/Time.h"

using namespace engine;

// --- BoneTransformWeight

// The local poses of all bones before the additional rotations of this frame. All components share one list, because
// the rotations of several components can affect the same bone.
std::vector<BoneTransformWeight::Place>& BoneTransformWeight::PosesBeforeRotation() {
  // Allocated once and not destroyed at exit, so components that are torn down late can still use
  // the list.
  static auto& places = *new std::vector<Place>;
  return places;
}

// Must come before each change to a bone, or the change outlives the frame. Recording the same
// bone several times is fine.
void BoneTransformWeight::Touch(SceneObject& bone) {
  PosesBeforeRotation().push_back({&bone, {bone.LocalPosition(), bone.LocalRotation()}});
}

void BoneTransformWeight::UndoRotations() {
  // Newest first, so that a bone recorded twice ends at its oldest pose. If it was saved at 0
  // degrees and again at 10 after a first turn, it goes to 10 and then to 0. The first component
  // to get here empties the list for the others.
  for (auto& places = PosesBeforeRotation(); !places.empty(); places.pop_back()) {
    const auto& [bone, place] = places.back();
    if (!bone) continue;
    bone->SetLocalPosition(place.position);
    bone->SetLocalRotation(place.rotation);
  }
}

void BoneTransformWeight::OnCreate() {
  CacheBelow(Owner());
}

// An inactive object hides everything below it, whereas one named "Target..." is left out but its
// children are still visited. A parent is stored before its children, an order that the
// compensation needs.
void BoneTransformWeight::CacheBelow(SceneObject& node) {
  if (!node.IsActiveSelf()) return;
  if (!node.Name().starts_with("Target")) _cachedChilds.emplace_back(&node);
  for (SceneObject& child : node.Children()) CacheBelow(child);
}

void BoneTransformWeight::OnLateFrame() {
  constexpr float kMinInvisibleWeight = 0.99f;
  if (weight >= kMinInvisibleWeight) return;
  if (compensationPrecision > 0) {
    // World poses have to be taken before the first turn, as they are the goal of the
    // compensation.
    for (const Ref<SceneObject>& child : _cachedChilds) {
      if (child) _compensationMask.push_back({child, {child->Position(), child->Rotation()}});
    }
  }
  Turn(Owner(), 1 - weight);
  SceneObject* above = Owner().Parent();
  for (int level = 1; level <= invovledParentsLevel && above; ++level, above = above->Parent()) {
    // At weight 0.25 the bone itself turns by 0.75 of the rotation, its parent by 0.5 and the next
    // parent by 0.25.
    Turn(*above, (1 - 2 * weight) / level);
  }
  // Moving a parent also carries its children along, so parents come first and each child is
  // corrected from where that leaves it.
  for (const Place& recorded : _compensationMask) MoveBackPartly(recorded, compensationPrecision);
  _compensationMask.clear();
}

// Multiplying on the right turns the bone about its own axes, on top of the animated rotation.
void BoneTransformWeight::Turn(SceneObject& bone, float share) const {
  Touch(bone);
  bone.SetLocalRotation(bone.LocalRotation() * Lerp(Quat(), Quat::Euler(additionalRotation), share));
}

void BoneTransformWeight::MoveBackPartly(const Place& recorded, float precision) {
  SceneObject& object = *recorded.object;
  Touch(object);
  const Placement place = Lerp(Placement{object.Position(), object.Rotation()}, recorded.place, precision);
  object.SetPositionAndRotation(place.position, place.rotation);
}

void BoneTransformWeight::BuildCompensationMask(SceneObject& node) {
  for (SceneObject& child : node.Children()) {
    // The component's own bone is left out, but in recursive mode the objects below it are still
    // recorded.
    if (&child != &Owner()) _compensationMask.push_back({&child, {child.Position(), child.Rotation()}});
    if (compensationType == ChildCompensationType::RecursiveLayer) BuildCompensationMask(child);
  }
}

// Handles and removes just the entries below the given node, so masks built for other nodes wait
// for their own call.
void BoneTransformWeight::RecursiveCompensation(const SceneObject& node, float precision) {
  const auto isBelow = [&](const Place& recorded) { return recorded.object && recorded.object->IsChildOf(node); };
  for (const Place& recorded : _compensationMask) {
    if (isBelow(recorded)) MoveBackPartly(recorded, precision);
  }
  std::erase_if(_compensationMask, isBelow);
}

ENGINE_DESCRIBE(BoneTransformWeight) {
  using Self = BoneTransformWeight;
  is.Fields<&Self::weight, &Self::additionalRotation, &Self::invovledParentsLevel, &Self::compensationPrecision,
            &Self::compensationType>();
}

// --- BoneShaker

void BoneShaker::OnEnable() {
  _currentBoneWeightController = GetComponent<BoneTransformWeight>();
  if (_currentBoneWeightController) _currentBoneWeightController->SetEnabled(true);
}

void BoneShaker::OnDisable() {
  // Stops the routine and resets the weight first, so the bone is not left partly turned when the
  // component is enabled again.
  Abort();
  if (_currentBoneWeightController) _currentBoneWeightController->SetEnabled(false);
}

void BoneShaker::ShakeBone() {
  BoneTransformWeight* const bone = _currentBoneWeightController.Get();
  if (!bone || !IsActiveAndEnabled()) return;
  bone->compensationPrecision = compensationPrecision;
  bone->additionalRotation = targetRotation;
  bone->invovledParentsLevel = involvedParentsLevel;
  // Two routines at once would pull the same weight in opposite directions. The weight itself is
  // not reset, which keeps a repeated hit smooth.
  _routine.Stop();
  _routine = StartRoutine(Shake());
}

void BoneShaker::Abort() {
  _routine.Stop();
  if (_currentBoneWeightController) _currentBoneWeightController->weight = 1;
}

// Speeds must be above zero, or the goal is not reached. At the default 0.05 the weight changes by
// 3 per second, so each direction takes about a third of a second. The exact comparison relies on
// MoveTowards stopping at the goal.
Routine BoneShaker::Shake() {
  constexpr float kStepsASecond = 60;
  for (const auto& [goal, speed] : {std::pair{0.0f, shakeSpeed}, {1.0f, returnSpeed.value_or(shakeSpeed)}}) {
    while (_currentBoneWeightController->weight != goal) {
      float& weight = _currentBoneWeightController->weight;
      weight = MoveTowards(weight, goal, speed * kStepsASecond * Time::Delta());
      co_await NextFrame();
    }
  }
}

ENGINE_DESCRIBE(BoneShaker) {
  is.Fields<&BoneShaker::shakeSpeed, &BoneShaker::returnSpeed, &BoneShaker::shakePower,
            &BoneShaker::compensationPrecision, &BoneShaker::involvedParentsLevel, &BoneShaker::targetRotation>();
}
