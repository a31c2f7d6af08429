/*
 * Fits the left hand, magazine and bolt of a held weapon to the values of a pose. SetWeapon finds
 * the parts by name and stores their rest positions. For a pose, LeftHandOnWeapon then corrects
 * the hand, and MoveParts shifts the magazine with it and slides the bolt through a
 * WeaponAnimationBind. SetWeapon first puts moved parts back, because the stored positions must be
 * those at rest. ExtendShoulder changes the pose alone and needs no weapon.
 */
#include "game/animation/rig/WeaponAnchors.h"

#include "engine/scene/SceneObject.h"

using namespace engine;

namespace {

struct AnchorNames {
  const char *part, *assumed, *value;
};
constexpr AnchorNames kAnchorNames[] = {
    {"Grip_Left", "IK_Grip", "AtGrip"}, {"magazine", "IK_Magazine", "AtMagazine"}, {"bolt", "IK_Bolt", "AtBolt"}};

constexpr float kMaxBoltTravel = 0.2f;  // metres; the clips set the actual distance

const Quat kHandOnUprightGrip = Quat::Euler(0, 30, 0);

// Finds a part of the weapon by its name. Attached parts, such as a grip, are deeper in the hierarchy than the weapon's
// own parts, and take precedence over them.
SceneObject* FindWeaponPart(const SceneObject& below, std::string_view name) {
  SceneObject* own = nullptr;
  for (SceneObject& child : below.Children()) {
    if (!child.IsActiveSelf()) continue;
    // Searches below the child before testing its own name, so a "magazine" fitted inside another
    // "magazine" wins.
    if (SceneObject* const fitted = FindWeaponPart(child, name)) return fitted;
    if (!own && child.Name() == name) own = &child;
  }
  return own;
}

// Multiplies local placements from the part upwards and stops before `whole`. If `whole` is null,
// it goes up to the topmost object. Scale is ignored.
Placement PlaceWithin(const SceneObject& part, const SceneObject* whole) {
  Placement place;
  for (const SceneObject* step = &part; step && step != whole; step = step->Parent()) {
    place = Placement{step->LocalPosition(), step->LocalRotation()} * place;
  }
  return place;
}

// True if the grip's forward axis is more than about 44 degrees above or below the horizontal
// (asin 0.7).
bool IsUprightGrip(const Placement& grip) {
  return std::fabs((grip.rotation * Vec3::Forward()).y) > 0.7f;
}

}  // namespace

WeaponAnchors::WeaponAnchors(Pose& pose)
    : _magazineOutValue(pose.FindValue("MagazineOut")), _boltValue(pose.FindValue("Bolt")) {
  _bolt.TargetTransformOffset.position = Vec3::Forward() * -kMaxBoltTravel;
  // No part is bound yet, so this stores no rest position; SetWeapon does that later.
  _bolt.SetActive(true);
  for (int part = 0; part < kPartCount; ++part) {
    _anchors[part] = {.assumed = pose.Require(kAnchorNames[part].assumed),
                      .value = pose.FindValue(kAnchorNames[part].value)};
  }
}

void WeaponAnchors::StandIn::MoveToMagazine() const {
  if (!object || !magazine) return;
  object->SetLocalPosition(magazine->LocalPosition());
  object->SetLocalRotation(magazine->LocalRotation());
}

void WeaponAnchors::SetWeapon(SceneObject* weapon, const StandIn& standIn) {
  _weapon = weapon;
  // Puts the old bolt back before the binding changes. Otherwise a second call for the same weapon
  // would store a drawn bolt as its rest position.
  _bolt.SetProgress(0);
  for (int part = 0; part < kPartCount; ++part) {
    Anchor& anchor = _anchors[part];
    if (anchor.part && part == kMagazine) anchor.part->SetLocalPosition(anchor.restInParent);
    anchor.part = weapon ? FindWeaponPart(*weapon, kAnchorNames[part].part) : nullptr;
    if (!anchor.part) continue;
    anchor.position = PlaceWithin(*anchor.part, weapon).position;
    anchor.restInParent = anchor.part->LocalPosition();
  }
  _standIn.MoveToMagazine();
  _standIn = standIn;
  _standIn.MoveToMagazine();
  _bolt.BindTransform = _anchors[kBolt].part;
  _bolt.UpdateInitialTransform();
}

Vec3 WeaponAnchors::Anchor::Shift(const Pose& pose) const {
  // With the part at z 0.30, the clips' bone at 0.25 and a value of 0.5, the hand moves 0.025
  // forward.
  return part ? (position - pose[assumed].position) * pose.Value(value) : Vec3();
}

Placement WeaponAnchors::LeftHandOnWeapon(const Pose& pose, Placement hand) const {
  if (const Anchor& anchor = _anchors[kGrip]; anchor.part) {
    // Reads the position each time, because attaching a part to the weapon may move the anchor.
    const Placement grip = PlaceWithin(*anchor.part, _weapon.Get());
    const float weight = pose.Value(anchor.value);
    hand.position = Lerp(hand.position, grip.position, weight);
    if (IsUprightGrip(grip)) hand.rotation = Lerp(hand.rotation, kHandOnUprightGrip, weight);
  }
  hand.position += _anchors[kMagazine].Shift(pose) + _anchors[kBolt].Shift(pose);
  return hand;
}

float WeaponAnchors::VerticalGripWeight(const Pose& pose) const {
  const Anchor& anchor = _anchors[kGrip];
  return anchor.part && IsUprightGrip(PlaceWithin(*anchor.part, _weapon.Get())) ? pose.Value(anchor.value) : 0;
}

void WeaponAnchors::MoveParts(const Pose& pose, const Vec3& leftHand) {
  if (const Anchor& magazine = _anchors[kMagazine]; magazine.part) {
    SceneObject& moved = _standIn.object && _standIn.magazine == magazine.part ? *_standIn.object : *magazine.part;
    moved.SetLocalPosition(magazine.restInParent + (leftHand - magazine.position) * pose.Value(_magazineOutValue));
  }
  // The clip value is in metres: 0.05 gives a progress of 0.25, and a quarter of the 0.2 travel is
  // 0.05 again.
  _bolt.SetProgress(pose.Value(_boltValue) / kMaxBoltTravel);
}

void ExtendShoulder(Pose& pose, const Limb& arm, const Placement& target, float maxShift) {
  const Vec3 shoulder = pose.PlaceOf(arm.upper).position;
  const Vec3 toWrist = (target * pose.PlaceOf(arm.grip, arm.end).Inverse()).position - shoulder;
  const float length = pose[arm.lower].position.Length() + pose.PlaceOf(arm.end, arm.lower).position.Length();
  // Keeps the arm 2% short of straight. An arm of 0.6 whose wrist target is 0.65 away lacks 0.65 -
  // 0.588 = 0.062, so a `maxShift` of 0.05 moves the shoulder by 0.05.
  const float shift = std::min(toWrist.Length() - length * 0.98f, maxShift);
  if (shift > 0) pose.SetPosition(arm.upper, shoulder + toWrist.Normalized() * shift);
}
