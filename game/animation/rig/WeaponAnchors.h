#pragma once

#include <array>

#include "engine/animation/Pose.h"
#include "game/animation/rig/WeaponAnimationBind.h"

// The clips were made for one weapon. This class adapts them to the weapon that is actually held: it moves the left
// hand to that weapon's grip, magazine or bolt, according to values in the clips, and moves those parts with the hand.
class WeaponAnchors {
 public:
  // An object that is moved instead of the weapon's magazine. The magazine follows it.
  struct StandIn {
    engine::Ref<engine::SceneObject> object, magazine;
    void MoveToMagazine() const;  // moves the object to the position of the magazine
  };

  explicit WeaponAnchors(engine::Pose& pose);

  // `weapon` is a model whose origin is in the right fist, or null. Call this again when a part with its own grip is
  // attached.
  void SetWeapon(engine::SceneObject* weapon, const StandIn& standIn = {});
  engine::SceneObject* Weapon() const { return _weapon.Get(); }

  // Returns the pose of the left hand on this weapon. `hand` is the pose of the hand in the clips. All poses are
  // relative to the weapon.
  engine::Placement LeftHandOnWeapon(const engine::Pose& pose, engine::Placement hand) const;
  // How much the left hand holds a vertical grip, 0 to 1.
  float VerticalGripWeight(const engine::Pose& pose) const;
  void MoveParts(const engine::Pose& pose, const engine::Vec3& leftHand);

 private:
  struct Anchor {
    int assumed = -1;  // index of the bone at which the clips expect the part
    int value = -1;    // index of the clip value that tells how close the hand is to the part
    engine::Ref<engine::SceneObject> part;
    // The part's rest position, relative to the weapon and relative to the part's parent.
    engine::Vec3 position, restInParent;

    engine::Vec3 Shift(const engine::Pose& pose) const;
  };
  enum Part { kGrip, kMagazine, kBolt, kPartCount };

  int _magazineOutValue, _boltValue;
  engine::Ref<engine::SceneObject> _weapon;
  std::array<Anchor, kPartCount> _anchors;
  StandIn _standIn;
  WeaponAnimationBind _bolt;
};

// If the arm is too short for its target, moves the shoulder towards it by up to `maxShift` metres.
void ExtendShoulder(engine::Pose& pose, const engine::Limb& arm, const engine::Placement& target, float maxShift);
