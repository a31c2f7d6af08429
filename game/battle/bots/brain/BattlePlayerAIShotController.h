#pragma once

#include <optional>
#include <string_view>

#include "engine/base/Time.h"
#include "game/battle/contracts/SlotNumber.h"
#include "game/battle/hands/knife/BotColdWeaponController.h"
#include "game/battle/weapons/BattleWeapon.h"

class BattleBooster;
class BattlePlayerAIController;
class ThirdLookBattlePlayer;
namespace battle {
struct ReloadWeaponResponse;
struct WeaponAmmoData;
}  // namespace battle

// The hands of a bot. They fire at the selected target after it has been visible for a moment, if a task allows it.
// They also reload, switch weapons, attack with the melee weapon and use the booster.
class BattlePlayerAIShotController final : public engine::Object, public BotColdWeaponController::Trigger {
 public:
  // Seconds for which the bot counts as busy after requesting a booster or killstreak.
  static constexpr float LaunchPeriod = 1;

  explicit BattlePlayerAIShotController(BattlePlayerAIController& aiCtrl);

  void Kill();
  void Update();  // called in every frame while the bot lives

  // --- Busy states
  bool IsBoosterOrGrenadeBusy() const;
  bool IsChanging() const;
  bool IsLaunch() const;
  bool IsLaunchingKillstreak() const;
  bool IsBusy() const { return IsBoosterOrGrenadeBusy() || IsChanging() || IsLaunch() || IsLaunchingKillstreak(); }
  bool IsBusyByColdWpnCtrl() const;
  std::string_view BusyBy() const;  // names what keeps the hands busy, for testers

  // --- Weapons
  // Whether the bot would fire if a task allowed it.
  bool IsShooting() const { return _isOnTarget && *_shotTime <= engine::Time::Now(); }
  bool Zoom() const { return _zoom; }
  void ProcessZoom(bool value);  // ignored while the weapon is not ready
  bool ChangeWeapon(SlotNumber slot, bool forceChange);
  void Reload();  // shows the reload and sends the request
  BotColdWeaponController& ColdWeaponController() { return _coldWeaponController; }

  // --- Booster
  bool IsBoosterReady() const;
  BattleBooster* SendLaunchBoosterRequest();  // returns null if no request was sent
  bool IsWaitingForLaunchBoosterResponse() const;

  // --- Killstreaks
  // Returns a random one of the killstreaks that the bot can launch now. Never a turret, because bots cannot select a
  // place for it.
  std::optional<uint8_t> FindReadyKillstreak() const;
  bool IsKillstreakReady(uint8_t slot) const;
  bool SendLaunchKillstreakRequest(uint8_t slot);
  void TakeKillstreakWeapon(const BattleWeapon& weapon) { ChangeWeapon(SlotNumberOf(weapon.SlotIndex), true); }
  void PutKillstreakWeaponAway();  // switches to the first usable weapon

  // --- Replies of the server
  void OnLaunchBoosterResponse(bool success);
  void ProcessReloadingData(const battle::ReloadWeaponResponse& response);
  void InterruptReloading(const battle::WeaponAmmoData& data);

 private:
  bool AreHandsBusy() const override { return IsBusy(); }
  void ZoomOut() override { ProcessZoom(false); }

  ThirdLookBattlePlayer& Player() const;
  BattleWeapon* FindWeapon(int weaponID) const;
  void UpdateIsOnTarget(BattleWeapon& weapon);
  void Fire(BattleWeapon& weapon);
  void FireRegular(BattleWeapon& weapon);
  void StopFire(BattleWeapon& weapon);
  void CheckWeaponAmmo(BattleWeapon& weapon);
  void ProcessChangeToNextWeapon();
  void OnWeaponChangeMode(BattleWeapon& weapon, WeaponState previous, WeaponState state);

  BattlePlayerAIController& _aiCtrl;  // owns this object
  BotColdWeaponController _coldWeaponController;
  const ::OnWeaponChangeMode _onWeaponChangeMode;

  bool _isOnTarget = false, _zoom = false;
  // Times are in game time.
  std::optional<float> _shotTime;  // when the bot may first fire at the visible target; empty: none is visible
  float _lastLaunch;
};
