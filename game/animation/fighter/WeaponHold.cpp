/*
 * Bends a fighter's pose to his pitch and then puts both hands back on the weapon. The constructor
 * finds the bones; Apply reads the weapon's place from the right hand, lets BendTowards turn the
 * trunk, head and weapon together, and finally has Stretch bring each arm to the weapon's new
 * place. Everything that depends on the clips' own pose must be read before the bones turn.
 */
#include "game/animation/fighter/WeaponHold.h"

#include "engine/scene/SceneObject.h"

using namespace engine;

namespace {

constexpr float kSteepestAim = 80;    // degrees
constexpr float kSpineShare = 0.17f;  // of the pitch, for each of its three bones; arms and head do the rest

Limb FindArm(Pose& pose, const std::string& side, const char* forearm) {
  const Limb arm{.upper = pose.Require(side + "Arm1"),
                 .lower = pose.Require(side + forearm),
                 .end = pose.Require(side + "ArmPalm"),
                 .grip = pose.Require(side + "Weapons"),
                 .points = -Vec3::Forward()};
  for (const int bone : {arm.upper, arm.lower, arm.end}) pose.Drive(bone, AnimatedProperty::Rotation);
  pose.Drive(arm.upper, AnimatedProperty::Position);
  return arm;
}

// Where the arm is too short, the shoulder comes along, by at most so many metres.
void Stretch(Pose& pose, const Limb& arm, const Placement& target, const Vec3& bend, float most) {
  const Vec3 shoulder = pose.PlaceOf(arm.upper).position;
  const Vec3 toWrist = (target * pose.PlaceOf(arm.grip, arm.end).Inverse()).position - shoulder;
  const float length = pose[arm.lower].position.Length() + pose.PlaceOf(arm.end, arm.lower).position.Length();
  // Counting 98 percent of the length keeps the elbow from straightening fully. With an arm of 0.6
  // m and a wrist target 0.7 m away, 0.112 m is missing: a limit of 0.4 grants all of it, a limit
  // of 0.07 only 0.07.
  const float missing = std::min(toWrist.Length() - length * 0.98f, most);
  if (missing > 0) pose.SetPosition(arm.upper, shoulder + toWrist.Normalized() * missing);
  arm.Reach(pose, target, bend);
}

}  // namespace

WeaponHold::WeaponHold(Pose& pose, bool isFirstLook)
    : _isFirstLook(isFirstLook),
      _right(isFirstLook ? FindArm(pose, "HandR", "Arm21") : FindArm(pose, "CATRigR", "Arm2")),
      _left(isFirstLook ? FindArm(pose, "HandL", "Arm21") : FindArm(pose, "CATRigL", "Arm2")),
      _aimValue(pose.FindValue("Aim")),
      _shakenValue(pose.FindValue("Shaken")),
      _anchors(pose) {
  // The trunk's indices stay unset here, which holds only as long as Apply skips BendTowards for
  // the first look.
  if (isFirstLook) return;
  _rotor = pose.Require("CATRigSpine0");
  _spine = {pose.Require("CATRigSpine1"), pose.Require("CATRigSpine2"), pose.Require("CATRigRibcage")};
  _neck = pose.Require("CATRigNeck");
  _head = pose.Require("CATRigHead");
}

void WeaponHold::Apply(Pose& pose, float pitch, float weight) {
  if (weight <= 0) return;
  Placement weapon = pose.PlaceOf(_right.grip);
  const Placement leftHand = _anchors.LeftHandOnWeapon(pose, weapon.Inverse() * pose.PlaceOf(_left.grip));
  const Quat unbent = weapon.rotation;
  // Taken before the trunk bends, then turned by as much as the weapon, so that the elbows keep
  // the clips' direction relative to it.
  const Vec3 rightBend = _right.Bend(pose), leftBend = _left.Bend(pose);
  if (!_isFirstLook) BendTowards(pose, Clamp(pitch, -kSteepestAim, kSteepestAim), weight, weapon);
  // Empty hands still follow the bent trunk; only the reaching and the moving parts need a weapon.
  if (!_anchors.Weapon()) return;
  weapon.position -= weapon.rotation * _anchors.SightShift(pose);

  const Quat turn = weapon.rotation * unbent.Inverse();
  const float give = _isFirstLook ? 0.4f : 0.07f;
  Stretch(pose, _right, weapon, turn * rightBend, give);
  Stretch(pose, _left, weapon * leftHand, turn * leftBend, give);
  _anchors.MoveParts(pose, leftHand.position);
}

// The legs may lean and swing the trunk: the more he aims, the less of that reaches the weapon and the head.
void WeaponHold::BendTowards(Pose& pose, float pitch, float weight, Placement& weapon) const {
  const Quat lean = pose.PlaceOf(_rotor).rotation;
  // At 1 the lean is cancelled completely, at 0 it stays. Full aim while fully shaken gives 0.3,
  // so most of the lean comes through.
  const float steadiness = pose.Value(_aimValue) * (1 - 0.7f * pose.Value(_shakenValue));
  const Quat turn = Lerp(Quat(), Quat::Euler(pitch, 0, 0) * Lerp(lean, Quat(), steadiness) * lean.Inverse(), weight);
  const Vec3 pivot = pose.PlaceOf(_neck).position;
  const Quat head = turn * pose.PlaceOf(_head).rotation;

  // At a pitch of 80 and full weight this is 13.6 degrees for each spine bone and again for the
  // neck. The head is set last, to the rotation worked out above, so these turns do not add to it.
  const Quat share = Quat::Euler(pitch * kSpineShare * weight, 0, 0);
  for (const int bone : _spine) pose.Turn(bone, share);
  pose.Turn(_neck, share);
  pose.SetRotation(_head, head);
  weapon = {pose.PlaceOf(_neck).position + turn * (weapon.position - pivot), turn * weapon.rotation};
}
