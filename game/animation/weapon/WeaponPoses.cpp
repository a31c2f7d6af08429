/*
 * Derives weapon poses from models and clips and keeps them in maps that are never destroyed, so
 * the returned pointers stay valid. MachineOf compares the weapon's socket with the skeleton's and
 * stores the difference as an offset for the right hand. MenuPoseOf prefers a pose file, and
 * otherwise samples a clip on the skeleton and records how hands and elbows follow chest and
 * weapon. Neither stores an entry when something it requires is missing, so a later call tries
 * again.
 */
#include "game/animation/weapon/WeaponPoses.h"

#include <map>

#include "engine/animation/ClipSet.h"
#include "engine/animation/PoseMixer.h"
#include "engine/base/Format.h"
#include "engine/model/Model.h"
#include "engine/model/Script.h"
#include "engine/scene/FindBelow.h"
#include "engine/scene/Template.h"
#include "engine/storage/Resources.h"
#include "game/animation/flow/poses/PoseSnapshot.h"
#include "game/animation/pose/PoseStateMachineController.h"
#include "game/animation/weapon/Holds.h"

using namespace engine;

namespace {

constexpr std::string_view kSkeletonModel = "Models/Fighters/Skeleton";

// Returns the node's position relative to the model's root.
std::optional<Vec3> SocketOf(const std::string& path, std::string_view name) {
  // A model without a script counts as missing.
  const Model* const model = Script::Load(path) ? Model::Load(path) : nullptr;
  int node = model ? model->FindNode(name) : -1;
  if (node < 0) return {};
  Vec3 place;
  // Climbs from the node to the root and applies the rotation and position of each node on the
  // way. Stopping at node 0 leaves out the root's own placement. Without rotations, a node at (0,
  // 0, 1) under a parent at (0, 2, 0) gives (0, 2, 1).
  for (; node > 0; node = model->nodes[node].parent) {
    place = model->nodes[node].position + model->nodes[node].rotation * place;
  }
  return place;
}

FlowRigStreamData ArmsOf(Pose& pose, const SceneObject& skeleton) {
  // For "Right" the names are "IK_RightEffector", "IK_RightHint" and "CATRigRWeapons"; the last
  // uses only the first letter of the side.
  const auto handles = [&](const std::string& side) {
    return InverseKinematicsHandles{FindBelow(skeleton, "IK_" + side + "Effector"),
                                    FindBelow(skeleton, "IK_" + side + "Hint"),
                                    FindBelow(skeleton, Format("CATRig{0}Weapons", side.substr(0, 1)))};
  };
  FlowRigStreamData rig(pose, FlowCharacterSceletonData::Of(skeleton), {});
  rig.rightArm = rig.BindLimb(pose, SceletonBoneID::RightUpperArm, handles("Right"));
  rig.leftArm = rig.BindLimb(pose, SceletonBoneID::LeftUpperArm, handles("Left"));
  return rig;
}

// Stores where `place` lies as seen from `followed`, so that followed * offset gives `place`
// again. Without rotations, a chest at (0, 1, 0) and a weapon at (0, 1, 2) give the offset (0, 0,
// 2).
void Tie(PoseConstraintSettings& constraint, const Placement& place, const Placement& followed) {
  const Placement offset = followed.Inverse() * place;
  constraint = {offset.position, offset.rotation, true};
}

// Returns the skeleton's pose at the start of the clip. The pose is never applied, so the skeleton's template is not
// changed.
RuntimePoseData SnapshotOf(AnimationClip& clip, SceneObject& skeleton) {
  Pose pose;
  pose.SetRoot(skeleton);
  const FlowRigStreamData rig = ArmsOf(pose, skeleton);
  const BoundClip bound(clip, pose);
  PoseMixer mixer;
  // The clip is the only one in the mixer and has full weight, taken at time 0.
  mixer.Add(bound, 0, 1);
  mixer.BlendInto(pose);

  RuntimePoseData seen = PoseDataUtil::StreamSnapshot(pose, rig);
  IKSettings &right = seen.rightIKSettings, &left = seen.leftIKSettings;
  const Placement chest = rig.GetBoneOrientation(pose, SceletonBoneID::Ribcage);
  // The right hand's effector stands for the weapon. It follows the chest, and so do the hints of
  // both arms.
  const Placement weapon{right.effectorPosition, right.effectorRotation};
  Tie(right.effectorConstraintSettings, weapon, chest);
  for (IKSettings* arm : {&right, &left}) Tie(arm->hintConstraintSettings, {arm->hintPosition}, chest);
  // The left hand is tied to the weapon only if the clip's pose has "AtGrip" above 0. Otherwise
  // its effector gets no constraint here.
  if (pose.Value(pose.FindValue("AtGrip")) > 0) {
    Tie(left.effectorConstraintSettings, {left.effectorPosition, left.effectorRotation}, weapon);
  }
  return seen;
}

}  // namespace

PoseStateMachineController* WeaponPoses::MachineOf(std::string_view modelName) {
  static auto& made = *new std::map<std::string, PoseStateMachineController, std::less<>>;
  // An entry counts only while it has a base. Otherwise it is filled again below at the same
  // address, so pointers given out earlier remain usable.
  if (const auto known = made.find(modelName); known != made.end() && known->second.base) return &known->second;
  auto* const shared = Resources::Load<PoseStateMachineController>("Weapons/WeaponPoseStateMachines/Default");
  if (!shared) return nullptr;

  PoseStateMachineController& machine = made[std::string(modelName)];
  machine.SetName(std::string(modelName));
  machine.base = shared;
  const std::optional<Vec3> own = SocketOf(Format("Models/Weapons/{0}", modelName), "Butt"),
                            assumed = SocketOf(std::string(kSkeletonModel), "IK_Butt");
  // The offset moves the weapon's socket onto the skeleton's: with the sockets at heights 0.1 and
  // 1.4, it raises the hand by 1.3. If either socket is missing, `hold` is not set and the shared
  // poses apply without an offset.
  if (own && assumed) machine.hold.emplace().rightIKSettings.effectorPosition = *assumed - *own;
  return &machine;
}

PoseData* WeaponPoses::MenuPoseOf(std::string_view modelName) {
  if (PoseData* const own = Resources::Load<PoseData>(Format("Weapons/Poses/menu/{0}", modelName))) return own;
  static auto& made = *new std::map<std::string, PoseData>;
  // The derived pose is stored by style, not by model, so all weapons held in the same way share
  // one PoseData, which is named after the style.
  const std::string& style = Holds::Of(modelName).style;
  if (const auto known = made.find(style); known != made.end()) return &known->second;

  const ClipSet* const clips = ClipSet::Load("Animations/Fighter/" + style);
  AnimationClip* const clip = clips ? clips->Find("Menu") : nullptr;
  SceneObject* const skeleton = Templates::Load(kSkeletonModel);
  if (!clip || !skeleton) return nullptr;
  // The entry is made only after the clip and the skeleton have been found; an empty pose would
  // otherwise be returned by every later call.
  PoseData& pose = made[style];
  pose.SetName(style);
  pose.pose = SnapshotOf(*clip, *skeleton);
  return &pose;
}
