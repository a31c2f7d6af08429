#pragma once

#include <string>

#include "engine/animation/Animator.h"
#include "engine/scene/SceneObject.h"
#include "game/battle/control/view/CameraZoomController.h"
#include "tools/viewer/Studio.h"

struct Equipment;
class WeaponShakeController;
class WeaponViewController;

// The player's own hands as a battle has them: his cameras' template, with a weapon in it, or with a booster, a
// grenade, a killstreak's device or the bomb.
class OwnHands : public engine::Component {
 public:
  // On a new object, with the weapon drawn. Null without such a skin, thing or part.
  static OwnHands* Create(const std::string& skin, const Equipment& equipment);

  WeaponViewController* Weapon() const { return _weapon.Get(); }  // null with what is used for a moment
  engine::Animator* Device() const { return _device.Get(); }      // and the other way round
  void Aim(bool isAiming);
  void Shoot();
  // Puts the studio's camera in place of the weapon's.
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
