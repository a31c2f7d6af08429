#include "game/battle/weapons/BattleWeapon.h"

#include "engine/base/Log.h"
#include "game/battle/contracts/BattleServerTimeManager.h"
#include "game/battle/contracts/IBattlePlayer.h"
#include "game/battle/contracts/IWeaponView.h"
#include "game/battle/contracts/ZoomState.h"
#include "game/battle/weapons/calculators/AutoShotCalculator.h"
#include "game/net/battle/state/KitRecords.h"
#include "game/profile/items/Weapon.h"

using namespace engine;

BattleWeapon::BattleWeapon(const Recipe& recipe)
    : BaseWeapon(recipe.slotIndex, recipe.systemName, recipe.record),
      ModelName(Weapon::GetModelNameBySystemName(SystemName)),
      WeaponParts(recipe.record.WeaponParts) {
  for (const BattleWeaponPart& part : WeaponParts) ApplyAdditionalValues(part.BattleAdditionalValues);
}

BattleWeapon::~BattleWeapon() = default;

std::unique_ptr<WeaponCalculator> BattleWeapon::CreateCalculator(const Recipe& recipe) {
  if (recipe.owner.IsLocalPlayer() && !IsKillstreakWeapon()) {
    return std::make_unique<AutoShotCalculator>(*this, recipe.owner, recipe.battle);
  }
  return std::make_unique<WeaponCalculator>(*this, recipe.owner, recipe.battle);
}

// --- State

WeaponState BattleWeapon::CurrentState() const {
  return _weaponCalculator->CurrentState();
}

WeaponState BattleWeapon::PrevState() const {
  return _weaponCalculator->PrevState();
}

void BattleWeapon::UpdateWeapon(const OnWeaponChangeMode& onWeaponChangeMode) {
  const WeaponState before = CurrentState();
  _weaponCalculator->UpdateWeapon();
  if (CurrentState() != before) onWeaponChangeMode(*this, before, CurrentState());
}

void BattleWeapon::SwitchToThis(int finishTime) {
  _weaponCalculator->SwitchToThis(finishTime);
}

void BattleWeapon::ResetWeapon() {
  _weaponCalculator->ResetWeapon();
}

bool BattleWeapon::IsReloading() const {
  return _weaponCalculator->IsReloading();
}

// --- Shooting

bool BattleWeapon::CanFire() {
  return LoadedAmmo > 0 && _weaponCalculator->IsShotTimeOver() && _weaponCalculator->CanFire();
}

bool BattleWeapon::CanFireBot() {
  return (LoadedAmmo > 0 || IsColdWeapon()) && _weaponCalculator->IsShotTimeOver() && _weaponCalculator->CanFireBot();
}

std::optional<Shot> BattleWeapon::Fire(const PlayerMotionState& motionState, const SceneObject& shotOrigin,
                                       Ray& originalRay, const SceneObject* customShotRaycastOrigin) {
  return _weaponCalculator->Fire(motionState, shotOrigin, customShotRaycastOrigin, originalRay);
}

Shot BattleWeapon::BotFire(const PlayerMotionState& motionState, const SceneObject& shotOrigin,
                           const WeaponSpreadModification& spreadModification) {
  return _weaponCalculator->BotFire(motionState, shotOrigin, spreadModification);
}

void BattleWeapon::StopFire() {
  _weaponCalculator->StopFire();
}

int BattleWeapon::ShotCount() const {
  return _weaponCalculator->ShotCount();
}

// Removes a round. A remote player's count may already be 0, because the server does not send the ammunition counts of
// other players' reloads.
void BattleWeapon::OnShot() {
  LoadedAmmo = std::max(0, LoadedAmmo - 1);
}

// --- Aiming

bool BattleWeapon::CheckIfCanHitTarget(const SceneObject& shotOrigin, ScanResult& scanResult) {
  return _weaponCalculator->CheckIfCanHitTarget(shotOrigin, scanResult);
}

bool BattleWeapon::CheckIfCanHitTargetForBot(BotSight sight) {
  return _weaponCalculator->CheckIfCanHitTargetForBot(sight);
}

bool BattleWeapon::HasInvalidTarget() const {
  return _weaponCalculator->HasInvalidTarget();
}

float BattleWeapon::GetTargetTime() const {
  return _weaponCalculator->GetTargetTime();
}

Event<float>& BattleWeapon::OnTargetDelayUpdate() {
  return _weaponCalculator->OnTargetDelayUpdate;
}

float BattleWeapon::GetAimClampedSpeed() const {
  return _weaponCalculator->AimClampedSpeed();
}

void BattleWeapon::SetZoom(bool isOn) {
  if (_view) _view->Aim(isOn);
  _weaponCalculator->SetZoom(isOn);
}

void BattleWeapon::SetZoomState(ZoomState zoomState) {
  if (_view) _view->SetZoomState(zoomState);
  _weaponCalculator->SetZoom(zoomState == ZoomState::ZoomedIn);
}

bool BattleWeapon::IsWeaponImpliesSniperOverlay() const {
  return _view && WeaponParts.ContainsWeaponOptics() && _view->ImpliesSniperOverlay();
}

// --- Reloading

bool BattleWeapon::CanReload() const {
  const bool isFull = LoadedAmmo == MaxLoadedAmmo && !_weaponCalculator->HasJustFired();
  return AmmoReserve != 0 && !isFull && !IsReloading() && !IsBolt();
}

void BattleWeapon::StartReloading() {
  IWeaponView* const view = ViewOrError();
  if (!view) return;
  _weaponCalculator->StartReloading();
  _whenReloadingWasStarted = BattleTimeMSec();
  _wasEmptyBeforeReloading = LoadedAmmo == 0;
  if (ReloadingType != ReloadingTypes::Partial) view->Reload(ReloadDurMSec, _wasEmptyBeforeReloading, 0);
}

void BattleWeapon::ShowRestOfReloading(int whenSeenAgain) {
  const int now = BattleTimeMSec(), left = TimeWhenReloadingWillBeFinished() - now;
  if (!_view || !IsReloading() || left <= 0 || _whenReloadingWasStarted >= whenSeenAgain) return;
  if (ReloadingType == ReloadingTypes::Partial) {
    _view->PlayPartialReload(left, LoadedAmmo, MaxLoadedAmmo);
  } else {
    _view->Reload(ReloadDurMSec, _wasEmptyBeforeReloading, now - _whenReloadingWasStarted);
  }
}

void BattleWeapon::ProcessReloadingData(int finishTime, int loaded, int reserve) {
  // Only update the ammunition counts if the player has picked up ammunition, or if a weapon switch is in progress,
  // because the switch cancels the reload.
  const bool isProvision = !IsReloading() && finishTime <= BattleTimeMSec();
  if (IsChanging() || isProvision) return UpdateAmmo(loaded, reserve);
  _weaponCalculator->ProcessReloadingData(finishTime);
  UpdateAmmo(loaded, reserve);
  IWeaponView* const view = ViewOrError();
  if (view && ReloadingType == ReloadingTypes::Partial) {
    _whenReloadingWasStarted = BattleTimeMSec();
    view->PlayPartialReload(finishTime - _whenReloadingWasStarted, loaded, MaxLoadedAmmo);
  }
}

bool BattleWeapon::InterruptReloading(int loaded, int reserve) {
  if (!_weaponCalculator->InterruptReloading()) return false;
  Log::Info("[BattleWeapon.InterruptReloading {0}] WpnID={1}, loadedAmmo={2}, reservedAmmo={3}", BattleTimeMSec(),
            WeaponID, loaded, reserve);
  UpdateAmmo(loaded, reserve);
  if (_view) _view->InterruptReloading();
  return true;
}

void BattleWeapon::ForceInterruptReloading() {
  _weaponCalculator->InterruptReloading();
  if (_view) _view->InterruptReloading();
}

void BattleWeapon::UpdateAmmo(int loaded, int reserve) {
  LoadedAmmo = loaded;
  AmmoReserve = reserve;
  if (_view) _view->OnUpdateAmmo(loaded, MaxLoadedAmmo, reserve);
}

float BattleWeapon::GetReloadTime() const {
  return _weaponCalculator->GetReloadProgress();
}

int BattleWeapon::TimeWhenReloadingWillBeFinished() const {
  return _weaponCalculator->TimeWhenReloadingWillBeFinished();
}

void BattleWeapon::Bolt(Callback<> onComplete) {
  if (_view) _view->Bolt(std::move(onComplete));
}

// --- Model

BaseWeaponViewController* BattleWeapon::WeaponView() const {
  return _view ? &_view->View() : nullptr;
}

SceneObject* BattleWeapon::Muzzle() const {
  return _view ? _view->ShotTarget() : nullptr;
}

IWeaponView* BattleWeapon::ViewOrError() const {
  if (!_view) Log::Error("[BattleWeapon] WeaponView is null! {0}:{1}", SystemName, WeaponID);
  return _view.Get();
}

void BattleWeapon::SetWeaponView(IWeaponView* view) {
  _view = view;
  if (!view) return;
  if (const std::optional<IWeaponView::BoltRatios> ratios = view->FirstLookBoltRatios()) {
    BoltDurMSec = static_cast<int>(ratios->shotFraction * static_cast<float>(ShotDurMSec));
    BoltReloadDurMSec = static_cast<int>(ratios->reloadFraction * static_cast<float>(ReloadDurMSec));
  } else {
    IsNeededToBoltAfterShot = view->NeedBoltAfterShot();
  }
  view->SetWeapon(this);
  ApplyWeaponParts();
  view->RefreshView();
}

bool BattleWeapon::IsZoomEnabled() const {
  return _view && _view->IsZoomEnabled();
}

bool BattleWeapon::IsAutoshotEnabled() const {
  return _view && _view->IsAutoshotEnabled();
}

void BattleWeapon::ApplyWeaponParts() {
  if (!_view) return;
  for (BattleWeaponPart& part : WeaponParts) _view->Attach(part, _view->Layer());
}

void BattleWeapon::DetachWeaponPart(WeaponPartType type) {
  BattleWeaponPart* const part = WeaponParts.Find(type);
  if (!part) {
    Log::Error("[BattleWeapon.DetachWeaponPart] Has not attached weapon part with type '{0}'! wpn={1}", type, *this);
    return;
  }
  part->WasDetached = true;
  if (_view) _view->Dettach(type);
}

void BattleWeapon::AttachWeaponPart(WeaponPartType type) {
  BattleWeaponPart* const part = WeaponParts.Find(type);
  if (!part || !part->WasDetached) {
    Log::Error("[BattleWeapon.AttachWeaponPart] Has not detached weapon part with type '{0}'! wpn={1}", type, *this);
    return;
  }
  if (_view) _view->Attach(*part, _view->Layer());
}

std::string BattleWeapon::ToString() const {
  return Format("{0}\nAmmo reserve: {1}, Loaded ammo: {2},\n Index={3}", BaseWeapon::ToString(), AmmoReserve,
                LoadedAmmo, SlotIndex);
}
