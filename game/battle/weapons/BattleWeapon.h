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

// The weapon, the state that it left, and the new one.
using OnWeaponChangeMode = engine::Callback<BattleWeapon&, WeaponState, WeaponState>;

// A weapon in somebody's hands: its figures, its parts, its model, and the calculator that keeps its state and casts
// its shots. Its owner updates it each frame and sends the shots; it sends nothing itself. Times are the server's.
class BattleWeapon : public BaseWeapon {
 public:
  // What a weapon is made of.
  struct Recipe {
    uint8_t slotIndex;
    std::string systemName;
    const battle::WeaponDC& record;
    IBattlePlayer& owner;
    IBattle& battle;
  };
  // Makes the kind that the record's type asks for; null, with an error, where that type cannot serve so.
  static std::unique_ptr<BattleWeapon> CreateBattleWeapon(const Recipe& recipe);  // of a kit, or picked up
  static std::unique_ptr<BattleWeapon> CreateBattleWeaponForBattleUnit(const Recipe& recipe);
  static std::unique_ptr<BattleWeapon> CreateKillstreakBattleWeapon(const Recipe& recipe, int killstreakID);
  ~BattleWeapon() override;

  std::string ModelName;
  BattleWeaponParts WeaponParts;
  std::optional<int> KillstreakID;  // of the killstreak that lends it
  bool IsKillstreakWeapon() const override { return KillstreakID.has_value(); }
  bool IsColdWeapon() const { return IsCloseCombatWeapon(); }
  bool CanDrop() const { return !IsKillstreakWeapon() && !IsColdWeapon(); }
  virtual bool NeedToCheckSpread() const { return true; }

  // --- its state
  WeaponState CurrentState() const;
  WeaponState PrevState() const;
  // Ends what has run out. The callback hears of that change alone, not of those that the calls below make.
  void UpdateWeapon(const OnWeaponChangeMode& onWeaponChangeMode);
  void SwitchToThis(int finishTime);
  void ResetWeapon();
  bool IsReloading() const;
  bool IsBolt() const { return CurrentState() == WeaponState::Bolt; }
  bool IsChanging() const { return CurrentState() == WeaponState::SwitchingToThis; }
  bool IsNotReady() const { return IsReloading() || IsChanging() || IsBolt(); }

  // --- shooting
  // These pull the trigger: a weapon with a delay says no, and yes after a later update.
  virtual bool CanFire();
  bool CanFireBot();
  // `originalRay` is the aim before the spread. Only a blade answers with no shot.
  std::optional<Shot> Fire(const PlayerMotionState& motionState, const engine::SceneObject& shotOrigin,
                           engine::Ray& originalRay, const engine::SceneObject* customShotRaycastOrigin = nullptr);
  Shot BotFire(const PlayerMotionState& motionState, const engine::SceneObject& shotOrigin,
               const WeaponSpreadModification& spreadModification);
  void StopFire();        // the burst is over
  int ShotCount() const;  // of the burst
  void OnShot();          // the server has counted a shot, and only now the round is gone

  // --- aiming
  bool CheckIfCanHitTarget(const engine::SceneObject& shotOrigin, ScanResult& scanResult);
  bool CheckIfCanHitTargetForBot(BotSight sight);
  bool HasInvalidTarget() const;  // an enemy under the crosshair, but out of reach
  float GetTargetTime() const;    // 0..1 of the wait before it fires by itself
  engine::Event<float>& OnTargetDelayUpdate();
  float GetAimClampedSpeed() const;
  virtual void SetZoom(bool isOn);
  void SetZoomState(ZoomState zoomState);
  bool IsWeaponImpliesSniperOverlay() const;

  // --- reloading
  bool CanReload() const;
  void StartReloading();
  // The server's answer: when it ends, and the counts after it.
  void ProcessReloadingData(int finishTime, int loaded, int reserve);
  bool InterruptReloading(int loaded, int reserve);  // false when none ran
  void ForceInterruptReloading();                    // the counts stay
  void UpdateAmmo(int loaded, int reserve);
  float GetReloadTime() const;  // 0..1
  int TimeWhenReloadingWillBeFinished() const;
  void Bolt(engine::Callback<> onComplete);

  // --- its model, which it may lack
  BaseWeaponViewController* WeaponView() const;
  void SetWeaponView(IWeaponView* view);  // fits the parts to it
  engine::SceneObject* Muzzle() const;    // of the model, if there is one
  bool IsZoomEnabled() const;             // both false without one
  bool IsAutoshotEnabled() const;
  engine::Ref<WeaponSettings> WeaponInfo;
  void ApplyWeaponParts();
  void DetachWeaponPart(WeaponPartType type);
  void AttachWeaponPart(WeaponPartType type);

  std::string ToString() const override;

  explicit BattleWeapon(const Recipe& recipe);  // for the kinds; only the functions above make a whole weapon

 protected:
  virtual std::unique_ptr<WeaponCalculator> CreateCalculator(const Recipe& recipe);
  WeaponCalculator& Calculator() const { return *_weaponCalculator; }

 private:
  static std::unique_ptr<BattleWeapon> Finish(std::unique_ptr<BattleWeapon> weapon, const Recipe& recipe);
  IWeaponView* ViewOrError() const;

  std::unique_ptr<WeaponCalculator> _weaponCalculator;
  engine::Ref<IWeaponView> _view;
};
