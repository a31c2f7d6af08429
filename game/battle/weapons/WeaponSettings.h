#pragma once

#include <string>

#include "engine/scene/SceneObject.h"
#include "game/core/types/ItemTypes.h"

namespace engine {
class BoxCollider;
class Rigidbody;
}  // namespace engine

// Marks the usable object of a weapon or grenade model, and refers to the parts that are needed to display or drop it.
class WeaponSettings : public engine::Component {
 public:
  engine::Ref<engine::SceneObject> DummyGO;  // shown in the menu's 3D viewer
  engine::Vec3 DummyRotation;                // rotation of DummyGO in the 3D viewer, degrees
  engine::Ref<engine::Rigidbody> RigidBody;
  engine::Ref<engine::BoxCollider> Box;

  // Fits the box around all visible meshes, and moves the meshes so that the box is centred.
  void UpdateColliderCenter();
  // Moves this component to another object, and destroys this one.
  WeaponSettings& MoveInfo(engine::SceneObject& target);

  static void Describe(engine::ClassBuilder<WeaponSettings>& is);
};

// Marks the model of a weapon part, and names the part.
class BattleWeaponPartInfo : public engine::Component {
 public:
  std::string SystemName;
  WeaponPartType Type = WeaponPartType::NONE;

  BattleWeaponPartInfo& MoveInfo(engine::SceneObject& target);
  static void Describe(engine::ClassBuilder<BattleWeaponPartInfo>& is);
};

// Marks the model of a booster, and names its type.
class BoosterInfo : public engine::Component {
 public:
  BoosterType type = BoosterType::None;
  static void Describe(engine::ClassBuilder<BoosterInfo>& is);
};
