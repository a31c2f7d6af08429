#pragma once

#include <span>
#include <vector>

#include "engine/model/HumanBone.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Rigidbody.h"
#include "game/core/types/HitZones.h"

// One of a fighter's bones, and what it is as a part of the rag doll.
struct PlayerBone {
  PlayerBone() = default;
  PlayerBone(engine::HumanBone type, engine::SceneObject& transform);

  engine::HumanBone type = engine::HumanBone::None;
  engine::Ref<engine::SceneObject> boneTransform;
  engine::Ref<engine::Rigidbody> attachedRigidbody;  // null: it goes with the bone above it
  engine::Ref<engine::Collider> collider;            // the bone's first that is no trigger, or null
  static void Describe(engine::ClassBuilder<PlayerBone>& is);
};

// A fighter's bones by their human numbers.
class PlayerSceleton : public engine::Component {
 public:
  // Parents before their children.
  std::span<const PlayerBone> Bones() const { return bonesData; }
  const PlayerBone* operator[](engine::HumanBone type) const;  // null: it has none
  bool ContainBone(engine::HumanBone type) const { return (*this)[type] != nullptr; }
  bool TransformIsBone(const engine::SceneObject& transform) const;

  // For whoever builds a template: these add what lies below the object, is named as a bone and is not yet known. The
  // second takes only bones with a rigid body.
  void InitAllBones();
  void InitPhysicsOnly();

  // None and "none" for what is no bone.
  static engine::HumanBone NameToType(std::string_view name);
  static std::string_view TypeToName(engine::HumanBone type);
  // The bone that a hit there pushes.
  static engine::HumanBone HitZoneToBoneType(PlayerHitZone zone);

  static void Describe(engine::ClassBuilder<PlayerSceleton>& is);

 private:
  void AddIfBone(engine::SceneObject& object);
  void AddBonesBelow(engine::SceneObject& object);

  std::vector<PlayerBone> bonesData;
};
