/*
 * Turns messages about dropped and picked weapons into changes of the ground weapons and of the
 * fighters' weapon controllers. Weapons picked up go through CreateDropperBattleWeaponForPicking,
 * whether they come from the initial state, from an answer to a request or from a message about
 * another player. It builds the weapon and places it in the owner's controller, and the caller
 * then tells the player to pick it.
 */
#include "game/battle/session/SessionDrops.h"

#include "game/battle/contracts/IFirstLookBattlePlayer.h"
#include "game/battle/contracts/IWeaponController.h"
#include "game/battle/players/remote/ThirdLookBattlePlayer.h"
#include "game/battle/session/BattleManager.h"
#include "game/battle/session/SessionGrenades.h"
#include "game/battle/units/drops/DroppedWeaponController.h"
#include "game/battle/units/killstreaks/KillstreakLooks.h"
#include "game/battle/units/objects/MapUnitsControllers.h"
#include "game/battle/weapons/BattleWeapon.h"
#include "game/net/battle/events/WeaponEvents.h"
#include "game/net/battle/responses/WeaponResponses.h"
#include "game/net/battle/state/KitRecords.h"

using namespace engine;
using namespace battle;

// Loads the weapon's model while the player decides whether to take it.
void SessionDrops::OfferDroppedWeapon(DropWeaponBehaviour* found) {
  const int dropID = found ? found->DropData().DropID : -1;
  // Asks only once for each drop, and only when the model's name calls for a request.
  if (found && !LocalPlayerPickWeaponRequestManager.IsRequested(dropID) &&
      LocalPlayerPickWeaponRequestController::IsNeedRequest(found->ModelName())) {
    LocalPlayerPickWeaponRequestManager.RequestPick(dropID, found->ModelName(),
                                                    KillstreakLooks::IsWhole(*_battle.LocalPlayer()));
  }
  // Raised with null as well, which tells subscribers that no weapon is within reach any more.
  _battle.OnFoundDroppedWeaponEvent(found);
}

BattleWeapon& SessionDrops::CreateDropperBattleWeaponForPicking(const Dictionary& wpnData, IBattlePlayer& owner,
                                                                std::optional<int16_t> loadedAmmo,
                                                                std::optional<int16_t> reservedAmmo) {
  const auto record = LooseWeaponDC::From(wpnData);
  auto weapon = BattleWeapon::CreateBattleWeapon({record.WeaponSlot, record.SystemName, record, owner, _battle});
  // The function returns a reference and so has no way to report a missing weapon except by
  // throwing.
  if (!weapon) throw std::runtime_error(Format("Weapon {0} cannot be picked up", record.SystemName));
  weapon->IsPickedDroppedWeapon = true;
  // Ammo is overwritten only if both numbers are given. Callers that pass two empty values keep
  // the ammo with which the weapon was created.
  if (loadedAmmo && reservedAmmo) weapon->UpdateAmmo(*loadedAmmo, *reservedAmmo);
  // The controller takes ownership, and the reference returned points to the weapon it now holds.
  return owner.WeaponController()->Adopt(std::move(weapon));
}

void SessionDrops::InitDroppedPickedWeapons(const DroppedPickedWeaponsStateEvent& state) {
  _battle.DroppedWpnCtrl().InitDroppedWeaponsFromServerData(state.DroppedWeaponsData);
  for (const auto& [actorID, weapons] : state.PickedWeaponsData) {
    IBattlePlayer* const player = _battle.GetPlayer(actorID.Number<uint8_t>());
    // Skips only this actor's weapons; the remaining actors are still handled.
    if (!player || player->IsDead()) {
      Log::Error("[BattleManager.InitDroppedPickedWeapons] Can't find player A_ID={0}, or he is dead!", actorID);
      continue;
    }
    for (const auto& [slot, data] : weapons.As<Dictionary>()) {
      BattleWeapon& weapon = CreateDropperBattleWeaponForPicking(data.As<Dictionary>(), *player, {}, {});
      // The flag is true only for the weapon in the slot the player currently holds. With current
      // index 2, a weapon with SlotIndex 2 passes true and one with SlotIndex 1 passes false.
      player->PickDroppedWeapon(weapon, player->WeaponController()->CurrentWeaponIndex() == weapon.SlotIndex);
    }
  }
  // Replays each grenade as if its pickup had just been announced, so the local player and the
  // others are told apart in PickGrenade.
  for (const auto& [actorID, grenades] : state.PickedGrenadesData) {
    for (const auto& [slot, data] : grenades.As<Dictionary>()) {
      _battle.Grenades().PickGrenade({actorID.Number<uint8_t>(), slot.Number<uint8_t>(), data.As<Dictionary>()});
    }
  }
}

// --- Dropping

void SessionDrops::DropWeapon(ActorId actorID, const Dictionary& wpnData, bool isDroppedDueToWeaponReplacing) {
  // A drop by an unknown actor is not placed on the map at all.
  if (!_battle.GetPlayer(actorID)) return;
  const auto drop = ReadRecord<DroppedWeaponDC>(wpnData);
  _battle.DroppedWpnCtrl().DropWeapon(drop);
  // Only the local player's slot is emptied here, and not during a replacement.
  if (!_battle.IsLocalPlayer(actorID) || isDroppedDueToWeaponReplacing) return;
  // Keeps the weapon just thrown away from being offered again while the player still stands at
  // it.
  _battle.DroppedWpnCtrl().IgnoreUntilPlayerLeaves(drop.DropID);
  if (_battle.LocalPlayer()->WeaponController()->RemoveSlot(drop.WpnSlotIndex)) return;
  Log::Error("[BattleManager.DropWeapon] Can't remove slot '{0}' after weapon dropping!", drop.WpnSlotIndex);
}

// --- Picking up

// Gives the player the requested weapon. It is removed from the map even after a refusal, because another player has
// taken it.
void SessionDrops::PickDroppedWeapon(const PickDroppedWeaponResponse& response) {
  _battle.DroppedWpnCtrl().RemoveDrop(response.DropID);
  IBattlePlayer* const player = _battle.FindRequester(response.BotActorID);
  // Empty weapon data ends the pickup here, with the drop already gone from the map.
  if (!player || player->IsDead() || response.PickedWeaponData.Empty()) return;
  BattleWeapon& weapon = CreateDropperBattleWeaponForPicking(response.PickedWeaponData, *player, response.LoadedAmmo,
                                                             response.ReservedAmmo);
  // Only the local player can switch to the new weapon automatically; for a bot the second
  // argument is false.
  player->PickDroppedWeapon(weapon,
                            player->IsLocalPlayer() && _battle.DroppedWpnCtrl().NeedToAutoswitchToPickedWeapon(weapon));
  _battle.GameMode().ProcessDroppedWeaponPickingEvent(*player, weapon, response.DropID);
  if (player->IsLocalPlayer()) _battle.OnPickedDroppedWeaponEvent(weapon);
}

void SessionDrops::PickDroppedWeaponForThirdLook(const PickDroppedWeaponEvent& event) {
  // Done before the player is looked up, so the drop disappears even if he cannot be found.
  _battle.DroppedWpnCtrl().RemoveDrop(event.DropID);
  IBattlePlayer* const player = _battle.FindThirdLookPlayer(event.ActorID);
  if (!player) return;
  BattleWeapon& weapon = CreateDropperBattleWeaponForPicking(event.WpnData, *player, {}, {});
  player->PickDroppedWeapon(weapon, false);  // a separate message tells when the player takes it in hand
  _battle.GameMode().ProcessDroppedWeaponPickingEvent(*player, weapon, event.DropID);
}
