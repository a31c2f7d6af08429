#pragma once

#include <optional>

#include "game/core/types/ItemTypes.h"
#include "game/ui/menu/viewer/ModelWithCollider3DContainer.h"

class Weapon;
class WeaponPart;
class WeaponPartSlot;
struct WeaponContainerTransformSerialization;

// Shows a weapon with its parts (see GetSuitableWeaponPartSlot). When the weapon changes, the old one slides out to the
// left and the new one in from the right, along the world's x axis. The camera must be at x = 0 and look along z.
class WeaponView3DContainer : public ModelWithCollider3DContainer {
 public:
  // Creates the weapon that was passed to InitDataModel. It is inactive until the previous weapon has left.
  engine::SceneObject* Instantiate3DModel(CCItem*) override;
  void EnableCurrent() override;
  // Can be called while a weapon is being replaced. The new weapon is then at its final position when the viewer is
  // enabled again.
  void DisableCurrent() override;
  void Clean() override;
  void Dispose() override { DestroyPreviousWeapon(); }

  bool IsWeaponChangingActive() const { return _change.IsRunning(); }
  bool IsWeaponHidingActive() const { return _isHiding; }
  bool IsWeaponShowingActive() const { return _showMovement.IsRunning(); }

  // --- Parts
  void MoveToPartView(const WeaponContainerTransformSerialization& settings);
  void MoveToDefaultPosition();
  // Attaches a part to the model only, as a preview. Null removes the part of this type. The preview ends with the next
  // one, or when another weapon is shown.
  void TryPart(WeaponPartType type, WeaponPart* part);
  // Shows a close-up of the slot for this type of part. Uses the weapon's shop settings if it has any.
  void LookAtPart(WeaponPartType type);
  // Returns the parts that the player has attached to his level of the weapon. If he does not own the weapon, returns
  // the included parts.
  static const WeaponPartSlot& GetSuitableWeaponPartSlot(Weapon& weapon);

  static void Describe(engine::ClassBuilder<WeaponView3DContainer>& is);

 private:
  void InstantiateWeapon(Weapon& weapon);
  void DestroyPreviousWeapon();
  void StopChange();
  engine::Routine ChangeWeapon();
  engine::Routine ReturnToStartRotation();
  void PrepareNewWeaponToShow();
  void ApplyOffsets();
  void UpdateWeaponParts();
  engine::Routine ZoomIn(WeaponPartType type);

  engine::Curve _hideCurve = engine::Curve::Linear(0, 0, 1, 1), _showCurve = _hideCurve;
  float _waitSecBeforeShowNewWpn = 0.3f;
  float _hide3DModelSpeed = 2, _show3DModelSpeed = 2;      // values of `speed` for MoveTo
  float _spawn3DModelOffset = 1, _hide3DModelOffset = -1;  // metres from the edge of the screen
  engine::Vec3 _plainRotationOffset;                       // for weapons without shop settings, in degrees

  engine::Ref<engine::SceneObject> _prevWpn, _newWpn;
  engine::Ref<Weapon> _newWpnModel;  // the weapon that _newWpn shows
  engine::RoutineHandle _change, _hideMovement, _showMovement, _zoomingIn;
  std::optional<std::pair<WeaponPartType, engine::Ref<WeaponPart>>> _trial;
  bool _isHiding = false;
  engine::Vec3 _currentWeaponLocalPositionOffset, _currentWeaponLocalRotationOffset;
};
