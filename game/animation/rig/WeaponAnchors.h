#pragma once

#include <array>

#include "engine/animation/Pose.h"
#include "game/animation/rig/WeaponAnimationBind.h"

// Clips know one weapon. This makes up for the one that is really held: it brings the left hand to that weapon's grip,
// magazine or bolt, as far as the clips' values say that it is at one, and moves those parts with it.
class WeaponAnchors {
 public:
  // An object that this moves in place of the weapon's own magazine, which follows it.
  struct StandIn {
    engine::Ref<engine::SceneObject> object, magazine;
    void TakePlace() const;  // of the magazine
  };

  explicit WeaponAnchors(engine::Pose& pose);

  // A model whose origin lies in the right fist, or none. Give it again when a part has brought a grip of its own.
  void SetWeapon(engine::SceneObject* weapon, const StandIn& standIn = {});
  engine::SceneObject* Weapon() const { return _weapon.Get(); }

  // All places are within the weapon.
  engine::Placement LeftHandOnWeapon(const engine::Pose& pose, engine::Placement hand) const;
  // How much the left hand is around a grip that stands upright: 0..1.
  float AtUprightGrip(const engine::Pose& pose) const;
  void MoveParts(const engine::Pose& pose, const engine::Vec3& leftHand);

 private:
  struct Anchor {
    int assumed = -1;  // the bone that stands where the clips take the part to be
    int value = -1;    // how much the hand is at it
    engine::Ref<engine::SceneObject> part;
    engine::Vec3 position, restInParent;  // within the weapon, and the part's own

    engine::Vec3 Shift(const engine::Pose& pose) const;
  };
  enum Part { kGrip, kMagazine, kBolt, kPartCount };

  int _magazineOutValue, _boltValue;
  engine::Ref<engine::SceneObject> _weapon;
  std::array<Anchor, kPartCount> _anchors;
  StandIn _standIn;
  WeaponAnimationBind _bolt;
};

// Where the arm is too short for its target, the shoulder comes along, by at most so many metres.
void ExtendShoulder(engine::Pose& pose, const engine::Limb& arm, const engine::Placement& target, float most);
