#pragma once

#include <string>
#include <vector>

#include "engine/physics/Collider.h"
#include "engine/physics/Rigidbody.h"
#include "game/animation/rig/RigParts.h"
#include "game/core/types/ItemTypes.h"

class BaseAccessoryModel;

// A slot for one accessory on the body: the head or the back.
struct SkinSlot {
  CCWearType type = CCWearType::None;                  // the kind of accessory that fits this slot
  engine::Ref<engine::SceneObject> mainSlotContainer;  // parent of the accessory's model
  // The body's bones, for accessories that are skinned to them.
  std::vector<engine::Ref<engine::SceneObject>> slotBinds;
  engine::Ref<BaseAccessoryModel> currentAttach;

  // Logs an error and does nothing if the model has another type.
  void Attach(BaseAccessoryModel& model);
  // Returns the removed model, which stays in the scene without a parent. Null if the slot was empty.
  BaseAccessoryModel* Detach();

  static void Describe(engine::ClassBuilder<SkinSlot>& is);
};

// The part of an accessory that can fly off.
class PhysicsAccessory : public engine::Component {
 public:
  void SetFields(engine::Collider& collider, engine::Rigidbody& body);

  // `force` is an impulse in newton seconds. Returns false, and logs an error, if the object is inactive.
  bool Detach(const engine::Vec3& force);
  // Puts the part back on the accessory.
  void Attach();

  void OnCreate() override { _cachedParent = Owner().Parent(); }
  static void Describe(engine::ClassBuilder<PhysicsAccessory>& is);

 private:
  engine::Routine Settle();
  void SetPhysicsEnabled(bool isEnabled);

  engine::Ref<engine::Collider> accessoryCollider;
  engine::Ref<engine::Rigidbody> accessoryRigidBody;
  engine::Ref<engine::SceneObject> _cachedParent;
  engine::RoutineHandle _autoAttachRef;
};

// An accessory that can be worn, such as a mask or a backpack. A component of its template.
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

// An accessory with its own bones. Each follows the body's bone with the same name.
class SkinnedAccessoryModel : public BaseAccessoryModel {
 public:
  OptimizedTransformDictionary AccessorySkinBones;

  void OnAttach(const SkinSlot& slot) override;
  void OnDetach() override;
  void SetVisualState(bool isShown) override;

  static void Describe(engine::ClassBuilder<SkinnedAccessoryModel>& is);
};
