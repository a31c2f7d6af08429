#pragma once

#include "engine/base/Enum.h"
#include "engine/scene/SceneObject.h"
#include "game/core/types/ItemTypes.h"

class Weapon;
class WeaponPart;
namespace engine {
class Image;
}

ENGINE_ENUM(CurrentWeaponPartState, int32_t, None, Empty, NotEmpty);
ENGINE_ENUM(WeaponPartsState, int32_t, None, Empty, NotEmpty);

// A part slot of a weapon, with the part in it (template "Kit/WeaponPart").
class CurrentWeaponPart : public engine::Component {
 public:
  WeaponPartType PartType = WeaponPartType::NONE;

  CurrentWeaponPartState State() const { return _currentState; }
  // If `weaponPart` is null, the state is Empty.
  void SetCurrentWeaponPartState(CurrentWeaponPartState state, WeaponPart* weaponPart);

  static void Describe(engine::ClassBuilder<CurrentWeaponPart>& is);

 private:
  engine::Ref<engine::SceneObject> _emptyState, _notEmptyState;
  engine::Ref<engine::Image> _currentWeaponPartIcon, _rarityFrame;  // the frame may be null
  CurrentWeaponPartState _currentState = CurrentWeaponPartState::None;
};

// The sight, muzzle, grip and magazine that the player has attached to a weapon (template "Kit/WeaponParts").
class GetWeaponPartsScript : public engine::Component {
 public:
  WeaponPartsState State() const { return _currentState; }
  // Shows the parts in the state NotEmpty, otherwise hides this view. If `weapon` is null, the state becomes Empty.
  void SetWeaponPartsState(WeaponPartsState state, const Weapon* weapon);

  static void Describe(engine::ClassBuilder<GetWeaponPartsScript>& is);

 private:
  engine::Ref<engine::SceneObject> _mainGameObject;
  engine::Ref<CurrentWeaponPart> _opticPart, _muzzlePart, _underbarrelPart, _bulletPart;
  WeaponPartsState _currentState = WeaponPartsState::None;
};
