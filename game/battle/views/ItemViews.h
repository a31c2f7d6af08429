#pragma once

#include <string>

#include "game/battle/views/items/BaseItemViewController.h"
#include "game/battle/views/items/BaseWeaponViewController.h"

// This folder turns items into models: what a fighter holds, what he wears, and what moves them.

namespace engine {
class BoxCollider;
}

// On the model of a grenade.
class BaseGrenadeViewController : public engine::Component {
 public:
  std::string SystemName;
  static void Describe(engine::ClassBuilder<BaseGrenadeViewController>& is);
};

// These mark the usable object of a weapon or a grenade, and of a killstreak: without one, it lies below a wrapper.
class WeaponSettings : public engine::Component {
 public:
  // For the menu's viewer: how it is turned there, in degrees, and the box by which it is laid straight and centred.
  engine::Vec3 DummyRotation;
  engine::Ref<engine::BoxCollider> Box;
  static void Describe(engine::ClassBuilder<WeaponSettings>& is);
};
class KillstreakSettings : public engine::Component {
 public:
  static void Describe(engine::ClassBuilder<KillstreakSettings>& is);
};
