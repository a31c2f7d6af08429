#pragma once

#include <optional>
#include <string>

#include "engine/scene/SceneObject.h"

// This folder has the hands of a whole figure: those of the other fighters, and of the local player when he is seen
// over his shoulder.

class BaseAnimatorHelper;
class BaseItemViewController;
class BattleWeapon;
class BombInBombGameModeBattleUnitUncontrollable;
class BoosterController;
class IBattlePlayer;
class ThirdLookWeaponAnimatorV2;
class WeaponProceduralAnimationController;
enum class KillStreakType : uint8_t;

// What a figure is seen to do with its hands. It plays everything on that thing's own controller; meanwhile the weapon
// is away, and then it comes back. Whatever begins takes the place of what still runs, and nobody hears of that any
// more. Durations are seconds.
class FigureHands : public engine::Object {
 public:
  using Done = engine::Callback<>;

  // The fighter's object has the figure's animators, and his weapon controller says what he holds.
  FigureHands(IBattlePlayer& fighter, BaseAnimatorHelper& helper);

  // --- his lives
  void Spawn();
  void LetGo();            // of what is no weapon
  void HideWeaponViews();  // all of them

  // --- the weapon that he has in hand now
  void TakeWeapon();      // from its controller's beginning
  void PrepareWeapon();   // another than before, to be given back later
  void GiveWeaponBack();  // after something else
  void BreakOff();        // gives it back, unless he has it
  // In place of the one before it. A late one has no time for the movement.
  void ChangeWeapon(float hide, float show, bool isLate = false);
  void ChangeWeaponAtOnce();
  bool PutWeaponAway(Done onAway);  // false, and no call, where he cannot
  void Shoot(const BattleWeapon& weapon);
  void WorkBolt(float seconds);

  // --- boosters and killstreaks
  // So long from now on, or at the clip's own pace.
  void UseBooster(BoosterController& boosters, Done onUsed, std::optional<float> milliseconds = {});
  // The device may be missing.
  void UseDevice(BaseItemViewController* device, KillStreakType type, Done onUsed);

  // --- grenades, by their models
  void DrawGrenade(const std::string& model, int swingMSec);  // held until it is thrown
  void ThrowGrenade(int restMSec);
  void SetCharges(const std::string& model, int gestureMSec);  // off

  // --- the bomb: on his back, and in his hands while he plants it. Whoever defuses one has none.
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
  void HangBomb(bool inHands);

  const engine::Ref<IBattlePlayer> _fighter;
  const engine::Ref<BaseAnimatorHelper> _helper;
  const engine::Ref<ThirdLookWeaponAnimatorV2> _animator;
  const engine::Ref<WeaponProceduralAnimationController> _pose;
  engine::Ref<const BattleWeapon> _fittedWeapon;   // the one that his pose and his recoil were last set for
  engine::Ref<BoosterController> _boosters;        // while he uses one
  engine::Ref<engine::SceneObject> _grenadeModel;  // in his fist
  std::string _grenadeModelName;
  engine::Ref<BombInBombGameModeBattleUnitUncontrollable> _bomb;  // that he carries
};
