#pragma once

#include <string>

#include "engine/scene/SceneObject.h"

class BaseWeaponViewController;
class ThirdLookPlayerAnimator;
class ThirdLookWeaponAnimatorV2;
class WeaponProceduralAnimationController;
enum class WeaponType : uint8_t;
namespace engine {
class AnimatorController;
}

// The body that others see in a battle, with its real drivers, but without a battle or a catalogue.
class Puppet : public engine::Component {
 public:
  // With empty hands. Null where there is no such skin.
  static Puppet* Create(const std::string& skin);
  static WeaponType TypeByName(std::string_view weapon);

  // At once. Null where there is no such weapon.
  BaseWeaponViewController* Hold(const std::string& weapon);

  struct Motion {
    engine::Vec3 velocity;  // he really goes
    bool isCrouching = false;
    bool isGrounded = true;
    float pitch = 0;  // degrees, down is positive
    bool isAiming = false;
    float heading = 0;
  } motion;

  void Shoot();  // with a blade, a cut
  void Reload();
  void Change();  // puts the weapon away, and takes it up again
  void Strike();  // with a knife, in between
  void Heal();
  void Throw();
  void Detonate();
  void Tap();  // on the tablet that calls killstreaks
  void Whistle();
  void Plant();
  // From the front.
  void Hit();
  void Die();

  void OnFrame() override;

 private:
  void TakeUp();
  void Use(const std::string& model, engine::AnimatorController* controller, bool isInLeftHand = false);

  engine::Ref<ThirdLookPlayerAnimator> _legs;
  engine::Ref<ThirdLookWeaponAnimatorV2> _hands;
  engine::Ref<WeaponProceduralAnimationController> _layers;
  engine::Ref<engine::SceneObject> _weapon, _item;
  std::string _weaponName;
  bool _needsBolt = false, _isBlade = false;
};
