#pragma once

#include <array>

#include "engine/animation/Pose.h"

// The rules between a fighter's clips and the weapon that he really holds. Clips know one weapon and one level aim:
// this bends him to where he looks, puts the left hand on the parts of this weapon, and moves its magazine and its
// bolt.
class WeaponHold {
 public:
  WeaponHold(engine::Pose& pose, bool isFirstLook);

  void SetWeapon(engine::SceneObject* weapon);  // or none
  // The pitch is in degrees, down is positive.
  void Apply(engine::Pose& pose, float pitch, float weight);

 private:
  // A part of the weapon.
  struct Anchor {
    int assumed = -1;  // the bone that stands where the clips take it to be
    int value = -1;    // how much the hand, or the eye, is at it
    engine::Ref<engine::SceneObject> part;
    engine::Vec3 position, restInParent;  // within the weapon, and the part's own

    engine::Vec3 Shift(const engine::Pose& pose) const;
  };
  enum Part { kGrip, kMagazine, kBolt, kSight, kPartCount };

  void BendTowards(engine::Pose& pose, float pitch, float weight, engine::Placement& weapon) const;
  engine::Placement LeftHandOnWeapon(const engine::Pose& pose, engine::Placement hand) const;
  void MoveParts(const engine::Pose& pose, const engine::Vec3& leftHand) const;

  const bool _isFirstLook;
  engine::Limb _right, _left;
  int _rotor = -1, _neck = -1, _head = -1;
  std::array<int, 3> _spine{};
  int _aimValue, _shakenValue, _magazineOutValue, _boltValue;

  engine::Ref<engine::SceneObject> _weapon;
  std::array<Anchor, kPartCount> _anchors;
  bool _isGripUpright = false;
};
