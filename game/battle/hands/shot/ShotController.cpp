#include "game/battle/hands/shot/ShotController.h"

#include "engine/base/Time.h"
#include "engine/input/Devices.h"
#include "game/battle/config/BattleServerConfigsController.h"
#include "game/battle/contracts/BattleServerTimeManager.h"
#include "game/battle/contracts/IBattle.h"
#include "game/battle/contracts/IBattleRequests.h"
#include "game/battle/contracts/IControllerProcessor.h"
#include "game/battle/contracts/IFirstLookBattlePlayer.h"
#include "game/battle/contracts/IGameMode.h"
#include "game/battle/contracts/IHands.h"
#include "game/battle/contracts/ISoldierController.h"
#include "game/battle/contracts/IWeaponController.h"
#include "game/battle/contracts/PlayerMotionState.h"
#include "game/battle/contracts/Shot.h"
#include "game/battle/hands/boosters/BoosterController.h"
#include "game/battle/hands/grenades/GrenadesBattleUnitControllers.h"
#include "game/battle/hands/knife/FirstLookColdWeaponController.h"
#include "game/battle/hands/shot/ShotProcessors.h"
#include "game/battle/units/killstreaks/BattleKillstreaksController.h"
#include "game/battle/views/items/BaseWeaponViewController.h"
#include "game/battle/weapons/LauncherWeapons.h"
#include "game/battle/weapons/calculators/WeaponSpreadCalculator.h"
#include "game/battle/world/BattleEffectsManager.h"
#include "game/core/config/OptionsManager.h"
#include "game/net/battle/operations/FightOperations.h"
#include "game/uikit/MainSceneGui.h"

using namespace engine;

namespace {

// Returns the motion flags as the server's spread check expects them. The messages about moves use different bits.
uint8_t SpreadCheckMaskOf(const PlayerMotionState& motion) {
  return static_cast<uint8_t>(motion.Move | motion.InAirLocal << 1 | motion.Crouch << 2 | motion.Aim << 3 |
                              motion.InAir << 4);
}

}  // namespace

ShotController::ShotController(IBattle& battle, IHands& hands)
    : _battle(&battle), _hands(&hands), _onWeaponChangeMode(this, &ShotController::OnWeaponChangeMode) {
  Player().OnWeaponSwitchingHasBeenStartedEvent.Add(this, &ShotController::OnWeaponSwitchingHasBeenStarted);
  Player().OnWeaponSwitchingHasBeenFinishedEvent.Add(this, &ShotController::OnWeaponSwitchingHasBeenFinished);
  OptionsManager::OnOptionChanged.Add(this, &ShotController::OnOptionChanged);
}

ShotController::~ShotController() = default;

IFirstLookBattlePlayer& ShotController::Player() const {
  return _hands->Fighter();
}

ISoldierController& ShotController::Soldier() const {
  return *Player().SoldierController();
}

BattleWeapon* ShotController::CurrentWeapon() const {
  const IWeaponController* const weapons = Player().WeaponController();
  return weapons ? weapons->CurrentWeapon() : nullptr;
}

// --- Life cycle

void ShotController::Spawn() {
  _isBusy = false;
  _coldWeaponCtrl = dynamic_cast<FirstLookColdWeaponController*>(Player().ColdWeaponController());
  Player().OnChangeProcessor.Remove(this, &ShotController::OnChangeLocalPlayerProcessor);
  Player().OnChangeProcessor.Add(this, &ShotController::OnChangeLocalPlayerProcessor);
  UpdateShotProcessorByOptionsAndCurrentWeapon();
}

// Clears all requests of the player.
void ShotController::Kill() {
  ResetWeapon();
  Player().OnChangeProcessor.Remove(this, &ShotController::OnChangeLocalPlayerProcessor);
  _currentShotProcessor.reset();
  _shot = _wasTriggerPulled = _inputShotButtonState = _isAiming = _isBoosterRequested = _isReloadRequested = false;
  _needToSetReloadingWhenShotTimigIsDone = _needToCheckAutoreloadingOrChangingToNextWeapon = false;
  _crosshair.HasShootTarget = _crosshair.ShowCancelZoomButton = false;
  ApplyZoom(false);
  OnZoomValueChangedEvent();
}

void ShotController::Clean() {
  Player().OnWeaponSwitchingHasBeenStartedEvent.RemoveReceiver(*this);
  Player().OnWeaponSwitchingHasBeenFinishedEvent.RemoveReceiver(*this);
  OptionsManager::OnOptionChanged.RemoveReceiver(*this);
}

void ShotController::ResetWeapon() {
  if (BattleWeapon* const weapon = CurrentWeapon()) weapon->ResetWeapon();
}

void ShotController::OnChangeLocalPlayerProcessor() {
  SetZoom(false);
  _needToSetReloadingWhenShotTimigIsDone = false;
  _needToCheckAutoreloadingOrChangingToNextWeapon = true;  // the last shot may have emptied the magazine
}

void ShotController::OnOptionChanged(OptionFieldType field, const OptionValue&) {
  if (field == OptionFieldType::AimShooting && CurrentWeapon()) UpdateBoltAction(*CurrentWeapon());
  if (field == OptionFieldType::AutoShooting) _shot = false;  // otherwise a burst of auto-shot would never end
  UpdateShotProcessorByOptionsAndCurrentWeapon();
}

// --- Buttons

void ShotController::UpdateShotProcessorByOptionsAndCurrentWeapon() {
  if (!CurrentWeapon()) return;
  _isProcessorForTouch = Devices::HasTouchScreen();
  _currentShotProcessor = ChooseShotProcessor(*this, Soldier(), *CurrentWeapon());
  _currentShotProcessor->OnInputAimingState(_zoom && _isAiming);
  if (_inputShotButtonState) _currentShotProcessor->OnInputShootingStart();
}

void ShotController::OnFirstShotButtonInputStart() {
  const bool hasChangedDevice = _isProcessorForTouch != Devices::HasTouchScreen();
  if (_currentShotProcessor && hasChangedDevice) UpdateShotProcessorByOptionsAndCurrentWeapon();
  _inputShotButtonState = true;
  if (_currentShotProcessor) _currentShotProcessor->OnInputShootingStart();
}

void ShotController::OnFirstShotButtonInputEnd() {
  _inputShotButtonState = false;
  if (_currentShotProcessor) _currentShotProcessor->OnInputShootingFinish();
  // Some weapons fire when the button is released. If the hands are busy now, the shot must not follow later.
  if (_shot && AreHandsReserved()) _shot = _wasTriggerPulled = false;
}

void ShotController::OnSecondShotButtonInputStart() {
  if (_currentShotProcessor) _currentShotProcessor->OnSecondInputShootingStart();
  _shot = _wasTriggerPulled = true;
}

void ShotController::OnSecondShotButtonInputEnd() {
  if (_currentShotProcessor) _currentShotProcessor->OnSecondInputShootingFinish();
  _shot = false;
}

void ShotController::OnInputQuickShot() {
  if (_currentShotProcessor) _currentShotProcessor->OnInputQuickShot();
}

void ShotController::RequestShot(bool isOn) {
  _shot = isOn;
  _wasTriggerPulled |= isOn;
  _crosshair.ShowCancelZoomButton = false;
}

bool ShotController::RequestZoom(bool isOn) {
  SetZoom(isOn);
  return _zoom;
}

// --- Busy states

bool ShotController::IsChanging() const {
  return CurrentWeapon() && CurrentWeapon()->IsChanging();
}

bool ShotController::IsLaunch() const {
  return Time::Now() - _lastLaunch < LAUNCH_PERIOD;
}

bool ShotController::IsBoosterOrGrenadeBusy() const {
  constexpr int kPuttingAwayMSec = 200;
  const FirstLookGrenadesBattleUnitController* const grenades = Player().GrenadesCtrl();
  if (grenades && grenades->IsAnyGrenadeInAction()) return true;
  const BoosterController* const boosters = Player().BoosterController();
  return boosters && boosters->CurrentBooster() && boosters->CurrentBooster()->IsInAction(kPuttingAwayMSec);
}

bool ShotController::IsBusyByColdWpnCtrl() const {
  return _coldWeaponCtrl && (_coldWeaponCtrl->IsBusy() || _coldWeaponCtrl->IsWaitingForLaunchingResponse());
}

// --- Updates

void ShotController::CustomUpdate() {
  const bool wasTriggerPulled = std::exchange(_wasTriggerPulled, false);
  if (_isBlocked || !Player().WeaponController()->HasWeapon()) return;
  if (IControllerProcessor* const processor = _hands->controllerProcessor(); processor && processor->Process()) {
    _isBusy = true;
    return;
  }
  if (_coldWeaponCtrl && _coldWeaponCtrl->Process(_onWeaponChangeMode)) return;
  const BattleKillstreaksController* const killstreaks = Player().BattleKillstreakCtrl();
  _isBusy = killstreaks && killstreaks->IsBusyByKillstreak();
  if (_isBusy) {
    _needToCheckAutoreloadingOrChangingToNextWeapon = true;
    return;
  }
  if (ProcessAmmoCheck()) return;
  BattleWeapon* const weapon = CurrentWeapon();
  if (weapon) ProcessWeapon(*weapon, wasTriggerPulled);
  if (!_currentShotProcessor) return;
  const bool wasReloading = weapon && weapon->IsReloading();
  _currentShotProcessor->Update();  // may interrupt a reload to aim
  if (wasReloading && !weapon->IsReloading()) Player().OnWeaponReloadingInterruptedEvent(*weapon);
}

void ShotController::ProcessWeapon(BattleWeapon& weapon, bool wasTriggerPulled) {
  // After the server has refused a switch, the previous weapon is in hand again without a new switch, so select its
  // processor here.
  if (!_currentShotProcessor && !weapon.IsChanging()) OnWeaponSwitchingHasBeenStarted(weapon, 0);
  if (!_shot) _shotCounter = std::max(0.0f, _shotCounter - SHOT_COUNTER_DECOY_SPEED * 60 * Time::Delta());
  const bool wasInShot = weapon.CurrentState() == WeaponState::Shooting;
  weapon.UpdateWeapon(_onWeaponChangeMode);
  // Auto-shot needs two updates before the next shot. Do both in this frame, because auto-shot would otherwise fire
  // more slowly than a player who pulls the trigger.
  if (wasInShot && weapon.CurrentState() == WeaponState::ReadyToShooting) weapon.UpdateWeapon(_onWeaponChangeMode);
  if (_isBoosterRequested && !IsBusyWithAnything()) LaunchBooster();
  if (_isReloadRequested && !weapon.IsBolt()) TryToStartReloading();
  ScanResult scan;
  _crosshair.HasShootTarget = weapon.CheckIfCanHitTarget(_hands->ShotOrigin(), scan);
  // Pulling the trigger by hand fires even without a target.
  const bool isAutoShot = FiresByItself(weapon) && !_inputShotButtonState && !wasTriggerPulled;
  if (isAutoShot) _shot = _crosshair.HasShootTarget;
  _crosshair.RectSize = CrosshairSize(weapon, _hands->MotionState());
  _shot || wasTriggerPulled ? Fire(weapon) : StopFire(weapon);
  // Remember a click until the weapon can fire. A shotgun that is loaded one cartridge at a time can only fire in the
  // short pauses between them. With auto-shot on, a weapon fires only after a delay.
  const bool loadsRoundByRound = weapon.ReloadingType == BaseWeapon::ReloadingTypes::Partial && weapon.IsReloading();
  const bool isDelayed = weapon.CurrentState() == WeaponState::ReadyShotDelay;
  _wasTriggerPulled |= wasTriggerPulled && (loadsRoundByRound || isDelayed);
}

bool ShotController::FiresByItself(const BattleWeapon& weapon) const {
  return OptionsManager::EnableAutoshot() && SupportsAutoShot(weapon) &&
         !(weapon.Type == WeaponType::SNIPER_RIFLE && Soldier().IsZoomingIn());
}

bool ShotController::SupportsAutoShot(const BattleWeapon& weapon) const {
  return weapon.IsAutoshotEnabled() && !weapon.IsAutoshotForbidden();
}

float ShotController::CrosshairSize(const BattleWeapon& weapon, PlayerMotionState motion) const {
  motion.Move |= motion.InAir;
  const MainSceneGui* const gui = MainSceneGui::Instance();
  return SpreadAngle(weapon, motion) * (100 - OptionsManager::Fov()) * (gui ? gui->AspectFactor() : 1);
}

float ShotController::SpreadAngle(const BattleWeapon& weapon, PlayerMotionState motion) const {
  motion.Aim = _zoom;
  return WeaponSpreadCalculator::CalculateSpreadAngle(weapon.ShotCount(), weapon.WeaponSpread, motion);
}

// --- Shooting

bool ShotController::AreHandsFull() const {
  return IsLaunch() || IsBoosterOrGrenadeBusy() || IsBusyByColdWpnCtrl() || _hands->IsInProcessorChanging();
}

void ShotController::Fire(BattleWeapon& weapon) {
  if (AreHandsFull() || !PullTrigger(weapon)) return;
  if (auto* const launcher = dynamic_cast<LauncherWeapon*>(&weapon)) {
    FireLauncher(*launcher);
  } else if (!weapon.IsColdWeapon()) {
    FireRegular(weapon);
  } else if (_coldWeaponCtrl) {
    _coldWeaponCtrl->TryLaunchColdWeapon();
  }
}

// Returns whether the weapon fires now. The first CanFire() may only start the delay of auto-shot. Without auto-shot or
// during a burst, this delay is already over, so update the weapon again to fire in this frame.
bool ShotController::PullTrigger(BattleWeapon& weapon) {
  const bool wasReady = weapon.CurrentState() == WeaponState::ReadyToShooting;
  if (weapon.CanFire()) return true;
  if (!wasReady || weapon.CurrentState() != WeaponState::ReadyShotDelay) return false;
  weapon.UpdateWeapon(_onWeaponChangeMode);
  return weapon.CanFire();
}

static void ShowHits(const Shot& shot, const IBattle& battle) {
  for (const battle::ShotTarget& target : shot.Targets) {
    IBattlePlayer* const victim =
        target.TargetType == ShotTargetType::PLAYER ? battle.GetPlayer(target.TargetID) : nullptr;
    if (!victim || !battle.GameMode().IsPlayerEnemyForLocalPlayer(*victim)) continue;
    BattleEffectsManager::Instance().OwnHitEffect(target.HitPoint, target.HitZone, *victim);
  }
}

void ShotController::FireRegular(BattleWeapon& weapon) {
  ++_shotCounter;
  ++_totalShotIndexInCurrentBattle;
  const PlayerMotionState motion = _hands->MotionState();
  const auto shotNumber = static_cast<int16_t>(weapon.ShotCount());
  const BaseWeaponViewController* const view = weapon.WeaponView();
  Ray aim;
  std::optional<Shot> shot =
      weapon.Fire(motion, _hands->ShotOrigin(), aim, view ? view->CustomShotRaycastOrigin.Get() : nullptr);
  if (!shot) return;
  const int checkEvery = BattleServerConfigsController::ShotIndexToCheckWpnSpread();
  if (weapon.NeedToCheckSpread() && checkEvery > 0 && _totalShotIndexInCurrentBattle % checkEvery == 0) {
    shot->Check = {aim, shotNumber, SpreadCheckMaskOf(motion)};
  }
  if (!_battle->Requests().Send(shot->ToRequest(BattleTimeMSec()))) return;

  BattleEffectsManager::Instance().FirstLookShotEffect(*shot, Player(), weapon.Type,
                                                       view ? view->ShotTarget() : nullptr);
  if (weapon.Type != WeaponType::FLAMER) ShowHits(*shot, *_battle);  // victims of a flamethrower show fire instead
  ShowShot(weapon);
}

// Does not show the projectile, because the server creates a battle unit for it.
void ShotController::FireLauncher(LauncherWeapon& weapon) {
  if (_battle->Requests().Send(weapon.MakeSpecialShot(_hands->ShotOrigin()))) ShowShot(weapon);
}

void ShotController::ShowShot(const BattleWeapon& weapon) {
  if (BaseWeaponViewController* const view = weapon.WeaponView()) {
    const float shareOfMagazine = _shotCounter / static_cast<float>(weapon.MaxLoadedAmmo);
    Soldier().Shot(weapon.ShotDurMSec, weapon.SystemNameHash, weapon.Type, *view, shareOfMagazine);
  }
  OnShotKick();
  _hands->SetShooting(true);
}

void ShotController::StopFire(BattleWeapon& weapon) {
  weapon.StopFire();
  if (weapon.CurrentState() != WeaponState::Shooting) _hands->SetShooting(false);
}

void ShotController::NotifyShotProcessor() {
  if (_currentShotProcessor) _currentShotProcessor->OnShot();
}

bool ShotController::OnShot(BattleWeapon& shootWeapon) {
  if (Player().IsDead() || shootWeapon.IsCloseCombatWeapon()) return false;
  OnShotConfirmed();
  shootWeapon.OnShot();
  const bool isEmpty = shootWeapon.LoadedAmmo < 1;
  const bool isInShot = shootWeapon.CurrentState() == WeaponState::Shooting ||
                        (shootWeapon.IsBolt() && shootWeapon.PrevState() == WeaponState::Shooting);
  _needToSetReloadingWhenShotTimigIsDone = isInShot && isEmpty;
  if (!isInShot) _needToCheckAutoreloadingOrChangingToNextWeapon = isEmpty;
  return true;
}
