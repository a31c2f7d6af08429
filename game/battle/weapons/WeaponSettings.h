#pragma once

#include <string>

#include "engine/scene/SceneObject.h"
#include "game/core/types/ItemTypes.h"

namespace engine {
class BoxCollider;
class Rigidbody;
}  // namespace engine

// Marks the usable object of a weapon or a grenade, and names what makes it a thing that is shown or dropped.
class WeaponSettings : public engine::Component {
 public:
  engine::Ref<engine::SceneObject> DummyGO;  // what the menu's viewer shows
  engine::Vec3 DummyRotation;                // and how it turns that, in degrees
  engine::Ref<engine::Rigidbody> RigidBody;
  engine::Ref<engine::BoxCollider> Box;

  // Fits the box around all that is seen of it, and moves that into the box's middle.
  void UpdateColliderCenter();
  // To another object; this one is gone then.
  WeaponSettings& MoveInfo(engine::SceneObject& target);

  static void Describe(engine::ClassBuilder<WeaponSettings>& is);
};

// Marks the model of a weapon part with the part that it shows.
class BattleWeaponPartInfo : public engine::Component {
 public:
  std::string SystemName;
  WeaponPartType Type = WeaponPartType::NONE;

  BattleWeaponPartInfo& MoveInfo(engine::SceneObject& target);
  static void Describe(engine::ClassBuilder<BattleWeaponPartInfo>& is);
};

// And that of a booster.
class BoosterInfo : public engine::Component {
 public:
  BoosterType type = BoosterType::None;
  static void Describe(engine::ClassBuilder<BoosterInfo>& is);
};
