#pragma once

#include <string>

#include "engine/animation/Animator.h"
#include "engine/scene/SceneObject.h"
#include "game/battle/control/view/CameraZoomController.h"
#include "tools/viewer/Studio.h"

struct Equipment;
class WeaponShakeController;
class WeaponViewController;

// The first-person view of a battle: the template of the player's cameras with a weapon, a booster, a grenade, a
// killstreak's device or the bomb in hand.
class OwnHands : public engine::Component {
 public:
  // Creates the view on a new object, with the item in hand. Null if the skin, item or part does not exist.
  static OwnHands* Create(const std::string& skin, const Equipment& equipment);

  WeaponViewController* Weapon() const { return _weapon.Get(); }  // null while a device is in hand
  engine::Animator* Device() const { return _device.Get(); }      // null while a weapon is in hand
  void Aim(bool isAiming);
  void Shoot();
  // Moves the studio's camera to the weapon camera.
  void ShowTo(Studio& studio) const;

  void OnFrame() override;

 private:
  engine::Ref<WeaponViewController> _weapon;
  engine::Ref<engine::Animator> _device;
  engine::Ref<CameraZoomController> _zoom;
  engine::Ref<WeaponShakeController> _kick;
  engine::Ref<engine::SceneObject> _container;
  bool _isAiming = false;
};
