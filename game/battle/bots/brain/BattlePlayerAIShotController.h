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

// A bot's hands. They fire at his selected target once he has seen it for a moment and while a task allows it; they
// reload what is empty, switch, strike and use his booster.
class BattlePlayerAIShotController final : public engine::Object, public BotColdWeaponController::Trigger {
 public:
  static constexpr float LaunchPeriod = 1;  // seconds for which asking for a booster keeps him busy

  explicit BattlePlayerAIShotController(BattlePlayerAIController& aiCtrl);

  void Kill();
  void Update();  // in every frame of a life

  // --- What keeps him busy
  bool IsBoosterOrGrenadeBusy() const;
  bool IsChanging() const;
  bool IsLaunch() const;
  bool IsLaunchingKillstreak() const;
  bool IsBusy() const { return IsBoosterOrGrenadeBusy() || IsChanging() || IsLaunch() || IsLaunchingKillstreak(); }
  bool IsBusyByColdWpnCtrl() const;
  std::string_view BusyBy() const;  // for testers

  // --- His weapons
  // The bot would, if a task allows it.
  bool IsShooting() const { return _isOnTarget && *_shotTime <= engine::Time::Now(); }
  bool Zoom() const { return _zoom; }
  void ProcessZoom(bool value);  // a weapon that is not ready is not raised
  bool ChangeWeapon(SlotNumber slot, bool forceChange);
  void Reload();  // shows it, and asks the server
  BotColdWeaponController& ColdWeaponController() { return _coldWeaponController; }

  // --- His booster
  bool IsBoosterReady() const;
  BattleBooster* SendLaunchBoosterRequest();  // null: nothing was asked
  bool IsWaitingForLaunchBoosterResponse() const;

  // --- His killstreaks
  // One that he may launch now, drawn where there are two. Turrets are not for bots: they aim as the player would.
  std::optional<uint8_t> FindReadyKillstreak() const;
  bool IsKillstreakReady(uint8_t slot) const;
  bool SendLaunchKillstreakRequest(uint8_t slot);
  void TakeKillstreakWeapon(const BattleWeapon& weapon) { ChangeWeapon(SlotNumberOf(weapon.SlotIndex), true); }
  void PutKillstreakWeaponAway();  // for one that is of use

  // --- The server's answers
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

  BattlePlayerAIController& _aiCtrl;  // which owns this
  BotColdWeaponController _coldWeaponController;
  const ::OnWeaponChangeMode _onWeaponChangeMode;

  bool _isOnTarget = false, _zoom = false;
  // Game time
  std::optional<float> _shotTime;  // of the first shot at whom he sees, as long as he does
  float _lastLaunch;
};
