/*
 * Builds and searches a flat list of a fighter's bones. The two Init methods walk the owner's
 * hierarchy and pass objects to AddIfBone, which turns an object's name into a HumanBone through
 * one table and appends a PlayerBone. The lookups scan that same list from the front. Nothing here
 * clears it, so a second Init call only adds bones that are still absent.
 */
#include "game/animation/rig/PlayerSceleton.h"

#include <algorithm>

using namespace engine;

namespace {

struct NamedHumanBone {
  HumanBone type;
  std::string_view name;
};
// Searched by name and by type, so each name and each type may appear only once; of two equal
// entries the later would never be found.
constexpr NamedHumanBone kNamedHumanBones[] = {
    {HumanBone::Hips, "CATRigPelvis"},
    {HumanBone::LeftUpperLeg, "CATRigLLeg1"},
    {HumanBone::RightUpperLeg, "CATRigRLeg1"},
    {HumanBone::LeftLowerLeg, "CATRigLLeg2"},
    {HumanBone::RightLowerLeg, "CATRigRLeg2"},
    {HumanBone::LeftFoot, "CATRigLLegAnkle"},
    {HumanBone::RightFoot, "CATRigRLegAnkle"},
    {HumanBone::Spine, "CATRigSpine1"},
    {HumanBone::Chest, "CATRigSpine2"},
    {HumanBone::Neck, "CATRigNeck"},
    {HumanBone::Head, "CATRigHead"},
    {HumanBone::LeftShoulder, "CATRigLArmCollarbone"},
    {HumanBone::RightShoulder, "CATRigRArmCollarbone"},
    {HumanBone::LeftUpperArm, "CATRigLArm1"},
    {HumanBone::RightUpperArm, "CATRigRArm1"},
    {HumanBone::LeftLowerArm, "CATRigLArm2"},
    {HumanBone::RightLowerArm, "CATRigRArm2"},
    {HumanBone::LeftHand, "CATRigLArmPalm"},
    {HumanBone::RightHand, "CATRigRArmPalm"},
    {HumanBone::UpperChest, "CATRigRibcage"},
};

}  // namespace

PlayerBone::PlayerBone(HumanBone type, SceneObject& transform)
    : type(type), boneTransform(&transform), attachedRigidbody(transform.GetComponent<Rigidbody>()) {
  const std::vector<Collider*> colliders = transform.GetComponents<Collider>();
  const auto solid = std::ranges::find(colliders, false, &Collider::IsTrigger);
  if (solid != colliders.end()) collider = *solid;
}

// The result points into bonesData, so don't keep it across an Init call, which can move the
// elements.
const PlayerBone* PlayerSceleton::operator[](HumanBone type) const {
  const auto found = std::ranges::find(bonesData, type, &PlayerBone::type);
  return found != bonesData.end() ? &*found : nullptr;
}

bool PlayerSceleton::TransformIsBone(const SceneObject& transform) const {
  return std::ranges::any_of(bonesData, [&](const PlayerBone& bone) { return bone.boneTransform == &transform; });
}

void PlayerSceleton::InitAllBones() {
  AddBonesBelow(Owner());
}

void PlayerSceleton::InitPhysicsOnly() {
  for (Rigidbody* body : Owner().GetComponentsInChildren<Rigidbody>(true)) AddIfBone(body->Owner());
}

// Adds the object before its children, which gives the order that Bones promises. The walk also
// continues below objects that are not bones, so a bone under a helper object is still found.
void PlayerSceleton::AddBonesBelow(SceneObject& object) {
  AddIfBone(object);
  for (SceneObject& child : object.Children()) AddBonesBelow(child);
}

// If two objects map to the same type, the first one visited wins and the later one is ignored.
void PlayerSceleton::AddIfBone(SceneObject& object) {
  const HumanBone type = NameToType(object.Name());
  if (type != HumanBone::None && !ContainBone(type)) bonesData.emplace_back(type, object);
}

// The match is exact: "CATRigSpine1" gives Spine, while "CATRigSpine0" is not in the table and
// gives None.
HumanBone PlayerSceleton::NameToType(std::string_view name) {
  const auto found = std::ranges::find(kNamedHumanBones, name, &NamedHumanBone::name);
  return found != std::end(kNamedHumanBones) ? found->type : HumanBone::None;
}

std::string_view PlayerSceleton::TypeToName(HumanBone type) {
  const auto found = std::ranges::find(kNamedHumanBones, type, &NamedHumanBone::type);
  return found != std::end(kNamedHumanBones) ? found->name : "none";
}

// Limb zones map to the upper bone of the limb, so LEFT_HAND gives LeftUpperArm and not LeftHand.
HumanBone PlayerSceleton::HitZoneToBoneType(PlayerHitZone zone) {
  switch (zone) {
    case PlayerHitZone::BASE:
      return HumanBone::UpperChest;
    case PlayerHitZone::NUTS:
      return HumanBone::Hips;
    case PlayerHitZone::HEAD:
      return HumanBone::Head;
    case PlayerHitZone::LEFT_HAND:
      return HumanBone::LeftUpperArm;
    case PlayerHitZone::RIGHT_HAND:
      return HumanBone::RightUpperArm;
    case PlayerHitZone::LEFT_LEG:
      return HumanBone::LeftUpperLeg;
    case PlayerHitZone::RIGHT_LEG:
      return HumanBone::RightUpperLeg;
    default:
      return HumanBone::None;
  }
}

ENGINE_DESCRIBE(PlayerBone) {
  is.Fields<&PlayerBone::type, &PlayerBone::boneTransform, &PlayerBone::attachedRigidbody, &PlayerBone::collider>();
}

ENGINE_DESCRIBE(PlayerSceleton) {
  is.Fields<&PlayerSceleton::bonesData>();
}
