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

// A fighter's third-person body with the game's own animation code. It needs neither a battle nor the catalogue.
class Puppet : public engine::Component {
 public:
  // Creates the body with empty hands. Null if the skin does not exist.
  static Puppet* Create(const std::string& skin);
  static WeaponType TypeByName(std::string_view weapon);

  // Takes the weapon in hand without an animation. Null if it does not exist.
  BaseWeaponViewController* Hold(const std::string& weapon);

  struct Motion {
    engine::Vec3 velocity;  // metres a second; moves the object
    bool isCrouching = false;
    bool isGrounded = true;
    float pitch = 0;  // degrees, down is positive
    bool isAiming = false;
    float heading = 0;
  } motion;

  void Shoot();  // fires, or strikes with a knife
  void Reload();
  void Change();  // lowers the weapon and raises it again
  void Strike();  // a quick knife strike with a gun in hand
  void Heal();
  void Throw();
  void Detonate();
  void Tap();  // taps on the tablet that launches killstreaks
  void Whistle();
  void Plant();
  // Hit and Die show a shot from the front.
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
