#include "game/battle/hands/boosters/BattleBooster.h"

#include <algorithm>

#include "engine/base/Log.h"
#include "game/battle/contracts/BattleServerTimeManager.h"
#include "game/battle/contracts/IBattlePlayer.h"
#include "game/net/battle/state/KitRecords.h"
#include "game/profile/catalogue/ShopManager.h"
#include "game/profile/items/Booster.h"

using namespace engine;

BattleBooster::BattleBooster(const battle::BoosterDC& record, Callback<BattleBooster&> onBoosterHasBeenFinished)
    : ID(record.ID),
      Index(record.Index),
      Type(record.Type),
      MaxLoadedAmmoForSpawn(record.MaxLoadedAmmoForSpawn),
      CooldownTimeMSec(record.CooldownTime * 1000),
      TotalCount(record.TotalCount),
      _onBoosterHasBeenFinished(std::move(onBoosterHasBeenFinished)) {
  const Booster* const item = FindItem(ShopManager::Instance().Boosters, ID);
  if (!item) Log::Error("[BattleBooster.ctor] Can't find in shop booster with ID '{0}'!", ID);
  ModelName = SystemName = item ? item->SystemName : "BT_Syringe";
  Reload();
}

void BattleBooster::Reload() {
  LoadedAmmo = std::min(MaxLoadedAmmoForSpawn, TotalCount);
}

void BattleBooster::Restart() {
  _whenCooldownWillFinishedMSec = 0;
  _whenActivatingWillFinishMSec.reset();
  Reload();
}

bool BattleBooster::CanLaunch() const {
  return !IsActive && LoadedAmmo > 0 && TotalCount > 0 && _whenCooldownWillFinishedMSec < BattleTimeMSec();
}

bool BattleBooster::Launch() {
  if (!CanLaunch()) return false;
  --LoadedAmmo;
  --TotalCount;
  IsActive = true;
  _whenActivatingWillFinishMSec = BattleTimeMSec() + ACTIVATION_MSEC;
  StartCooldown();
  return true;
}

void BattleBooster::StartCooldown() {
  _whenCooldownWillFinishedMSec = BattleTimeMSec() + CooldownTimeMSec;
}

void BattleBooster::CustomUpdate() {
  if (!IsActive) return;
  const int left = _whenCooldownWillFinishedMSec - BattleTimeMSec();
  IsActive = left > 0;
  CurrentProgress = IsActive ? 1 - static_cast<float>(left) / static_cast<float>(CooldownTimeMSec) : 1;
  if (!IsActive) _onBoosterHasBeenFinished(*this);
}

bool BattleBooster::IsInAction(int offsetMSec) const {
  return _whenActivatingWillFinishMSec && BattleTimeMSec() < *_whenActivatingWillFinishMSec + offsetMSec;
}

float BattleBooster::ActivationSecondsLeft() const {
  return static_cast<float>(_whenActivatingWillFinishMSec.value_or(0) - BattleTimeMSec()) * 0.001f;
}

bool BattleBooster::CanShowBooster(const IBattlePlayer& player) const {
  const bool isHurt = player.Health() < player.MaxHealth();
  if (Type == BoosterType::First_AidKit) return isHurt;
  return Type == BoosterType::First_AidKit_Armor && (isHurt || player.Armor() < player.MaxArmor());
}

std::string BattleBooster::ToString() const {
  return Format(
      "[BattleBooster] ID={0}, Type={1}, Index={2}, SystemName={3}, IsActive={4}, LoadedAmmo={5}/{6}, "
      "TotalCount={7}, CooldownTimeMSec={8}",
      ID, Type, Index, SystemName, IsActive, LoadedAmmo, MaxLoadedAmmoForSpawn, TotalCount, CooldownTimeMSec);
}
