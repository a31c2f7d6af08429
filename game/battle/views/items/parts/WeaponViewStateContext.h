#pragma once

#include "engine/base/Event.h"
#include "engine/scene/SceneObject.h"
#include "game/battle/contracts/ZoomState.h"
#include "game/core/types/ItemTypes.h"
#include "game/core/types/WeaponType.h"

// What a weapon's view shares with the parts on it.
class WeaponViewStateContext : public engine::Object {
 public:
  bool IsfirstLook = true;
  WeaponType weaponType = WeaponType::NONE;
  engine::Vec3 correctionRotation;                      // degrees
  engine::Ref<engine::SceneObject> containerTransform;  // points where the weapon would shoot
  bool IsAim = false;
  bool IsDefaultOptic = true;  // no optic has been attached

  ZoomState zoomState() const { return _zoomState; }
  // Tells also when it stays the same.
  void SetZoomState(ZoomState value) { OnUpdateWeaponContextZoomStateValue(std::exchange(_zoomState, value), value); }
  engine::Event<ZoomState, ZoomState> OnUpdateWeaponContextZoomStateValue;  // the old, the new

  void UpdateAtachment(WeaponPartType attachmentType, bool isAttached) {
    if (attachmentType == WeaponPartType::OPTIC) IsDefaultOptic = !isAttached;
  }

 private:
  ZoomState _zoomState = ZoomState::ZoomIn;
};
