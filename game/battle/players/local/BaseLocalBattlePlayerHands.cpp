#include "game/assets/audio/SoundEvents.h"
#include "game/battle/contracts/IControllerProcessor.h"
#include "game/battle/contracts/IShotController.h"
#include "game/battle/contracts/ISoldierController.h"
#include "game/battle/contracts/IWeaponController.h"
#include "game/battle/hands/boosters/FirstLookBoosterController.h"
#include "game/battle/hands/grenades/GrenadesBattleUnitControllers.h"
#include "game/battle/hands/knife/FirstLookColdWeaponController.h"
#include "game/battle/players/local/BaseLocalBattlePlayer.h"
#include "game/battle/views/items/BaseItemViewController.h"
#include "game/battle/views/items/BaseWeaponViewController.h"
#include "game/battle/weapons/BattleWeapon.h"

using namespace engine;

BattleWeapon* BaseLocalBattlePlayer::CurrentWeapon() const {
  return _weaponController ? _weaponController->CurrentWeapon() : nullptr;
}

BaseWeaponViewController* BaseLocalBattlePlayer::CurrentView() const {
  const BattleWeapon* const weapon = CurrentWeapon();
  return weapon ? weapon->WeaponView() : nullptr;
}

// --- Switching weapons

bool BaseLocalBattlePlayer::SwitchWeaponTo(uint8_t wpnSlotIndex, std::optional<int> timeWhenSwitchingWillBeFinished) {
  _coldWeaponController->OnWeaponTaken();
  if (!_firstLookWpnCtrl->SwitchWeapon(wpnSlotIndex, {})) return false;
  OnWeaponSwitchingHasBeenStartedEvent(*CurrentWeapon(), timeWhenSwitchingWillBeFinished.value_or(0));
  return true;
}

void BaseLocalBattlePlayer::OnWeaponSwitchingHasBeenFinished() {
  BattleWeapon* const weapon = CurrentWeapon();
  if (!weapon) return;
  if (!weapon->IsKillstreakWeapon() && _weaponController->IsMainWpnSlotIndex(weapon->SlotIndex)) {
    LastMainWpnSlotIndex = weapon->SlotIndex;
  }
  OnWeaponSwitchingHasBeenFinishedEvent(*weapon);
}

void BaseLocalBattlePlayer::HardSwitchWeapon(uint8_t wpnSlotIndexToSelect) {
  if (!_isDead) _firstLookWpnCtrl->HardSwitchWeapon(wpnSlotIndexToSelect);
}

// Takes a weapon that the server has given to the player, and requests a switch to it. The request is necessary,
// because the player may have selected another weapon meanwhile, and the server uses the latest request.
void BaseLocalBattlePlayer::PickWeapon(BattleWeapon& weapon) {
  _weaponController->PickupWeapon(weapon, Audio());
  _shotController->ChangeWeapon(SlotNumberOf(weapon.SlotIndex), true);
  RefreshViewManagers();
}

void BaseLocalBattlePlayer::PickGrenade(uint8_t slotIndex, const battle::GrenadeDC& record) {
  if (_isDead) return;
  _grenadesCtrl->PickGrenade(slotIndex, record);
  RefreshViewManagers();
}

// Takes a weapon from the ground. If `drawsIt` is false, the server keeps the current weapon in hand.
void BaseLocalBattlePlayer::PickDroppedWeapon(BattleWeapon& weapon, bool drawsIt) {
  _weaponController->PickupWeapon(weapon, Audio());
  if (drawsIt) _shotController->ChangeWeapon(SlotNumberOf(weapon.SlotIndex), true);
  RefreshViewManagers();
}

bool BaseLocalBattlePlayer::ShowWeapon(Callback<BattleWeapon&> onDoneHandler) {
  BattleWeapon* const weapon = CurrentWeapon();
  if (!weapon) return false;
  _firstLookWpnCtrl->ReleaseHands(HandsUser::Device, {weapon, [=] { onDoneHandler(*weapon); }}, {});
  return true;
}

bool BaseLocalBattlePlayer::HideWeapon(Callback<BattleWeapon&> onDoneHandler) {
  if (!CurrentWeapon()) return false;
  _coldWeaponController->OnWeaponTaken();
  _firstLookWpnCtrl->TakeHands(HandsUser::Device,
                               {_lifeSubscriptions, [this, onDoneHandler] { onDoneHandler(*CurrentWeapon()); }});
  return true;
}

void BaseLocalBattlePlayer::PutWeaponAside() {
  _firstLookWpnCtrl->TakeHandsAtOnce(HandsUser::Throw);
}

void BaseLocalBattlePlayer::ShowCurrentWeaponAfterTemporaryHiding() {
  constexpr float kShowSeconds = 0.15f;
  _firstLookWpnCtrl->ReleaseHands(HandsUser::Throw, {_lifeSubscriptions, [this] { OnReturnWeapon(); }}, kShowSeconds);
}

void BaseLocalBattlePlayer::SetWeaponZoomState(ZoomState zoomState) {
  if (CurrentView()) CurrentWeapon()->SetZoomState(zoomState);
}

// --- Ammunition

bool BaseLocalBattlePlayer::OnShot(BattleWeapon& shootWeapon) {
  if (!_shotController->OnShot(shootWeapon)) return false;
  OnWeaponShot(shootWeapon);
  return true;
}

void BaseLocalBattlePlayer::StartWeaponReloading() {
  BattleWeapon* const weapon = CurrentWeapon();
  if (!weapon) return;
  weapon->StartReloading();
  OnWeaponReloadingStartedEvent(*weapon);
  PlayVoiceEvent(VoiceEventType::Reloading);
}

void BaseLocalBattlePlayer::ProcessReloadingData(int weaponID, int timeWhenReloadingWillBeFinished, int16_t loadedAmmo,
                                                 int16_t reservedAmmo) {
  BattleWeapon* const weapon =
      _firstLookWpnCtrl->ProcessReloadingData(weaponID, timeWhenReloadingWillBeFinished, loadedAmmo, reservedAmmo);
  if (weapon) OnWeaponReloadingDataProcessedEvent(*weapon);
}

bool BaseLocalBattlePlayer::InterruptReloading(const battle::WeaponAmmoData* interruptedReloadingWpnData) {
  BattleWeapon* const weapon = _firstLookWpnCtrl->InterruptReloading(interruptedReloadingWpnData);
  if (weapon) OnWeaponReloadingInterruptedEvent(*weapon);
  return weapon != nullptr;
}

// --- Boosters

// Passes the hands to `newProcessor`. The current processor may need some frames to put its item away.
void BaseLocalBattlePlayer::ChangeProcessorHandler(IControllerProcessor& newProcessor, Callback<> onChange) {
  _controllerProcessor->OnChangeProcessor({_lifeSubscriptions, [this, next = Ref(&newProcessor), onChange] {
                                             _controllerProcessor = next;
                                             next->OnSetProcessor();
                                             OnChangeProcessor();
                                             onChange();
                                           }});
}

void BaseLocalBattlePlayer::LaunchBooster() {
  if (_isDead) return;  // the player has died since the request
  _boosterCtrl->LaunchBooster();
  _coldWeaponController->OnWeaponTaken();
  _isInProcessorChanging = true;
  ChangeProcessorHandler(*_boosterCtrl, {_lifeSubscriptions, [this] { UseBooster(); }});
}

void BaseLocalBattlePlayer::UseBooster() {
  _isInProcessorChanging = false;
  const Callback<> onWeaponBack{_lifeSubscriptions, [this] { OnReturnWeapon(); }};
  _boosterCtrl->Launch(
      {_lifeSubscriptions, [this, onWeaponBack] { ChangeProcessorHandler(*_weaponsProcessor, onWeaponBack); }});
  if (BattleBooster* const booster = _boosterCtrl->CurrentBooster()) OnLaunchBooster(*booster);
}

// --- The bomb

// Stops the player's movement until planting is finished or refused.
void BaseLocalBattlePlayer::TryLaunchPlant() {
  if (_isDead) return;
  _isBombActionRequested = _isInProcessorChanging = true;
  _soldierController->BlockMoveController(MoveBlocker::Bomb, true);
}

void BaseLocalBattlePlayer::GiveHandsToBomb(bool isPlanting) {
  if (_isDead || std::exchange(_isBombActionAllowed, true)) return;
  TryLaunchPlant();
  _coldWeaponController->OnWeaponTaken();
  ChangeProcessorHandler(BombProcessor(isPlanting), {_lifeSubscriptions, [this] { _isInProcessorChanging = false; }});
}

void BaseLocalBattlePlayer::TakeHandsFromBomb() {
  if (!std::exchange(_isBombActionRequested, false)) return;
  _soldierController->BlockMoveController(MoveBlocker::Bomb, false);
  _isInProcessorChanging = false;
  if (!std::exchange(_isBombActionAllowed, false)) return;
  if (_controllerProcessor != _weaponsProcessor) return ChangeProcessorHandler(*_weaponsProcessor, {});
  _weaponsProcessor->OnSetProcessor();  // the weapon was still being lowered, so raise it again
}

// --- Killstreaks

void BaseLocalBattlePlayer::ShowLaunchKillstreakTabletAnimation(BaseItemViewController* device, KillStreakType,
                                                                Callback<> onDoneHandler) {
  static constexpr float kLaunchSeconds = 0.8f;
  const Callback<> onUsed{_lifeSubscriptions, [this, onDoneHandler] {
                            ShowWeapon({});
                            onDoneHandler();
                          }};
  HideWeapon({_lifeSubscriptions, [onUsed, device = Ref(device)](BattleWeapon&) {
                device ? device->Launch(onUsed, kLaunchSeconds) : onUsed();
              }});
}
