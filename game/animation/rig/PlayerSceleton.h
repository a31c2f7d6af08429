#pragma once

#include <span>
#include <vector>

#include "engine/model/HumanBone.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Rigidbody.h"
#include "game/core/types/HitZones.h"

// One of a fighter's bones, with its parts for the ragdoll.
struct PlayerBone {
  PlayerBone() = default;
  PlayerBone(engine::HumanBone type, engine::SceneObject& transform);

  engine::HumanBone type = engine::HumanBone::None;
  engine::Ref<engine::SceneObject> boneTransform;
  engine::Ref<engine::Rigidbody> attachedRigidbody;  // null: the bone moves with its parent
  engine::Ref<engine::Collider> collider;            // the bone's first collider that is not a trigger, or null
  static void Describe(engine::ClassBuilder<PlayerBone>& is);
};

// A fighter's bones by HumanBone.
class PlayerSceleton : public engine::Component {
 public:
  // The bones, ordered so that parents come before their children.
  std::span<const PlayerBone> Bones() const { return bonesData; }
  const PlayerBone* operator[](engine::HumanBone type) const;  // null if the skeleton lacks this bone
  bool ContainBone(engine::HumanBone type) const { return (*this)[type] != nullptr; }
  bool TransformIsBone(const engine::SceneObject& transform) const;

  // For tools that build templates: add the objects below this one whose names are those of bones. InitPhysicsOnly adds
  // only bones with a rigidbody.
  void InitAllBones();
  void InitPhysicsOnly();

  // Unknown names and bones are converted to None and "none".
  static engine::HumanBone NameToType(std::string_view name);
  static std::string_view TypeToName(engine::HumanBone type);
  // The bone to which the impulse of a hit in this zone is applied.
  static engine::HumanBone HitZoneToBoneType(PlayerHitZone zone);

  static void Describe(engine::ClassBuilder<PlayerSceleton>& is);

 private:
  void AddIfBone(engine::SceneObject& object);
  void AddBonesBelow(engine::SceneObject& object);

  std::vector<PlayerBone> bonesData;
};
