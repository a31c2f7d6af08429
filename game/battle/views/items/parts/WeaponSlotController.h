#pragma once

#include <memory>
#include <string>
#include <vector>

#include "game/battle/views/items/parts/WeaponPartViewController.h"

// This folder puts parts on a weapon's model: its slots, and the views of what goes into them.

// A place for one part.
class WeaponViewSlot {
 public:
  // Takes a part back to where it came from. Without one, the part is destroyed.
  using OnReleaseWeaponPart = engine::Callback<engine::SceneObject&, const std::string&>;

  WeaponViewSlot() = default;
  // Without a default part, a child that the container has already becomes it.
  explicit WeaponViewSlot(engine::SceneObject& container, engine::SceneObject* defaultPart = nullptr,
                          engine::SceneObject* attachedPart = nullptr);

  WeaponPartBindingType slotCompatibility = WeaponPartBindingType::Any;
  engine::Ref<engine::SceneObject> slotContainer;
  engine::Ref<engine::SceneObject> defaultPartView;   // seen while it is empty: an iron sight
  engine::Ref<engine::SceneObject> attachedPartView;  // seen while it is not

  WeaponPartViewController* CurrentAttachedPartView() const;
  // In place of the one that is there.
  void Attach(WeaponPartViewController& partView, const OnReleaseWeaponPart& onReleaseWeapon);
  void Dettach(const OnReleaseWeaponPart& onReleaseWeapon);

  // From now on parts go into `extension`, which lies on this holder.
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

// A weapon's slots, and the places on it that a part may bring along.
class WeaponSlotController : public engine::Component {
 public:
  std::vector<WeaponViewSlotWrap> weaponSlots;
  // By the names of a weapon model's nodes; see assets/Models/README.md.
  void FindSlots(const engine::ModelInstance& model);

  // Null where there is none.
  WeaponViewSlot* TryGetSlotData(WeaponPartType slotType);
  WeaponPartViewController* TryGetAttachedPart(WeaponPartType partType);

  engine::SceneObject* ShotTarget();                                         // the muzzle
  engine::SceneObject* AimTarget();                                          // the sight
  engine::SceneObject* BulletTarget() const { return _bulletTarget.Get(); }  // where cases fly out

  static void Describe(engine::ClassBuilder<WeaponSlotController>& is);

 private:
  engine::Ref<engine::SceneObject> _shotTarget, _aimTarget, _bulletTarget;
};
