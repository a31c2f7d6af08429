#pragma once

#include <optional>

#include "game/core/types/ItemTypes.h"
#include "game/ui/menu/viewer/ModelWithCollider3DContainer.h"

class Weapon;
class WeaponPart;
class WeaponPartSlot;
struct WeaponContainerTransformSerialization;

// Shows a weapon with the parts that the player would get. The one before slides out to the left and the new one in
// from the right, along the world's x: the camera stands at x = 0 and looks along z.
class WeaponView3DContainer : public ModelWithCollider3DContainer {
 public:
  // The weapon that InitDataModel was given. It sleeps until its turn comes.
  engine::SceneObject* Instantiate3DModel(CCItem*) override;
  void EnableCurrent() override;
  // In the midst of a change, too: the new weapon then waits in its place.
  void DisableCurrent() override;
  void Clean() override;
  void Dispose() override { DestroyPreviousWeapon(); }

  bool IsWeaponChangingActive() const { return _change.IsRunning(); }
  bool IsWeaponHidingActive() const { return _isHiding; }
  bool IsWeaponShowingActive() const { return _showMovement.IsRunning(); }

  // --- Parts
  void MoveToPartView(const WeaponContainerTransformSerialization& settings);
  void MoveToDefaultPosition();
  // Fits a part to the model alone, for the player to look at; null: none of this type. It stays until he tries another
  // or looks at another weapon.
  void TryPart(WeaponPartType type, WeaponPart* part);
  // Brings the place of such a part near, as the weapon's shop settings say, or else by itself.
  void LookAtPart(WeaponPartType type);
  // The parts of the level that the player owns, else those that the weapon comes with.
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
  engine::Routine CloseIn(WeaponPartType type);

  engine::Curve _hideCurve = engine::Curve::Linear(0, 0, 1, 1), _showCurve = _hideCurve;
  float _waitSecBeforeShowNewWpn = 0.3f;
  float _hide3DModelSpeed = 2, _show3DModelSpeed = 2;      // slides a second
  float _spawn3DModelOffset = 1, _hide3DModelOffset = -1;  // metres beyond the screen's edge
  engine::Vec3 _plainRotationOffset;                       // of a weapon without shop settings

  engine::Ref<engine::SceneObject> _prevWpn, _newWpn;
  engine::Ref<Weapon> _newWpnModel;  // whose model _newWpn is
  engine::RoutineHandle _change, _hideMovement, _showMovement, _closingIn;
  std::optional<std::pair<WeaponPartType, engine::Ref<WeaponPart>>> _trial;
  bool _isHiding = false;
  engine::Vec3 _currentWeaponLocalPositionOffset, _currentWeaponLocalRotationOffset;
};
