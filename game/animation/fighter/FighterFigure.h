#pragma once

#include <memory>
#include <string>

#include "engine/animation/Animator.h"
#include "engine/base/Event.h"

// This folder has the fighter's figure, and how it holds a weapon.

class WeaponHold;
namespace engine {
class ModelInstance;
}

// A fighter as he is seen, from outside or through his own eyes: whoever moves him says what he does, and the figure
// shows it. It never moves its own object, whose origin is between the feet, or for the arms the eye.
class FighterFigure : public engine::Component, public engine::PoseLayer {
 public:
  // In a skin such as "Ranger", with empty hands. Null where there is no such skin.
  static FighterFigure* Create(std::string_view skin, engine::SceneObject* parent = nullptr);
  // Below a camera, whose near plane should be 0.05 or less.
  static FighterFigure* CreateArms(std::string_view skin, engine::SceneObject* camera);

  FighterFigure();
  ~FighterFigure() override;

  // --- what he wears and holds. These answer false, and change nothing, where there is no such model.
  bool SetSkin(std::string_view skin);
  // Models by their whole path; an empty one takes it off.
  bool SetMask(std::string_view model);
  bool SetBackpack(std::string_view model);
  // By its system name, such as "MG_Badger". What he held is put away first; an empty name leaves his hands empty.
  bool Hold(std::string_view weapon);
  // The same without a movement, and with a weapon that the caller has made: the figure takes it over. Give it the
  // same one again after changing its parts.
  void HoldAtOnce(engine::SceneObject* weapon, std::string_view systemName);
  engine::SceneObject* Weapon() const { return _weapon.Get(); }
  engine::SceneObject* Muzzle() const;  // null without one

  // --- what he does
  struct Motion {
    engine::Vec3 velocity;  // in the world, metres a second
    bool isCrouching = false;
    bool isGrounded = true;
    float pitch = 0;  // degrees, down is positive
    bool isAiming = false;
  };
  void SetMotion(const Motion& motion) { _motion = motion; }
  // At ease, as in the lobby.
  void SetRelaxed(bool isRelaxed) { _isRelaxed = isRelaxed; }

  void Shoot();  // with a blade, a cut
  void Reload(float seconds = 2.2f);
  // With the left hand. The model, if one is named, is seen in it until it flies.
  void Throw(std::string_view model = {});
  void Strike();
  void Hit();
  void Die();
  void Revive();
  bool IsDead() const { return _isDead; }
  // While he changes or reloads his weapon, throws or strikes.
  bool IsBusy() const;

  engine::Event<bool> OnStep;            // whether it is the left foot
  engine::Event<engine::Vec3> OnThrown;  // where the hand lets go
  engine::Event<> OnStruck;              // the moment at which a blow lands

  void OnCreate() override;
  void OnFrame() override;
  void OnLateFrame() override;
  static void Describe(engine::ClassBuilder<FighterFigure>& is);

 private:
  void Prepare();
  void Process(engine::Pose& pose, float deltaSeconds) override;
  void DriveLegs(float deltaSeconds);
  void DriveArms(float deltaSeconds);
  bool PutOn(std::string_view socket, std::string_view model, engine::Ref<engine::SceneObject>& worn);
  void TakeWanted();
  engine::AnimatorStateInfo NewestAction() const;
  void BeginAction(engine::AnimatorName state);

  // The clips' events.
  void FirstStepHandle();
  void SecondStepHandle();
  void GlobalEvent(const std::string& isWeaponUp);
  void OnGrenadeShow();
  void OnGrenadeHide();
  void OnHitEventHandler();

  engine::Ref<engine::ModelInstance> _model;
  engine::Ref<engine::Animator> _body;
  std::unique_ptr<engine::StateMachine> _arms;  // plays the weapon's controller on the body's pose
  std::unique_ptr<WeaponHold> _hold;
  struct Leg {
    engine::Limb limb;
    int target;  // the bone that stands where the clips want the foot
  };
  std::vector<Leg> _legs;
  int _limpValue = -1, _armsRoot = -1;
  bool _isFirstLook = false;

  engine::Ref<engine::SceneObject> _weapon, _mask, _backpack, _grenade;
  std::string _wantedWeapon, _grenadeModel;

  Motion _motion;
  engine::Vec3 _velocity;   // smoothed, as he sees it himself
  engine::Vec3 _look;       // the object's angles in the last frame
  engine::Vec2 _turnRate;   // of pitch and yaw, in degrees a second
  float _aim = 0;           // 0..1
  float _readySeconds = 0;  // for which the weapon stays up after a shot
  int _blowCount = 0;
  bool _isRelaxed = false, _isDead = false, _wasLeftStep = false;
};
