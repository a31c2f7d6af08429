#include "game/battle/views/items/FirstLookArms.h"

#include "engine/base/Format.h"
#include "engine/render/Visual.h"
#include "game/battle/views/wear/WearSlotsControler.h"

using namespace engine;

void FirstLookArms::OnCreate() {
  Animator& animator = *GetComponent<Animator>();
  Pose& pose = animator.GetPose();
  _anchors.emplace(pose);
  _rightFist = pose.Require("HandRWeapons");
  _leftArm = {.upper = pose.Require("HandLArm1"),
              .lower = pose.Require("HandLArm21"),
              .end = pose.Require("HandLArmPalm"),
              .grip = pose.Require("HandLWeapons"),
              .points = -Vec3::Forward()};
  for (const int bone : {_leftArm.upper, _leftArm.lower, _leftArm.end}) pose.Drive(bone, AnimatedProperty::Rotation);
  pose.Drive(_leftArm.upper, AnimatedProperty::Position);
  for (int finger = 0; finger < std::ssize(_leftFingers); ++finger) {
    for (int joint = 0; joint < 3; ++joint) {
      _leftFingers[finger][joint] = pose.Require(Format("HandLArmDigit{0}{1}", finger + 2, joint + 1));
    }
  }
  animator.AddLayer(this);
  if (auto* const wear = GetComponent<FirstLookWearController>()) wear->OnModelChanged.Add(this, &FirstLookArms::Refit);
  Refit();
}

void FirstLookArms::Refit() {
  if (_anchors) _anchors->SetWeapon(weapon.Get());
  // The arms and the weapon float in the air, so their shadow would look wrong.
  for (Visual* visual : Owner().GetComponentsInChildren<Visual>(true)) visual->castsShadow = false;
}

void FirstLookArms::Process(Pose& pose, float) {
  constexpr float kMaxShoulderShift = 0.4f;  // metres that the shoulder may move, because it is out of view
  if (!weapon) return;
  const Placement held = pose.PlaceOf(_rightFist);
  const Placement hand = _anchors->LeftHandOnWeapon(pose, held.Inverse() * pose.PlaceOf(_leftArm.grip));
  CloseLeftFist(pose, _anchors->VerticalGripWeight(pose));
  const Vec3 bend = _leftArm.Bend(pose);
  ExtendShoulder(pose, _leftArm, held * hand, kMaxShoulderShift);
  _leftArm.Reach(pose, held * hand, bend);
  _anchors->MoveParts(pose, hand.position);
}

// Closes the left hand around an attached vertical grip. The clips open the hand for a wide hand guard, but the grip is
// thinner.
void FirstLookArms::CloseLeftFist(Pose& pose, float weight) const {
  constexpr float kCurls[] = {62, 80, 36};  // rotation of a finger's joints in degrees, starting at the knuckle
  if (weight <= 0) return;
  Vec3& middle = pose[_leftArm.grip].position;
  middle = Lerp(middle, pose.Rest(_leftArm.grip).position, weight);
  for (const auto& joints : _leftFingers) {
    for (int joint = 0; joint < std::ssize(joints); ++joint) {
      Quat& rotation = pose[joints[joint]].rotation;
      rotation = Lerp(rotation, Quat::Euler(0, 0, kCurls[joint]), weight);
    }
  }
}

ENGINE_DESCRIBE(FirstLookArms) {
  is.Fields<&FirstLookArms::weapon>();
}
