#include "game/battle/session/SessionWeapons.h"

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

// --- Switching and reloading

// Selects a weapon for the local player. He may have requested another one meanwhile, so the client reports again which
// one is in hand.
void SessionWeapons::SwitchWeapon(const SwitchWeaponEvent& event) {
  if (event.WeaponSlotToRemove) _battle.LocalPlayer()->WeaponController()->RemoveSlot(*event.WeaponSlotToRemove);
  _battle.LocalPlayer()->ShotController()->ChangeWeapon(SlotNumberOf(event.WpnSlotIndexToSelect), true);
  InterruptReloading(event.InterruptedReloadingWpnData);
}

void SessionWeapons::HardSwitchWeapon(uint8_t wpnSlotIndex, const InterruptedReload& interrupted) {
  _battle.LocalPlayer()->HardSwitchWeapon(wpnSlotIndex);
  _battle.OnWeaponHardlySwitchedForLocalPlayerEvent();
  InterruptReloading(interrupted);
}

void SessionWeapons::SwitchingWeaponByThirdPerson(const SwitchWeaponEvent& event) {
  auto* const player = _battle.FindThirdLookPlayer(event.ActorID);
  if (!player) return;
  if (event.WeaponSlotToRemove) player->WeaponController()->RemoveSlot(*event.WeaponSlotToRemove);
  DrawForThirdLook(*player, event.WpnSlotIndexToSelect, event.WhenSwitchingWillFinish);
}

// Shows a weapon change of another fighter. A bot of this client may have requested another weapon meanwhile, so the
// client reports again which one it has in hand.
void SessionWeapons::DrawForThirdLook(ThirdLookBattlePlayer& player, uint8_t slotIndex, std::optional<int> finishTime) {
  IBattleRequests* const requests = _battle.RequestsOf(player.ActorID());
  if (player.SwitchWeaponTo(slotIndex, finishTime) && requests) {
    requests->Send(SwitchWeaponRequest{
        .WpnSlotIndexToSelect = slotIndex, .WhenSwitchingWasStarted = BattleTimeMSec(), .IgnoreTimeDiff = true});
  }
}

void SessionWeapons::InterruptReloading(const InterruptedReload& interrupted) {
  if (interrupted) _battle.LocalPlayer()->InterruptReloading(&*interrupted);
}

void SessionWeapons::ReloadWeapon(const ReloadWeaponResponse& response) {
  if (!response.IsSuccessful) {
    _battle.LocalPlayer()->InterruptReloading(nullptr);
  } else if (response.TimeWhenReloadingWillBeFinished && response.LoadedAmmo && response.ReservedAmmo) {
    _battle.LocalPlayer()->ProcessReloadingData(response.WeaponID, *response.TimeWhenReloadingWillBeFinished,
                                                *response.LoadedAmmo, *response.ReservedAmmo);
  }
}

void SessionWeapons::ReloadWeaponByThirdPerson(ActorId actorID) {
  if (auto* const player = _battle.FindThirdLookPlayer(actorID)) player->StartWeaponReloading();
}

// --- Launchers, melee weapons and boosters

void SessionWeapons::MakeSpecialShot(uint8_t wpnSlotIndex) {
  BattleWeapon* const weapon = _battle.LocalPlayer()->WeaponController()->Item(wpnSlotIndex);
  if (!weapon) {
    return Log::Error("[BattleManager.MakeSpecialShot] Can't find weapon for local player wpnSlotIndex={0}",
                      wpnSlotIndex);
  }
  _battle.LocalPlayer()->OnShot(*weapon);
  _battle.OnPlayerMadeShot(*_battle.LocalPlayer(), *weapon);
}

void SessionWeapons::MakeSpecialShotForThirdLook(ActorId actorID, uint8_t wpnSlotIndex) {
  ThirdLookBattlePlayer* const player = _battle.FindThirdLookPlayer(actorID);
  if (!player) return;
  BattleWeapon* const weapon = player->WeaponController()->Item(wpnSlotIndex);
  if (!weapon) {
    return Log::Error("[BattleManager.MakeSpecialShot] Can't find weapon for player {0}. wpnSlotIndex={1}",
                      player->UserID(), wpnSlotIndex);
  }
  if (weapon->Type == WeaponType::ROCKET_LAUNCHER) player->PlayShotAnimation(weapon->Type);
  player->OnShot(*weapon);
  _battle.OnPlayerMadeShot(*player, *weapon);
}

void SessionWeapons::LaunchColdWeapon(bool isQuickShot) {
  StrikeWithBlade(_battle.LocalPlayer()->ColdWeaponController(), isQuickShot);
}

void SessionWeapons::DiscardLaunchColdWeapon(bool isQuickShot) {
  IColdWeaponController* const blade = _battle.LocalPlayer()->ColdWeaponController();
  if (blade) isQuickShot ? blade->DiscardLaunchColdWeaponQuickShot() : blade->DiscardLaunchColdWeapon();
}

void SessionWeapons::LaunchColdWeaponByThirdPerson(ActorId actorID, bool isQuickShot) {
  if (auto* const player = _battle.FindThirdLookPlayer(actorID))
    return StrikeWithBlade(player->ColdWeaponController(), isQuickShot);
  Log::Error("[BattleManager.LaunchColdWeaponByThirdPerson] Can't find player with actor id '{0}'! isQuickShot={1}",
             actorID, isQuickShot);
}

void SessionWeapons::ActivateBooster(int16_t boosterID, std::optional<int16_t> boosterUsedCount) {
  BoosterController* const boosters = _battle.LocalPlayer()->BoosterController();
  BattleBooster* const booster = boosters ? boosters->GetBoosterByID(boosterID) : nullptr;
  if (!booster) {
    return Log::Error(
        "[BattleManager.ActivateBooster] Can't find booster with id {0} for local player. boosterUsedCount={1}",
        boosterID, boosterUsedCount.value_or(0));
  }
  _battle.LocalPlayer()->LaunchBooster();
  _battle.OnPlayerUsedBooster(*_battle.LocalPlayer(), *booster, boosterUsedCount);
}

void SessionWeapons::ActivateBoosterForThirdLook(ActorId actorID) {
  ThirdLookBattlePlayer* const player = _battle.FindThirdLookPlayer(actorID);
  if (!player) return Log::Error("[BattleManager.ActivateBoosterForThirdLook] Unknown player actorID:{0}", actorID);
  player->LaunchBooster();
  if (BattleBooster* const booster = player->BoosterController()->CurrentBooster()) {
    _battle.OnPlayerUsedBooster(*player, *booster, std::nullopt);
  }
}

// --- Weapons from the game mode

BattleWeapon* SessionWeapons::CreatePickedWeapon(const PickWeaponEvent& event, IBattlePlayer& owner) {
  const auto record = LooseWeaponDC::From(event.WpnData);
  auto weapon = BattleWeapon::CreateBattleWeapon({record.WeaponSlot, record.SystemName, record, owner, _battle});
  if (!weapon) return nullptr;
  weapon->IsPickedWeapon = true;
  if (event.LoadedAmmo && event.ReservedAmmo) weapon->UpdateAmmo(*event.LoadedAmmo, *event.ReservedAmmo);
  return &owner.WeaponController()->Adopt(std::move(weapon));
}

void SessionWeapons::PickWeapon(const PickWeaponEvent& event) {
  BattleWeapon* const weapon = CreatePickedWeapon(event, *_battle.LocalPlayer());
  if (!weapon) return;
  if (!_battle.LocalPlayer()->IsDead()) _battle.LocalPlayer()->PickWeapon(*weapon);
  InterruptReloading(event.InterruptedReloadingWpnData);
  _battle.GameMode().ProcessWeaponPickingEvent(*_battle.LocalPlayer(), *weapon);
}

void SessionWeapons::PickWeaponForThirdLook(const PickWeaponEvent& event) {
  ThirdLookBattlePlayer* const player = _battle.FindThirdLookPlayer(event.ActorID);
  BattleWeapon* const weapon = player ? CreatePickedWeapon(event, *player) : nullptr;
  if (!weapon) return;
  if (!player->IsDead()) {
    player->PickWeapon(*weapon);
    DrawForThirdLook(*player, weapon->SlotIndex, event.WhenPickingWillFinish);
  }
  _battle.GameMode().ProcessWeaponPickingEvent(*player, *weapon);
}

void SessionWeapons::AttachWeaponPart(int weaponID, WeaponPartType partType, int whenAttachingWillFinish) {
  Log::Info("[AttachWeaponPart] weaponID={0}, weaponPartType={1}, whenAttachingWillFinish={2}, diff={3}", weaponID,
            partType, whenAttachingWillFinish, int64_t{whenAttachingWillFinish} - BattleTimeMSec());
  _battle.LocalPlayer()->WeaponController()->AttachWeaponPart(weaponID, partType);
}

void SessionWeapons::DetachWeaponPart(int weaponID, WeaponPartType partType, int whenDetachingWillFinish) {
  Log::Info("[DetachWeaponPart] weaponID={0}, weaponPartType={1}, whenDetachingWillFinish={2}, diff={3}", weaponID,
            partType, whenDetachingWillFinish, int64_t{whenDetachingWillFinish} - BattleTimeMSec());
  _battle.LocalPlayer()->WeaponController()->DetachWeaponPart(weaponID, partType);
}
