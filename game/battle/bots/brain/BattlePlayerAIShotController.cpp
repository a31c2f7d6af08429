#include "game/battle/bots/brain/BattlePlayerAIShotController.h"

#include "engine/base/Log.h"
#include "engine/base/Time.h"
#include "game/battle/bots/BattleAI.h"
#include "game/battle/bots/brain/BattlePlayerAIController.h"
#include "game/battle/bots/skill/BotStaticParams.h"
#include "game/battle/config/Settings.h"
#include "game/battle/config/WeaponSwitchingRules.h"
#include "game/battle/contracts/BattleServerTimeManager.h"
#include "game/battle/contracts/IBattle.h"
#include "game/battle/contracts/IGameMode.h"
#include "game/battle/contracts/IWeaponController.h"
#include "game/battle/contracts/Shot.h"
#include "game/battle/hands/boosters/BoosterController.h"
#include "game/battle/players/remote/ThirdLookBattlePlayer.h"
#include "game/battle/units/killstreaks/BattleKillstreaksManager.h"
#include "game/battle/weapons/LauncherWeapons.h"
#include "game/battle/weapons/WeaponSwitching.h"
#include "game/net/battle/operations/FightOperations.h"
#include "game/net/battle/responses/WeaponResponses.h"

using namespace engine;

BattlePlayerAIShotController::BattlePlayerAIShotController(BattlePlayerAIController& aiCtrl)
    : _aiCtrl(aiCtrl),
      _coldWeaponController(aiCtrl.BotPlayer(), *this, aiCtrl.Requests()),
      _onWeaponChangeMode(this, &BattlePlayerAIShotController::OnWeaponChangeMode),
      _lastLaunch(Time::Now()) {}

ThirdLookBattlePlayer& BattlePlayerAIShotController::Player() const {
  return _aiCtrl.BotPlayer();
}

void BattlePlayerAIShotController::Kill() {
  _coldWeaponController.OnBotPlayerDeath();
  _isOnTarget = _zoom = false;
  _shotTime.reset();
}

// --- Busy states

bool BattlePlayerAIShotController::IsBoosterOrGrenadeBusy() const {
  const BattleBooster* const booster = Player().BoosterController()->CurrentBooster();
  return booster && booster->IsInAction(0);
}

bool BattlePlayerAIShotController::IsChanging() const {
  const BattleWeapon* const weapon = _aiCtrl.CurrentWeapon();
  return weapon && weapon->IsChanging();
}

bool BattlePlayerAIShotController::IsLaunch() const {
  return Time::Now() - _lastLaunch < LaunchPeriod;
}

bool BattlePlayerAIShotController::IsBusyByColdWpnCtrl() const {
  return _coldWeaponController.IsBusy() || _coldWeaponController.IsWaitingForLaunchingResponse();
}

bool BattlePlayerAIShotController::IsLaunchingKillstreak() const {
  return Player().BattleKillstreakCtrl()->IsBusyByKillstreak();
}

std::string_view BattlePlayerAIShotController::BusyBy() const {
  if (IsLaunchingKillstreak()) return "b [BY KILLSTREAK]";
  if (IsChanging()) return "b [CHANGE WEAPON]";
  if (IsLaunch()) return "b [BY LAUNCH(kilstreak, booster or knife)]";
  return IsBoosterOrGrenadeBusy() ? "b [INTERNAL]" : "NOT BUSY";
}

// --- Shooting

void BattlePlayerAIShotController::Update() {
  BattleWeapon* const weapon = _aiCtrl.CurrentWeapon();
  if (!weapon || _coldWeaponController.Process(_onWeaponChangeMode)) return;
  if (IsBoosterOrGrenadeBusy() || IsLaunchingKillstreak()) return;
  weapon->UpdateWeapon(_onWeaponChangeMode);
  UpdateIsOnTarget(*weapon);
  IsShooting() && _aiCtrl.BotContext().ShootingOwnerCtrl.CanShoot() ? Fire(*weapon) : StopFire(*weapon);
  // Check in every frame, because the magazine is only empty once the server has confirmed the last shot.
  CheckWeaponAmmo(*weapon);
}

void BattlePlayerAIShotController::UpdateIsOnTarget(BattleWeapon& weapon) {
  const BattlePlayerAICalculator& calculator = _aiCtrl.BotCalculator();
  const CurrentTargetData& target = calculator.SelectedTarget();
  const bool canHitTargetByWeapon = weapon.CheckIfCanHitTargetForBot(calculator.VisionMngr.Sight());
  if (!target.IsVisible) {
    _shotTime.reset();
    _isOnTarget = false;
    return;
  }
  if (!_shotTime) _shotTime = Time::Now() + calculator.AISettings.ShotDelayInSeconds;
  const float attackAngle = weapon.IsColdWeapon() ? static_cast<float>(calculator.AISettings.KnifeAttackAngle)
                                                  : BotStaticParams::DefaultAttackAngleThreshold;
  _isOnTarget = canHitTargetByWeapon && target.AngleToTarget <= attackAngle;
}

void BattlePlayerAIShotController::Fire(BattleWeapon& weapon) {
  if (IsBusy() || IsBusyByColdWpnCtrl() || !weapon.CanFireBot()) return;
  weapon.IsColdWeapon() ? static_cast<void>(_coldWeaponController.TryLaunchColdWeapon()) : FireRegular(weapon);
}

void BattlePlayerAIShotController::FireRegular(BattleWeapon& weapon) {
  const BattlePlayerAICalculator& calculator = _aiCtrl.BotCalculator();
  if (auto* const launcher = dynamic_cast<LauncherWeapon*>(&weapon)) {
    _aiCtrl.Requests().Send(launcher->MakeSpecialShot(calculator.ShotOrigin()));
    Player().SetPlayerMotionState(MotionStateType::SHOOTING, true, false);
    return;
  }
  Shot shot = weapon.BotFire(Player().MotionState(), calculator.ShotOrigin(), {calculator.AISettings.Spread, 1, 1});
  // Bots aim so precisely that players would have no chance. So some of their shots at players hit nothing.
  if (!calculator.SelectedTarget().IsBot && Random::Range(0, 100) < calculator.AISettings.RealMiss)
    shot.Targets.clear();
  // By default, the server searches for walls from the middle of the body. The bot leans around corners, so send its
  // real shot origin.
  shot.Check = Shot::SpreadCheck{.Aim = {calculator.ShotOrigin().Position(), calculator.ShotOrigin().Forward()}};
  _aiCtrl.Requests().Send(shot.ToRequest(BattleTimeMSec()));
  Player().SetPlayerMotionState(MotionStateType::SHOOTING, true, false);
}

void BattlePlayerAIShotController::StopFire(BattleWeapon& weapon) {
  weapon.StopFire();
  if (weapon.CurrentState() != WeaponState::Shooting)
    Player().SetPlayerMotionState(MotionStateType::SHOOTING, false, false);
}

void BattlePlayerAIShotController::ProcessZoom(bool value) {
  BattleWeapon* const weapon = _aiCtrl.CurrentWeapon();
  if (value && (!weapon || weapon->IsNotReady())) return;
  _zoom = value;
  Player().SetPlayerMotionState(MotionStateType::AIM, value, false);
  if (weapon) weapon->SetZoom(value);
}

void BattlePlayerAIShotController::OnWeaponChangeMode(BattleWeapon& weapon, WeaponState previous, WeaponState state) {
  using enum WeaponState;
  if (previous == ReloadingStarting || state == WaitingForPartialReloadingContinuing) Reload();
  // The bot does not look through the scope while it works the bolt.
  if (state == Bolt || previous == Bolt)
    Player().SetPlayerMotionState(MotionStateType::AIM, _zoom && state != Bolt, false);
  if (state == Bolt) weapon.Bolt({});
}

// --- Reloading

// Reloads the weapon if its magazine is empty, or takes another one if there is no ammunition left.
void BattlePlayerAIShotController::CheckWeaponAmmo(BattleWeapon& weapon) {
  if (weapon.IsColdWeapon() || weapon.LoadedAmmo > 0 || weapon.IsNotReady()) return;
  if (weapon.CurrentState() == WeaponState::Shooting || IsBusy() || IsBusyByColdWpnCtrl()) return;
  if (weapon.CanReload()) return weapon.StartReloading();
  // An empty weapon of a killstreak is removed by the server.
  if (!weapon.IsKillstreakWeapon()) ProcessChangeToNextWeapon();
}

void BattlePlayerAIShotController::Reload() {
  const BattleWeapon* const weapon = _aiCtrl.CurrentWeapon();
  if (!weapon || weapon->IsColdWeapon()) return;
  ProcessZoom(false);
  Player().StartWeaponReloading();
  _aiCtrl.Requests().Send(
      battle::ReloadWeaponRequest{.WpnID = weapon->WeaponID, .TimeWhenReloadingWasStarted = BattleTimeMSec()});
}

BattleWeapon* BattlePlayerAIShotController::FindWeapon(int weaponID) const {
  for (const auto& [slot, weapon] : Player().WeaponController()->Slots()) {
    if (weapon && weapon->WeaponID == weaponID) return weapon.Get();
  }
  return nullptr;
}

// Ignored if the bot has died since the request.
void BattlePlayerAIShotController::ProcessReloadingData(const battle::ReloadWeaponResponse& response) {
  if (!_aiCtrl.IsSpawned() || !response.TimeWhenReloadingWillBeFinished || !response.LoadedAmmo ||
      !response.ReservedAmmo)
    return;
  if (BattleWeapon* const weapon = FindWeapon(response.WeaponID)) {
    return weapon->ProcessReloadingData(*response.TimeWhenReloadingWillBeFinished, *response.LoadedAmmo,
                                        *response.ReservedAmmo);
  }
  Log::Error("[BPAIC.ProcessReloadingData] Can't find weapon to reload! weaponID={0}, loadedAmmo={1}, reservedAmmo={2}",
             response.WeaponID, *response.LoadedAmmo, *response.ReservedAmmo);
}

void BattlePlayerAIShotController::InterruptReloading(const battle::WeaponAmmoData& data) {
  if (!_aiCtrl.IsSpawned()) return;
  BattleWeapon* const weapon = FindWeapon(data.WpnID);
  if (!weapon) {
    return Log::Error("[BattlePlayerAIController.InterruptReloading] Can't find weapon to interrupt reloading {0}",
                      data);
  }
  if (weapon->IsReloading()) weapon->ForceInterruptReloading();
  weapon->UpdateAmmo(data.LoadedAmmo, data.ReservedAmmo);
}

// --- Switching weapons

void BattlePlayerAIShotController::ProcessChangeToNextWeapon() {
  const IWeaponController& weapons = *Player().WeaponController();
  const std::optional<SlotNumber> next =
      WeaponSwitching::GetNextSlot(*Settings::Instance().WeaponSwitchSequence, weapons);
  if (!next || !_aiCtrl.BotContext().GameMode().CanChangeWeapon(Player(), *weapons.Item(SlotIndexOf(*next)))) return;
  if (!ChangeWeapon(*next, false)) {
    Log::Error("[BattlePlayerAIShotController.ProcessChangeToNextWeapon] Can't change weapon to slot {0}!", *next);
  }
}

bool BattlePlayerAIShotController::ChangeWeapon(SlotNumber slot, bool forceChange) {
  const IWeaponController& weapons = *Player().WeaponController();
  const int index = SlotIndexOf(slot);
  const BattleWeapon* const current = weapons.CurrentWeapon();
  if (!current) {
    Log::Error("[BattlePlayerAIShotController.ChangeWeapon] Can't change weapon! Bot is dead! UserID={0}",
               Player().UserID());
    return false;
  }
  if (!forceChange && (IsBusy() || IsBusyByColdWpnCtrl())) return false;
  if (!weapons.HasSlot(index)) {
    Log::Error("Invalid change Weapon Request index:{0}. Weapon Count is: {1}", index, weapons.SlotsCount());
    return false;
  }
  BattleWeapon* const next = weapons.Item(index);
  if (!next || (!forceChange && !weapons.CanSetWeapon(index, true))) return false;

  const int now = BattleTimeMSec(), finish = now + current->HidingDurationMSec + next->ShowingDurationMSec;
  const battle::SwitchWeaponRequest request{.WpnSlotIndexToSelect = next->SlotIndex, .WhenSwitchingWasStarted = now};
  if (!_aiCtrl.Requests().Send(request)) return false;
  ProcessZoom(false);
  Player().SwitchWeaponTo(next->SlotIndex, finish);
  next->SwitchToThis(finish);
  _isOnTarget = false;
  return true;
}

// --- Booster

bool BattlePlayerAIShotController::IsBoosterReady() const {
  const BattleWeapon* const weapon = _aiCtrl.CurrentWeapon();
  const BattleBooster* const booster = Player().BoosterController()->CurrentBooster();
  if (!_aiCtrl.BotContext().GameMode().CanUseBoosters() || IsBusy() || IsBusyByColdWpnCtrl()) return false;
  if (IsWaitingForLaunchBoosterResponse() || !_aiCtrl.BotContext().AreHandsFree()) return false;
  return weapon && !weapon->IsKillstreakWeapon() && booster && booster->CanLaunch();
}

bool BattlePlayerAIShotController::IsWaitingForLaunchBoosterResponse() const {
  return _aiCtrl.Requests().IsAwaited<battle::ActivateBoosterRequest>();
}

BattleBooster* BattlePlayerAIShotController::SendLaunchBoosterRequest() {
  BattleBooster* const booster = Player().BoosterController()->CurrentBooster();
  if (!booster || !_aiCtrl.Requests().SendOnce(battle::ActivateBoosterRequest{.ID = booster->ID})) return nullptr;
  _lastLaunch = Time::Now();
  ProcessZoom(false);
  return booster;
}

void BattlePlayerAIShotController::OnLaunchBoosterResponse(bool success) {
  if (success && _aiCtrl.IsSpawned()) Player().LaunchBooster();
}

// --- Killstreaks

std::optional<uint8_t> BattlePlayerAIShotController::FindReadyKillstreak() const {
  const auto first = static_cast<uint8_t>(Random::Range(0, 2)), second = static_cast<uint8_t>(1 - first);
  for (const uint8_t slot : {first, second}) {
    if (IsKillstreakReady(slot)) return slot;
  }
  return std::nullopt;
}

bool BattlePlayerAIShotController::IsKillstreakReady(uint8_t slot) const {
  const BattleWeapon* const weapon = _aiCtrl.CurrentWeapon();
  if (!_aiCtrl.BotContext().GameMode().CanUseKillstreaks() || IsBusy() || IsBusyByColdWpnCtrl()) return false;
  if (!weapon || weapon->IsKillstreakWeapon() || !_aiCtrl.BotContext().AreHandsFree()) return false;
  const BattleKillstreakBase* const killstreak = Player().BattleKillstreakCtrl()->GetKillstreak(slot);
  return killstreak && killstreak->Type != KillStreakType::Turret &&
         _aiCtrl.BattleAI().Battle().KillstreakMngr().CanLaunch(Player(), slot);
}

bool BattlePlayerAIShotController::SendLaunchKillstreakRequest(uint8_t slot) {
  if (!_aiCtrl.BattleAI().Battle().KillstreakMngr().TryLaunch(Player(), slot)) return false;
  _lastLaunch = Time::Now();
  ProcessZoom(false);
  return true;
}

void BattlePlayerAIShotController::PutKillstreakWeaponAway() {
  const IWeaponController& weapons = *Player().WeaponController();
  for (const auto& [slot, weapon] : weapons.Slots()) {
    if (!weapon || (weapon->LoadedAmmo < 1 && !weapon->IsColdWeapon())) continue;
    ChangeWeapon(SlotNumberOf(slot), true);
    return;
  }
}
