#pragma once

#include <array>

#include "game/animation/rig/WeaponAnchors.h"

// The rules between a fighter's clips and the weapon that he really holds. Clips know one weapon and one level aim:
// this bends him to where he looks, puts the left hand on the parts of this weapon, and moves its magazine and its
// bolt.
class WeaponHold {
 public:
  WeaponHold(engine::Pose& pose, bool isFirstLook);

  void SetWeapon(engine::SceneObject* weapon) { _anchors.SetWeapon(weapon); }  // or none
  // The pitch is in degrees, down is positive.
  void Apply(engine::Pose& pose, float pitch, float weight);

 private:
  void BendTowards(engine::Pose& pose, float pitch, float weight, engine::Placement& weapon) const;

  const bool _isFirstLook;
  engine::Limb _right, _left;
  int _rotor = -1, _neck = -1, _head = -1;
  std::array<int, 3> _spine{};
  int _aimValue, _shakenValue;
  WeaponAnchors _anchors;
};
