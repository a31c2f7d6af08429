#pragma once

#include <string>

#include "engine/scene/SceneObject.h"
#include "game/core/types/WeaponType.h"

// This folder turns items into models: a weapon with its parts, a fighter's outfit, and how the shop presents them.

namespace engine {
class BoxCollider;
}

// The components by which a model of something held is known. So far they say what the model is; what moves and shoots
// it comes with the fights.

// On the model of a booster or a killstreak's device, and the base of the others.
class BaseItemViewController : public engine::Component {
 public:
  std::string SystemName;
  static void Describe(engine::ClassBuilder<BaseItemViewController>& is);
};

class BaseWeaponViewController : public BaseItemViewController {
 public:
  ::WeaponType WeaponType = ::WeaponType::NONE;
  static void Describe(engine::ClassBuilder<BaseWeaponViewController>& is);
};

class WeaponPartViewController : public BaseItemViewController {
 public:
  static void Describe(engine::ClassBuilder<WeaponPartViewController>& is);
};
class BaseGrenadeViewController : public BaseItemViewController {
 public:
  static void Describe(engine::ClassBuilder<BaseGrenadeViewController>& is);
};
class ThirdLookViewBoosterController : public BaseItemViewController {
 public:
  static void Describe(engine::ClassBuilder<ThirdLookViewBoosterController>& is);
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
