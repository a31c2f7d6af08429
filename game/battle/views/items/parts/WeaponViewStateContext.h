#pragma once

#include "engine/base/Event.h"
#include "engine/scene/SceneObject.h"
#include "game/battle/contracts/ZoomState.h"
#include "game/core/types/ItemTypes.h"
#include "game/core/types/WeaponType.h"

// State that a weapon's view shares with its parts.
class WeaponViewStateContext : public engine::Object {
 public:
  bool IsfirstLook = true;
  WeaponType weaponType = WeaponType::NONE;
  engine::Vec3 correctionRotation;                      // degrees
  engine::Ref<engine::SceneObject> containerTransform;  // its forward axis is the direction of the shots
  bool IsAim = false;
  bool IsDefaultOptic = true;  // no optic has been attached

  ZoomState zoomState() const { return _zoomState; }
  // Raises the event even if the value does not change.
  void SetZoomState(ZoomState value) { OnUpdateWeaponContextZoomStateValue(std::exchange(_zoomState, value), value); }
  engine::Event<ZoomState, ZoomState> OnUpdateWeaponContextZoomStateValue;  // the old value and the new one

  void UpdateAtachment(WeaponPartType attachmentType, bool isAttached) {
    if (attachmentType == WeaponPartType::OPTIC) IsDefaultOptic = !isAttached;
  }

 private:
  ZoomState _zoomState = ZoomState::ZoomIn;
};
