#pragma once

#include <memory>
#include <optional>

#include "engine/base/Event.h"
#include "engine/base/Math.h"
#include "game/battle/weapons/BaseWeapon.h"
#include "game/battle/weapons/BattleWeaponParts.h"
#include "game/battle/weapons/ShotTypes.h"
#include "game/core/types/WeaponState.h"

namespace engine {
class SceneObject;
}
class BaseWeaponViewController;
class BattleWeapon;
class IBattle;
class IBattlePlayer;
class IWeaponView;
class WeaponCalculator;
class WeaponSettings;
struct PlayerMotionState;
struct Shot;
enum class ZoomState : int32_t;

// Arguments: the weapon, its previous state, its new state.
using OnWeaponChangeMode = engine::Callback<BattleWeapon&, WeaponState, WeaponState>;

// A weapon that a fighter or a battle unit carries: its stats, parts and model, and the calculator that keeps its state
// and casts its shots. Its owner updates it each frame and sends the requests; the weapon itself sends nothing. All
// times are server time.
class BattleWeapon : public BaseWeapon {
 public:
  // Everything that is needed to create a weapon.
  struct Recipe {
    uint8_t slotIndex;
    std::string systemName;
    const battle::WeaponDC& record;
    IBattlePlayer& owner;
    IBattle& battle;
  };
  // Creates the class for the record's type. Returns null and logs an error if this type cannot be used in this role.
  static std::unique_ptr<BattleWeapon> CreateBattleWeapon(const Recipe& recipe);  // from a kit, or picked up
  static std::unique_ptr<BattleWeapon> CreateBattleWeaponForBattleUnit(const Recipe& recipe);
  static std::unique_ptr<BattleWeapon> CreateKillstreakBattleWeapon(const Recipe& recipe, int killstreakID);
  ~BattleWeapon() override;

  std::string ModelName;
  BattleWeaponParts WeaponParts;
  std::optional<int> KillstreakID;  // id of the killstreak that provides the weapon
  bool IsKillstreakWeapon() const override { return KillstreakID.has_value(); }
  bool IsColdWeapon() const { return IsCloseCombatWeapon(); }
  bool CanDrop() const { return !IsKillstreakWeapon() && !IsColdWeapon(); }
  virtual bool NeedToCheckSpread() const { return true; }

  // --- state
  WeaponState CurrentState() const;
  WeaponState PrevState() const;
  // Ends states whose time is over. `onWeaponChangeMode` is called only for these changes, not for those by other
  // functions.
  void UpdateWeapon(const OnWeaponChangeMode& onWeaponChangeMode);
  void SwitchToThis(int finishTime);
  void ResetWeapon();
  bool IsReloading() const;
  bool IsBolt() const { return CurrentState() == WeaponState::Bolt; }
  bool IsChanging() const { return CurrentState() == WeaponState::SwitchingToThis; }
  bool IsNotReady() const { return IsReloading() || IsChanging() || IsBolt(); }

  // --- shooting
  // Both functions pull the trigger, and return whether the weapon can fire now. CanFireBot is for bots. A weapon with
  // a delay returns false at first, and true after a later update.
  virtual bool CanFire();
  bool CanFireBot();
  // `originalRay` receives the aim without spread. Only a melee weapon may return no shot.
  std::optional<Shot> Fire(const PlayerMotionState& motionState, const engine::SceneObject& shotOrigin,
                           engine::Ray& originalRay, const engine::SceneObject* customShotRaycastOrigin = nullptr);
  Shot BotFire(const PlayerMotionState& motionState, const engine::SceneObject& shotOrigin,
               const WeaponSpreadModification& spreadModification);
  void StopFire();        // ends the burst
  int ShotCount() const;  // in the current burst
  void OnShot();          // the server has confirmed a shot: removes the round

  // --- aiming
  bool CheckIfCanHitTarget(const engine::SceneObject& shotOrigin, ScanResult& scanResult);
  bool CheckIfCanHitTargetForBot(BotSight sight);
  bool HasInvalidTarget() const;  // an enemy is under the crosshair, but out of range
  float GetTargetTime() const;    // progress of the delay before the weapon fires by itself, 0 to 1
  engine::Event<float>& OnTargetDelayUpdate();
  float GetAimClampedSpeed() const;
  virtual void SetZoom(bool isOn);
  void SetZoomState(ZoomState zoomState);
  bool IsWeaponImpliesSniperOverlay() const;

  // --- reloading
  bool CanReload() const;
  void StartReloading();
  // Applies the server's reply: when the reload ends, and the counts after it.
  void ProcessReloadingData(int finishTime, int loaded, int reserve);
  bool InterruptReloading(int loaded, int reserve);  // returns false if no reload was running
  void ForceInterruptReloading();                    // keeps the ammunition counts
  // Shows the rest of a reload that has continued while the weapon was out of sight, until `whenSeenAgain`. One that
  // began later is already shown.
  void ShowRestOfReloading(int whenSeenAgain);
  void UpdateAmmo(int loaded, int reserve);
  float GetReloadTime() const;  // progress, 0 to 1
  int TimeWhenReloadingWillBeFinished() const;
  void Bolt(engine::Callback<> onComplete);

  // --- The weapon's model, which may be missing
  BaseWeaponViewController* WeaponView() const;
  void SetWeaponView(IWeaponView* view);  // attaches the weapon's parts to the model
  engine::SceneObject* Muzzle() const;    // the model's muzzle; null without a model
  bool IsZoomEnabled() const;             // false without a model
  bool IsAutoshotEnabled() const;         // false without a model
  engine::Ref<WeaponSettings> WeaponInfo;
  void ApplyWeaponParts();
  void DetachWeaponPart(WeaponPartType type);
  void AttachWeaponPart(WeaponPartType type);

  std::string ToString() const override;

  // Only for derived classes. Other code must call one of the static Create functions, which also add the calculator.
  explicit BattleWeapon(const Recipe& recipe);

 protected:
  virtual std::unique_ptr<WeaponCalculator> CreateCalculator(const Recipe& recipe);
  WeaponCalculator& Calculator() const { return *_weaponCalculator; }

 private:
  static std::unique_ptr<BattleWeapon> Finish(std::unique_ptr<BattleWeapon> weapon, const Recipe& recipe);
  IWeaponView* ViewOrError() const;

  std::unique_ptr<WeaponCalculator> _weaponCalculator;
  engine::Ref<IWeaponView> _view;
  int _whenReloadingWasStarted = 0;  // or that of the current round, if they are loaded one at a time
  bool _wasEmptyBeforeReloading = false;
};
