#pragma once

#include <memory>
#include <string>
#include <vector>

#include "game/battle/views/items/parts/WeaponPartViewController.h"

// This folder attaches parts to a weapon's model. It has the slots, and the views of the parts.

// A slot for one part.
class WeaponViewSlot {
 public:
  // Returns a removed part to its pool. If it is not set, the part is destroyed.
  using OnReleaseWeaponPart = engine::Callback<engine::SceneObject&, const std::string&>;

  WeaponViewSlot() = default;
  // If `defaultPart` is null, an existing child of the container becomes the default part.
  explicit WeaponViewSlot(engine::SceneObject& container, engine::SceneObject* defaultPart = nullptr,
                          engine::SceneObject* attachedPart = nullptr);

  WeaponPartBindingType slotCompatibility = WeaponPartBindingType::Any;
  engine::Ref<engine::SceneObject> slotContainer;
  engine::Ref<engine::SceneObject> defaultPartView;   // visible while the slot is empty, such as an iron sight
  engine::Ref<engine::SceneObject> attachedPartView;  // visible while the slot is filled

  WeaponPartViewController* CurrentAttachedPartView() const;
  // Replaces the current part.
  void Attach(WeaponPartViewController& partView, const OnReleaseWeaponPart& onReleaseWeapon);
  void Dettach(const OnReleaseWeaponPart& onReleaseWeapon);

  // From now on, attaches parts to `extension`, a slot on the holder `extendObject`.
  void ExtendSlot(engine::SceneObject& extendObject, WeaponViewSlot extension);
  bool IsExtended() const { return extend != nullptr; }

  static void Describe(engine::ClassBuilder<WeaponViewSlot>& is);

 private:
  void Release(const OnReleaseWeaponPart& onReleaseWeapon);
  void ShowAsFilled(bool isFilled) const;

  std::shared_ptr<WeaponViewSlot> extend;
  engine::Ref<engine::SceneObject> _holder;
  engine::Ref<WeaponPartViewController> _currentAttachedPartView;
};

struct WeaponViewSlotWrap {
  WeaponPartType type = WeaponPartType::NONE;
  WeaponViewSlot slotData;
  static void Describe(engine::ClassBuilder<WeaponViewSlotWrap>& is);
};

// A weapon's slots, and its target points. An attached part may replace a target point.
class WeaponSlotController : public engine::Component {
 public:
  std::vector<WeaponViewSlotWrap> weaponSlots;
  // Finds the slots by the names of the model's nodes; see assets/Models/README.md.
  void FindSlots(const engine::ModelInstance& model);

  // These functions return null if the weapon has no such slot, part or target point.
  WeaponViewSlot* TryGetSlotData(WeaponPartType slotType);
  WeaponPartViewController* TryGetAttachedPart(WeaponPartType partType);

  engine::SceneObject* ShotTarget();                                         // the muzzle
  engine::SceneObject* AimTarget();                                          // the sight
  engine::SceneObject* BulletTarget() const { return _bulletTarget.Get(); }  // where cartridge cases are ejected

  static void Describe(engine::ClassBuilder<WeaponSlotController>& is);

 private:
  engine::Ref<engine::SceneObject> _shotTarget, _aimTarget, _bulletTarget;
};
