#pragma once

#include <string>
#include <vector>

#include "engine/physics/Collider.h"
#include "engine/physics/Rigidbody.h"
#include "game/animation/rig/RigParts.h"
#include "game/core/types/ItemTypes.h"

class BaseAccessoryModel;

// Where a body carries one accessory: its head, or its back.
struct SkinSlot {
  CCWearType type = CCWearType::None;                       // of what it takes
  engine::Ref<engine::SceneObject> mainSlotContainer;       // carries the model
  std::vector<engine::Ref<engine::SceneObject>> slotBinds;  // the body's bones, for a model that bends with them
  engine::Ref<BaseAccessoryModel> currentAttach;

  // A model of another type is refused, with an error.
  void Attach(BaseAccessoryModel& model);
  // Answers with the model that it held, which is left in the world; or with null.
  BaseAccessoryModel* Detach();

  static void Describe(engine::ClassBuilder<SkinSlot>& is);
};

// The part of an accessory that can fly off.
class PhysicsAccessory : public engine::Component {
 public:
  void SetFields(engine::Collider& collider, engine::Rigidbody& body);

  // `force` is an impulse, in newton seconds. False, with an error, for one that sleeps.
  bool Detach(const engine::Vec3& force);
  // Puts it back where it was.
  void Attach();

  void OnCreate() override { _cachedParent = Owner().Parent(); }
  static void Describe(engine::ClassBuilder<PhysicsAccessory>& is);

 private:
  engine::Routine Settle();
  void SetLoose(bool isLoose);

  engine::Ref<engine::Collider> accessoryCollider;
  engine::Ref<engine::Rigidbody> accessoryRigidBody;
  engine::Ref<engine::SceneObject> _cachedParent;
  engine::RoutineHandle _autoAttachRef;
};

// On the template of a mask or a backpack.
class BaseAccessoryModel : public engine::Component {
 public:
  const std::string& SystemName() const { return _wearSystemName; }
  CCWearType WearType() const { return _wearType; }
  PhysicsAccessory* physicsModel() const { return physModel.Get(); }
  void FillModel(PhysicsAccessory* physics, std::string systemName, CCWearType wearType);

  virtual void OnAttach(const SkinSlot& slot);
  virtual void OnDetach();
  virtual void SetVisualState(bool isShown);

  void OnDestroy() override;
  static void Describe(engine::ClassBuilder<BaseAccessoryModel>& is);

 private:
  engine::Ref<PhysicsAccessory> physModel;
  std::string _wearSystemName;
  CCWearType _wearType = CCWearType::None;
};

// One with bones of its own, each of which follows the body's bone of its name.
class SkinnedAccessoryModel : public BaseAccessoryModel {
 public:
  OptimizedTransformDictionary AccessorySkinBones;

  void OnAttach(const SkinSlot& slot) override;
  void OnDetach() override;
  void SetVisualState(bool isShown) override;

  static void Describe(engine::ClassBuilder<SkinnedAccessoryModel>& is);
};
