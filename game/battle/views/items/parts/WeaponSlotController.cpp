/*
 * Finds the slots of a weapon's model by node name, and puts parts into them or takes them out. A
 * slot holds its part itself or, once extended, passes it on to a nested slot on a holder, so
 * attaching, detaching and looking up a part all follow that chain. A removed part is first
 * detached from the weapon and then handed to the release callback or destroyed. The shot and aim
 * points come from the attached muzzle part or optic, if there is one.
 */
#include "game/battle/views/items/parts/WeaponSlotController.h"

#include <algorithm>

#include "engine/base/Log.h"
#include "engine/model/ModelInstance.h"

using namespace engine;

// --- One slot

WeaponViewSlot::WeaponViewSlot(SceneObject& container, SceneObject* defaultPart, SceneObject* attachedPart)
    : slotContainer(&container), defaultPartView(defaultPart), attachedPartView(attachedPart) {
  // FindSlots passes null if a node has no "Dummy_default". With two other children, the slot then
  // logs the count 2 and adopts the first, so that an attached part can hide it.
  if (defaultPart || container.ChildCount() == 0) return;
  Log::Error("Slot already contain some objects ({0})  ", container.ChildCount());
  defaultPartView = &container.Child(0);
}

WeaponPartViewController* WeaponViewSlot::CurrentAttachedPartView() const {
  return extend ? extend->CurrentAttachedPartView() : _currentAttachedPartView.Get();
}

void WeaponViewSlot::Attach(WeaponPartViewController& partView, const OnReleaseWeaponPart& onReleaseWeapon) {
  // Attaching the same part again must not release it, because it would go to the pool or be
  // destroyed just before it is used.
  if (_currentAttachedPartView.Get() != &partView) Release(onReleaseWeapon);
  if (extend) {
    extend->Attach(partView, onReleaseWeapon);
  } else {
    partView.Owner().SetParent(slotContainer.Get(), false);
    _currentAttachedPartView = &partView;
  }
  ShowAsFilled(true);
}

void WeaponViewSlot::Dettach(const OnReleaseWeaponPart& onReleaseWeapon) {
  Release(onReleaseWeapon);
  if (const auto extension = std::exchange(extend, nullptr)) {
    // The nested slot lets go of its part before the holder is destroyed. Otherwise a part that
    // should return to the pool would still be hanging on the holder.
    extension->Dettach(onReleaseWeapon);
    _holder ? SceneObject::DestroyNow(_holder.Get()) : Log::Error("Dettaching Extend that doesn't exist. DeathDummy?");
  }
  ShowAsFilled(false);
}

void WeaponViewSlot::ExtendSlot(SceneObject& extendObject, WeaponViewSlot extension) {
  // A slot cannot contain another slot by value, hence the pointer. Copies of an extended slot
  // share one extension.
  extend = std::make_shared<WeaponViewSlot>(std::move(extension));
  _holder = &extendObject;
  extendObject.SetParent(slotContainer.Get(), false);
}

void WeaponViewSlot::Release(const OnReleaseWeaponPart& onReleaseWeapon) {
  // The slot is already empty when the detach and the callback run. A slot without a part of its
  // own, such as an extended one, usually stops here.
  WeaponPartViewController* const part = std::exchange(_currentAttachedPartView, nullptr).Get();
  if (!part) return;
  part->OnPartDetach();
  onReleaseWeapon ? onReleaseWeapon(part->Owner(), part->SystemName) : SceneObject::DestroyNow(&part->Owner());
}

void WeaponViewSlot::ShowAsFilled(bool isFilled) const {
  if (defaultPartView) defaultPartView->SetActive(!isFilled);
  if (attachedPartView) attachedPartView->SetActive(isFilled);
}

ENGINE_DESCRIBE(WeaponViewSlot) {
  is.Fields<&WeaponViewSlot::slotCompatibility, &WeaponViewSlot::slotContainer, &WeaponViewSlot::defaultPartView,
            &WeaponViewSlot::attachedPartView, &WeaponViewSlot::_currentAttachedPartView>();
}

ENGINE_DESCRIBE(WeaponViewSlotWrap) {
  is.Fields<&WeaponViewSlotWrap::type, &WeaponViewSlotWrap::slotData>();
}

// --- All slots

void WeaponSlotController::FindSlots(const ModelInstance& model) {
  using enum WeaponPartType;
  constexpr std::pair<WeaponPartType, const char*> kNodes[] = {
      {OPTIC, "Dummy_optical"},     {MUZZLE, "Dummy_suppressor"}, {UNDERBARREL, "Dummy_FLLS"},
      {MAGAZINE, "Dummy_magazine"}, {BUTT, "Dummy_butt"},         {TRINKET, "Dummy_attachment"}};
  // Makes a repeated search start afresh. Pointers obtained earlier from TryGetSlotData are
  // invalid after this.
  weaponSlots.clear();
  for (const auto& [type, name] : kNodes) {
    SceneObject* const node = model.FindNode(name);
    if (node) weaponSlots.push_back({type, WeaponViewSlot(*node, node->Find("Dummy_default"))});
  }
  _shotTarget = model.FindNode("Dummy_target");
  _aimTarget = model.FindNode("Sight");
  _bulletTarget = model.FindNode("Dummy_bullet");
}

WeaponViewSlot* WeaponSlotController::TryGetSlotData(WeaponPartType slotType) {
  const auto found = std::ranges::find(weaponSlots, slotType, &WeaponViewSlotWrap::type);
  return found != weaponSlots.end() ? &found->slotData : nullptr;
}

WeaponPartViewController* WeaponSlotController::TryGetAttachedPart(WeaponPartType partType) {
  const WeaponViewSlot* const slot = TryGetSlotData(partType);
  return slot ? slot->CurrentAttachedPartView() : nullptr;
}

SceneObject* WeaponSlotController::ShotTarget() {
  const WeaponPartViewController* const muzzle = TryGetAttachedPart(WeaponPartType::MUZZLE);
  // An attached part takes precedence even if its own target is null; the model's point is used
  // only when no part is attached.
  return muzzle ? muzzle->Target() : _shotTarget.Get();
}

SceneObject* WeaponSlotController::AimTarget() {
  const WeaponPartViewController* const optic = TryGetAttachedPart(WeaponPartType::OPTIC);
  return optic ? optic->Target() : _aimTarget.Get();
}

ENGINE_DESCRIBE(WeaponSlotController) {
  is.Fields<&WeaponSlotController::weaponSlots, &WeaponSlotController::_shotTarget, &WeaponSlotController::_aimTarget,
            &WeaponSlotController::_bulletTarget>();
}
