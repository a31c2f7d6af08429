/*
 * Carries the server's grenade messages to the fighters. Responses concern the local player:
 * OwnGrenade finds the grenade, the grenade controller learns the result, and the battle's events
 * follow for a successful launch or throw. Messages about others look the fighter up by actor ID
 * and play his animations, and do nothing if he or his grenade is missing. Pickups serve both
 * kinds of player.
 */
#include "game/battle/session/SessionGrenades.h"

#include "game/assets/audio/SoundEvents.h"
#include "game/battle/contracts/IFirstLookBattlePlayer.h"
#include "game/battle/hands/grenades/GrenadesBattleUnitControllers.h"
#include "game/battle/players/remote/ThirdLookBattlePlayer.h"
#include "game/battle/session/BattleManager.h"
#include "game/net/battle/events/UnitEvents.h"
#include "game/net/battle/events/WeaponEvents.h"
#include "game/net/battle/responses/UnitResponses.h"

using namespace engine;
using namespace battle;

static VoiceEventType WarningOf(GrenadeType type) {
  switch (type) {
    case GrenadeType::Flashbang:
      return VoiceEventType::FlashbangGrenade;
    case GrenadeType::Smoke:
      return VoiceEventType::SmokeGrenade;
    case GrenadeType::Fire:
      return VoiceEventType::MolotovGrenade;
    case GrenadeType::Toxic:
      return VoiceEventType::GazGrenade;
    // Every type not listed above shares the warning for explosive grenades.
    default:
      return VoiceEventType::ExplosiveGrenade;
  }
}

// Plays the fighter's warning about the grenade, unless he is an enemy of the local player.
void SessionGrenades::PlayLaunchGrenadeSoundEffect(IBattlePlayer& bp, const BattleGrenade& gr) const {
  // The local player is tested first, so the mode is never asked whether he is his own enemy.
  if (bp.IsLocalPlayer() || !_battle.GameMode().IsPlayerEnemyForLocalPlayer(bp)) bp.PlayVoiceEvent(WarningOf(gr.GType));
}

// A player without a grenade controller is treated like one with an empty slot. The operation's
// name appears only in the log, where slots count from 1: index 0 is reported as slot 1.
BattleGrenade* SessionGrenades::OwnGrenade(const char* operation, uint8_t grenadeSlotIndex) const {
  FirstLookGrenadesBattleUnitController* const grenades = _battle.LocalPlayer()->GrenadesCtrl();
  BattleGrenade* const grenade = grenades ? grenades->GrenadeIn(grenadeSlotIndex) : nullptr;
  if (!grenade) {
    Log::Error("[BattleManager.{0}] Can't find grenade in slot {1} for local player!", operation, grenadeSlotIndex + 1);
  }
  return grenade;
}

void SessionGrenades::LaunchGrenadeBattleUnit(const LaunchGrenadeBattleUnitResponse& response) {
  BattleGrenade* const grenade = OwnGrenade("LaunchGrenadeByFirstPerson", response.GrenadeSlotIndex);
  if (!grenade) return;
  // The controller hears of a refusal too, while the voice and the event below are for success
  // only.
  _battle.LocalPlayer()->GrenadesCtrl()->OnLaunchResponse(*grenade, response.IsSuccessful);
  if (!response.IsSuccessful) return;
  PlayLaunchGrenadeSoundEffect(*_battle.LocalPlayer(), *grenade);
  _battle.OnLaunchGrenadeResponse(*grenade);
}

void SessionGrenades::ThrowGrenadeBattleUnit(const ThrowGrenadeBattleUnitThrowTrajectoryResponse& response) {
  BattleGrenade* const grenade = OwnGrenade("ThrowGrenadeByFirstPerson", response.GrenadeSlotIndex);
  if (!grenade) return;
  _battle.LocalPlayer()->GrenadesCtrl()->OnThrowResponse(*grenade, response.IsSuccessful);
  if (response.IsSuccessful) _battle.OnThrowGrenadeResponse(*grenade, response.GrenadeUsedCount);
}

void SessionGrenades::LaunchRemoteExplosiveBattleUnitBlow(const LaunchRemoteExplosiveBattleUnitBlowResponse& response) {
  // Unlike launch and throw, a refused detonation never reaches the controller, which is why the
  // call below can pass a constant true.
  if (!response.IsSuccessful) return;
  BattleGrenade* const grenade = OwnGrenade("LaunchRemoteExplosiveBattleUnitBlow", response.GrenadeSlotIndex);
  if (grenade) _battle.LocalPlayer()->GrenadesCtrl()->OnBlowResponse(*grenade, true);
}

void SessionGrenades::LaunchGrenadeBattleUnitByThirdPerson(ActorId actorID, uint8_t grenadeSlotIndex) {
  ThirdLookBattlePlayer* const player = _battle.FindThirdLookPlayer(actorID);
  const BattleGrenade* const grenade = player ? player->Grenades().GrenadeIn(grenadeSlotIndex) : nullptr;
  if (!grenade) return;
  // Begins the swing only. SessionUnits finishes it when the thrown grenade arrives as a new unit.
  player->LaunchGrenadeAnimation_Swing(*grenade);
  PlayLaunchGrenadeSoundEffect(*player, *grenade);
}

void SessionGrenades::LaunchRemoteExplosiveBattleUnitBlowByThirdPerson(ActorId actorID, uint8_t grenadeSlotIndex) {
  ThirdLookBattlePlayer* const player = _battle.FindThirdLookPlayer(actorID);
  const BattleGrenade* const grenade = player ? player->Grenades().GrenadeIn(grenadeSlotIndex) : nullptr;
  if (grenade) player->LaunchRemoteExplosiveBattleUnitBlow(*grenade);
}

// Also called by SessionDrops while it restores the initial state, so the local player's event can
// be raised for grenades that he already had.
void SessionGrenades::PickGrenade(const PickGrenadeEvent& event) {
  const auto record = ReadRecord<GrenadeDC>(event.GrenadeData);
  if (!_battle.IsLocalPlayer(event.ActorID)) {
    // If the actor is unknown, the pickup is dropped without a log entry.
    if (auto* const player = _battle.FindThirdLookPlayer(event.ActorID))
      player->Grenades().PickGrenade(event.SlotIndex, record);
    return;
  }
  _battle.LocalPlayer()->PickGrenade(event.SlotIndex, record);
  _battle.OnLocalPlayerPickedGrenadeEvent();
}
