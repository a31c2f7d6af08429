#include "game/battle/hands/grenades/BattleGrenade.h"

#include "game/battle/config/BattleServerConfigsController.h"
#include "game/battle/contracts/BattleServerTimeManager.h"
#include "game/battle/views/items/GrenadeViewController.h"
#include "game/profile/catalogue/ShopManagerUtils.h"
#include "game/profile/items/Grenade.h"

using namespace engine;

static ThrowTrajectoryConfig TrajectoryConfigOf(const battle::GrenadeDC& record) {
  const ThrowTrajectoryConfig* const usual =
      BattleServerConfigsController::BattleUnitThrowTrajectoryDataConfig().Get(record.GType, record.GrenadeID);
  ThrowTrajectoryConfig flight = usual ? *usual : ThrowTrajectoryConfig();
  flight.Velocity = static_cast<float>(record.FlightVelocity) * 0.01f;
  return flight;
}

BattleGrenade::BattleGrenade(uint8_t slotIndex, const battle::GrenadeDC& record)
    : SlotIndex(slotIndex),
      GrenadeID(record.GrenadeID),
      GType(record.GType != GrenadeType::None ? record.GType
                                              : Grenade::DetermineGrenadeTypeByItsSystemName(
                                                    ShopManagerUtils::GetGrenadeSystemName(record.GrenadeID))),
      SystemName(ShopManagerUtils::GetGrenadeSystemName(record.GrenadeID)),
      CooldownMsec(record.CooldownMSec),
      MaxLoadedAmmoForSpawn(record.MaxCountForSpawn),
      LaunchAnimationDuration(record.LaunchingAnimationDurationMSec),
      BattleUnitGenerationDelay(record.BattleUnitGenerationDelayMSec),
      ThrowTrajectoryConfig(TrajectoryConfigOf(record)),
      TotalGrenadesCount(record.TotalGrenadesCount) {
  Refill();
}

GrenadeSlotType BattleGrenade::Slot() const {
  return static_cast<GrenadeSlotType>(SlotIndex + 1);
}

void BattleGrenade::SetState(State state) {
  _currentState = state;
  _stateBegan = BattleTimeMSec();
}

int BattleGrenade::TimeInState() const {
  return BattleTimeMSec() - _stateBegan;
}

bool BattleGrenade::CanThrowGrenadeOnItsInterruption() const {
  return _currentState == State::WaitingForThrowingSwingInputReleased ||
         _currentState == State::WaitingForThrowingSwing;
}

bool BattleGrenade::CanLaunch() const {
  return !IsInAction() && LoadedGrenadesCount > 0 && GetCooldownProgress() >= 1;
}

float BattleGrenade::GetCooldownProgress() const {
  if (!_lastShotTimeMSec || CooldownMsec <= 0) return 1;
  return Clamp01(static_cast<float>(BattleTimeMSec() - *_lastShotTimeMSec) / static_cast<float>(CooldownMsec));
}

void BattleGrenade::OnThrown() {
  LoadedGrenadesCount = std::max(LoadedGrenadesCount - 1, 0);
  TotalGrenadesCount = std::max(TotalGrenadesCount - 1, 0);
  SetState(State::Ready);
}

void BattleGrenade::Refill() {
  LoadedGrenadesCount = std::min(MaxLoadedAmmoForSpawn, TotalGrenadesCount);
}

std::string BattleGrenade::ToString() const {
  return Format("[BattleGrenade] GrenadeID={0}, SlotIndex={1}, LoadedGrenadesCount={2}, CurrentState={3}", GrenadeID,
                SlotIndex, LoadedGrenadesCount, _currentState);
}
