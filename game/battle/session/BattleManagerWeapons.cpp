// What the server says of the things that a battle's fighters hold.

#include "game/battle/contracts/BattleServerTimeManager.h"
#include "game/battle/contracts/IBattleRequests.h"
#include "game/battle/contracts/IColdWeaponController.h"
#include "game/battle/contracts/IFirstLookBattlePlayer.h"
#include "game/battle/contracts/IShotController.h"
#include "game/battle/contracts/IWeaponController.h"
#include "game/battle/hands/boosters/BoosterController.h"
#include "game/battle/players/remote/ThirdLookBattlePlayer.h"
#include "game/battle/session/BattleManager.h"
#include "game/battle/weapons/BattleWeapon.h"
#include "game/net/battle/events/WeaponEvents.h"
#include "game/net/battle/operations/FightOperations.h"
#include "game/net/battle/responses/WeaponResponses.h"
#include "game/net/battle/state/KitRecords.h"

using namespace engine;
using namespace battle;

namespace {

void StrikeWithBlade(IColdWeaponController* blade, bool isQuickShot) {
  if (blade) isQuickShot ? blade->LaunchColdWeaponQuickShot() : blade->LaunchColdWeapon();
}

}  // namespace

// --- switching and reloading

// The player may have asked for another one meanwhile: he says again what he has drawn.
void BattleManager::SwitchWeapon(const SwitchWeaponEvent& event) {
  if (event.WeaponSlotToRemove) _localPlayer->WeaponController()->RemoveSlot(*event.WeaponSlotToRemove);
  _localPlayer->ShotController()->ChangeWeapon(SlotNumberOf(event.WpnSlotIndexToSelect), true);
  InterruptReloading(event.InterruptedReloadingWpnData);
}

void BattleManager::HardSwitchWeapon(uint8_t wpnSlotIndex, const InterruptedReload& interrupted) {
  _localPlayer->HardSwitchWeapon(wpnSlotIndex);
  OnWeaponHardlySwitchedForLocalPlayerEvent();
  InterruptReloading(interrupted);
}

void BattleManager::SwitchingWeaponByThirdPerson(const SwitchWeaponEvent& event) {
  auto* const player = FindThirdLookPlayer(event.ActorID);
  if (!player) return;
  if (event.WeaponSlotToRemove) player->WeaponController()->RemoveSlot(*event.WeaponSlotToRemove);
  DrawForThirdLook(*player, event.WpnSlotIndexToSelect, event.WhenSwitchingWillFinish);
}

// A bot of this client may have asked for another one meanwhile: he, too, says what he has drawn.
void BattleManager::DrawForThirdLook(ThirdLookBattlePlayer& player, uint8_t slotIndex, std::optional<int> finishTime) {
  IBattleRequests* const requests = RequestsOf(player.ActorID());
  if (player.SwitchWeaponTo(slotIndex, finishTime) && requests) {
    requests->Send(SwitchWeaponRequest{
        .WpnSlotIndexToSelect = slotIndex, .WhenSwitchingWasStarted = BattleNow(), .IgnoreTimeDiff = true});
  }
}

void BattleManager::InterruptReloading(const InterruptedReload& interrupted) {
  if (interrupted) _localPlayer->InterruptReloading(&*interrupted);
}

void BattleManager::ReloadWeapon(const ReloadWeaponResponse& response) {
  if (!response.IsSuccessful) {
    _localPlayer->InterruptReloading(nullptr);
  } else if (response.TimeWhenReloadingWillBeFinished && response.LoadedAmmo && response.ReservedAmmo) {
    _localPlayer->ProcessReloadingData(response.WeaponID, *response.TimeWhenReloadingWillBeFinished,
                                       *response.LoadedAmmo, *response.ReservedAmmo);
  }
}

void BattleManager::ReloadWeaponByThirdPerson(ActorId actorID) {
  if (auto* const player = FindThirdLookPlayer(actorID)) player->StartWeaponReloading();
}

// --- launchers, blades and boosters

void BattleManager::MakeSpecialShot(uint8_t wpnSlotIndex) {
  BattleWeapon* const weapon = _localPlayer->WeaponController()->Item(wpnSlotIndex);
  if (!weapon) {
    return Log::Error("[BattleManager.MakeSpecialShot] Can't find weapon for local player wpnSlotIndex={0}",
                      wpnSlotIndex);
  }
  _localPlayer->OnShot(*weapon);
  OnPlayerMadeShot(*_localPlayer, *weapon);
}

void BattleManager::MakeSpecialShotForThirdLook(ActorId actorID, uint8_t wpnSlotIndex) {
  ThirdLookBattlePlayer* const player = FindThirdLookPlayer(actorID);
  if (!player) return;
  BattleWeapon* const weapon = player->WeaponController()->Item(wpnSlotIndex);
  if (!weapon) {
    return Log::Error("[BattleManager.MakeSpecialShot] Can't find weapon for player {0}. wpnSlotIndex={1}",
                      player->UserID(), wpnSlotIndex);
  }
  if (weapon->Type == WeaponType::ROCKET_LAUNCHER) player->PlayShotAnimation(weapon->Type);
  player->OnShot(*weapon);
  OnPlayerMadeShot(*player, *weapon);
}

void BattleManager::LaunchColdWeapon(bool isQuickShot) {
  StrikeWithBlade(_localPlayer->ColdWeaponController(), isQuickShot);
}

void BattleManager::DiscardLaunchColdWeapon(bool isQuickShot) {
  IColdWeaponController* const blade = _localPlayer->ColdWeaponController();
  if (blade) isQuickShot ? blade->DiscardLaunchColdWeaponQuickShot() : blade->DiscardLaunchColdWeapon();
}

void BattleManager::LaunchColdWeaponByThirdPerson(ActorId actorID, bool isQuickShot) {
  if (auto* const player = FindThirdLookPlayer(actorID))
    return StrikeWithBlade(player->ColdWeaponController(), isQuickShot);
  Log::Error("[BattleManager.LaunchColdWeaponByThirdPerson] Can't find player with actor id '{0}'! isQuickShot={1}",
             actorID, isQuickShot);
}

void BattleManager::ActivateBooster(int16_t boosterID, std::optional<int16_t> boosterUsedCount) {
  BoosterController* const boosters = _localPlayer->BoosterController();
  BattleBooster* const booster = boosters ? boosters->GetBoosterByID(boosterID) : nullptr;
  if (!booster) {
    return Log::Error(
        "[BattleManager.ActivateBooster] Can't find booster with id {0} for local player. boosterUsedCount={1}",
        boosterID, boosterUsedCount.value_or(0));
  }
  _localPlayer->LaunchBooster();
  OnPlayerUsedBooster(*_localPlayer, *booster, boosterUsedCount);
}

void BattleManager::ActivateBoosterForThirdLook(ActorId actorID) {
  ThirdLookBattlePlayer* const player = FindThirdLookPlayer(actorID);
  if (!player) return Log::Error("[BattleManager.ActivateBoosterForThirdLook] Unknown player actorID:{0}", actorID);
  player->LaunchBooster();
  if (BattleBooster* const booster = player->BoosterController()->CurrentBooster()) {
    OnPlayerUsedBooster(*player, *booster, std::nullopt);
  }
}

// --- what the mode hands out

BattleWeapon* BattleManager::CreatePickedWeapon(const PickWeaponEvent& event, IBattlePlayer& owner) {
  const auto record = LooseWeaponDC::From(event.WpnData);
  auto weapon = BattleWeapon::CreateBattleWeapon({record.WeaponSlot, record.SystemName, record, owner, *this});
  if (!weapon) return nullptr;
  weapon->IsPickedWeapon = true;
  if (event.LoadedAmmo && event.ReservedAmmo) weapon->UpdateAmmo(*event.LoadedAmmo, *event.ReservedAmmo);
  return &owner.WeaponController()->Adopt(std::move(weapon));
}

void BattleManager::PickWeapon(const PickWeaponEvent& event) {
  BattleWeapon* const weapon = CreatePickedWeapon(event, *_localPlayer);
  if (!weapon) return;
  if (!_localPlayer->IsDead()) _localPlayer->PickWeapon(*weapon);
  InterruptReloading(event.InterruptedReloadingWpnData);
  _gameMode->ProcessWeaponPickingEvent(*_localPlayer, *weapon);
}

void BattleManager::PickWeaponForThirdLook(const PickWeaponEvent& event) {
  ThirdLookBattlePlayer* const player = FindThirdLookPlayer(event.ActorID);
  BattleWeapon* const weapon = player ? CreatePickedWeapon(event, *player) : nullptr;
  if (!weapon) return;
  if (!player->IsDead()) {
    player->PickWeapon(*weapon);
    DrawForThirdLook(*player, weapon->SlotIndex, event.WhenPickingWillFinish);
  }
  _gameMode->ProcessWeaponPickingEvent(*player, *weapon);
}

void BattleManager::AttachWeaponPart(int weaponID, WeaponPartType partType, int whenAttachingWillFinish) {
  Log::Info("[AttachWeaponPart] weaponID={0}, weaponPartType={1}, whenAttachingWillFinish={2}, diff={3}", weaponID,
            partType, whenAttachingWillFinish, int64_t{whenAttachingWillFinish} - BattleNow());
  _localPlayer->WeaponController()->AttachWeaponPart(weaponID, partType);
}

void BattleManager::DetachWeaponPart(int weaponID, WeaponPartType partType, int whenDetachingWillFinish) {
  Log::Info("[DetachWeaponPart] weaponID={0}, weaponPartType={1}, whenDetachingWillFinish={2}, diff={3}", weaponID,
            partType, whenDetachingWillFinish, int64_t{whenDetachingWillFinish} - BattleNow());
  _localPlayer->WeaponController()->DetachWeaponPart(weaponID, partType);
}
