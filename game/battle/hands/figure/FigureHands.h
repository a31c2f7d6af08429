#pragma once

#include <optional>
#include <string>

#include "engine/scene/SceneObject.h"

// This folder has the hands of a whole figure, which represents another fighter, or the local player seen over the
// shoulder.

class BaseAnimatorHelper;
class BaseItemViewController;
class BattleWeapon;
class BombInBombGameModeBattleUnitUncontrollable;
class BoosterController;
class IBattlePlayer;
class ThirdLookWeaponAnimatorV2;
class WeaponProceduralAnimationController;
enum class KillStreakType : uint8_t;

// The actions of a figure's hands. Each item brings its own animator controller. The weapon is hidden during an action
// and shown again afterwards. Starting an action replaces the current one, whose callbacks are then not called.
// Durations are in seconds.
class FigureHands : public engine::Object {
 public:
  using Done = engine::Callback<>;

  // The fighter's object must have the figure's animators. Its weapon controller provides the current weapon.
  FigureHands(IBattlePlayer& fighter, BaseAnimatorHelper& helper);

  // --- Life cycle
  void Spawn();
  void EmptyHands();       // removes everything but weapons from the hands
  void HideWeaponViews();  // hides the models of all weapons

  // --- The current weapon
  void TakeWeapon();  // plays the whole animation that raises the weapon
  // Call this if the current weapon changes while the hands are busy. Loads the new weapon's animations;
  // ShowWeaponAgain shows the weapon later.
  void PrepareWeapon();
  void ShowWeaponAgain();  // shows the weapon again after another item
  void CancelAction();     // cancels the current action and shows the weapon
  // Lowers the previous weapon and raises the current one. `isLate` skips the animation, because the switch should
  // already be over.
  void ChangeWeapon(float hide, float show, bool isLate = false);
  void ChangeWeaponAtOnce();
  bool PutWeaponAway(Done onAway);  // returns false without calling `onAway` if the weapon cannot be hidden
  void Shoot(const BattleWeapon& weapon);
  void WorkBolt(float seconds);

  // --- Boosters and killstreaks
  // The use lasts `milliseconds` from now. If omitted, it lasts as long as its animation.
  void UseBooster(BoosterController& boosters, Done onUsed, std::optional<float> milliseconds = {});
  // `device` may be null.
  void UseDevice(BaseItemViewController* device, KillStreakType type, Done onUsed);

  // --- Grenades, by the name of their model
  void DrawGrenade(const std::string& model, int swingMSec);  // the hand holds the grenade until it is thrown
  void ThrowGrenade(int remainingMSec);
  void DetonateCharges(const std::string& model, int gestureMSec);  // plays the gesture that detonates the charges

  // --- The bomb: on the fighter's back, and in the hands while planting. A fighter who defuses does not hold one.
  void CarryBomb(BombInBombGameModeBattleUnitUncontrollable* bomb);
  void PlantBomb();
  void StopPlanting(Done onWeaponBack = {});

 private:
  BattleWeapon* CurrentWeapon() const;
  void LowerWeapon();
  void RaiseWeapon(std::optional<float> show);
  void FitAnimationTo(const BattleWeapon& weapon);
  void ShowWeaponView();
  void TakeGrenadeInHand(const std::string& model);
  void DropGrenadeModel();
  void AttachBomb(bool inHands);

  const engine::Ref<IBattlePlayer> _fighter;
  const engine::Ref<BaseAnimatorHelper> _helper;
  const engine::Ref<ThirdLookWeaponAnimatorV2> _animator;
  const engine::Ref<WeaponProceduralAnimationController> _pose;
  engine::Ref<const BattleWeapon> _fittedWeapon;   // the weapon for which pose and recoil were last set
  engine::Ref<BoosterController> _boosters;        // set while the fighter uses a booster
  engine::Ref<engine::SceneObject> _grenadeModel;  // in the fighter's hand
  std::string _grenadeModelName;
  engine::Ref<BombInBombGameModeBattleUnitUncontrollable> _bomb;  // carried by the fighter
};
