/*
 * Moves accessories between a body slot and the open scene. SkinSlot records the model it holds
 * and calls its OnAttach or OnDetach, which do the reparenting. A PhysicsAccessory can leave its
 * model with an impulse, and is brought back when the model is attached to a container, detached
 * or hidden. Skinned accessories also spread their bones over the body, so those bones are moved
 * and hidden separately.
 */
#include "game/battle/views/wear/AccessoryModels.h"

#include "engine/base/Log.h"
#include "game/core/services/StaticAndConstItems.h"

using namespace engine;

namespace {

void AttachTo(SceneObject& object, SceneObject& parent, const Quat& rotation) {
  object.SetParent(&parent, false);
  object.SetLocalPosition({});
  object.SetLocalRotation(rotation);
  object.SetLocalScale(Vec3::One());
}

}  // namespace

// --- SkinSlot

void SkinSlot::Attach(BaseAccessoryModel& model) {
  if (model.WearType() != type) return Log::Error("Type mismatch");
  currentAttach = &model;
  model.OnAttach(*this);
}

BaseAccessoryModel* SkinSlot::Detach() {
  BaseAccessoryModel* const model = std::exchange(currentAttach, nullptr).Get();
  if (!model) return nullptr;
  model->OnDetach();
  model->Owner().SetPosition({0, 4, 0});
  return model;
}

ENGINE_DESCRIBE(SkinSlot) {
  is.Fields<&SkinSlot::type, &SkinSlot::mainSlotContainer, &SkinSlot::slotBinds, &SkinSlot::currentAttach>();
}

// --- PhysicsAccessory

void PhysicsAccessory::SetFields(Collider& collider, Rigidbody& body) {
  accessoryCollider = &collider;
  accessoryRigidBody = &body;
}

bool PhysicsAccessory::Detach(const Vec3& force) {
  if (!IsActiveAndEnabled()) {
    Log::Error("[PhysicsAccessory.Detach] isActiveAndEnabled is false. Mask will not be detached.");
    return false;
  }
  // Stopping the old timer gives a second Detach its full 10 seconds instead of freezing the part
  // early.
  _autoAttachRef.Stop();
  _autoAttachRef = StartRoutine(Settle());
  Owner().SetParent(nullptr);
  SetPhysicsEnabled(true);
  accessoryRigidBody->AddImpulse(force);
  constexpr float kSpin = 9;  // radians per second; a faster rotation is only a blur
  const auto share = [] { return Random::Range(20.0f, 60.0f); };
  // Only the direction is random: shares of 20, 40, 40 have length 60, so they become 3, 6, 6,
  // whose length is 9. No share can be zero, so normalizing is well defined.
  accessoryRigidBody->SetAngularVelocity(Vec3{share(), share(), share()}.Normalized() * kSpin);
  return true;
}

// Freezes the part where it lies. Only Attach brings it back to its parent.
Routine PhysicsAccessory::Settle() {
  co_await WaitSeconds{10};
  SetPhysicsEnabled(false);
}

void PhysicsAccessory::Attach() {
  _autoAttachRef.Stop();
  SetPhysicsEnabled(false);
  if (_cachedParent) AttachTo(Owner(), *_cachedParent, {});
}

void PhysicsAccessory::SetPhysicsEnabled(bool isEnabled) {
  accessoryCollider->SetEnabled(isEnabled);
  accessoryRigidBody->SetKinematic(!isEnabled);
}

ENGINE_DESCRIBE(PhysicsAccessory) {
  is.Fields<&PhysicsAccessory::accessoryCollider, &PhysicsAccessory::accessoryRigidBody>();
}

// --- BaseAccessoryModel

void BaseAccessoryModel::FillModel(PhysicsAccessory* physics, std::string systemName, CCWearType wearType) {
  physModel = physics;
  _wearSystemName = std::move(systemName);
  _wearType = wearType;
}

void BaseAccessoryModel::OnAttach(const SkinSlot& slot) {
  if (!slot.mainSlotContainer) return;
  // Every slot type except Backpacks uses the mask rotation, hats included.
  AttachTo(Owner(), *slot.mainSlotContainer,
           slot.type == CCWearType::Backpacks ? StaticAndConstItems::BackpackModelAttachRotation
                                              : StaticAndConstItems::MaskModelAttachRotation);
  if (physModel) physModel->Attach();
}

void BaseAccessoryModel::OnDetach() {
  if (physModel) physModel->Attach();
  Owner().SetParent(nullptr);
}

// Shows or hides the accessory. One that has flown off returns when it is hidden. Otherwise it would stay on the
// ground.
void BaseAccessoryModel::SetVisualState(bool isShown) {
  if (physModel && !isShown) physModel->Attach();
  Owner().SetActive(isShown);
}

void BaseAccessoryModel::OnDestroy() {
  // A part that has flown off is outside this object's hierarchy and would outlive it.
  if (physModel && !physModel->Owner().IsChildOf(Owner())) SceneObject::Destroy(&physModel->Owner());
}

ENGINE_DESCRIBE(BaseAccessoryModel) {
  is.Fields<&BaseAccessoryModel::physModel, &BaseAccessoryModel::_wearSystemName, &BaseAccessoryModel::_wearType>();
}

// --- SkinnedAccessoryModel

void SkinnedAccessoryModel::OnAttach(const SkinSlot& slot) {
  BaseAccessoryModel::OnAttach(slot);
  for (const Ref<SceneObject>& bind : slot.slotBinds) {
    // A null bind gets end() and is skipped. Matching uses the dictionary key, and a key that no
    // bind is named after leaves its bone in place.
    const auto own = bind ? AccessorySkinBones.find(bind->Name()) : AccessorySkinBones.end();
    if (own != AccessorySkinBones.end() && own->second) AttachTo(*own->second, *bind, {});
  }
}

void SkinnedAccessoryModel::OnDetach() {
  BaseAccessoryModel::OnDetach();
  for (const auto& [name, bone] : AccessorySkinBones) {
    // Brings the bones back from the body, directly under the model. They keep their local
    // rotation, while position and scale are reset.
    if (bone) AttachTo(*bone, Owner(), bone->LocalRotation());
  }
}

void SkinnedAccessoryModel::SetVisualState(bool isShown) {
  BaseAccessoryModel::SetVisualState(isShown);
  for (const auto& [name, bone] : AccessorySkinBones) {
    // Attached bones hang under the body, so hiding the model alone doesn't reach them.
    if (bone) bone->SetActive(isShown);
  }
}

ENGINE_DESCRIBE(SkinnedAccessoryModel) {
  is.Base<BaseAccessoryModel>();
  is.Fields<&SkinnedAccessoryModel::AccessorySkinBones>();
}
