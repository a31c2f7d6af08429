// What the server says of the grenades that fighters draw, throw, set off and pick up. Those that fly are battle units.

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
    default:
      return VoiceEventType::ExplosiveGrenade;
  }
}

// An enemy's call is not heard.
void BattleManager::PlayLaunchGrenadeSoundEffect(IBattlePlayer& bp, const BattleGrenade& gr) {
  if (bp.IsLocalPlayer() || !_gameMode->IsPlayerEnemyForLocalPlayer(bp)) bp.PlayVoiceEvent(WarningOf(gr.GType));
}

BattleGrenade* BattleManager::OwnGrenade(const char* operation, uint8_t grenadeSlotIndex) const {
  FirstLookGrenadesBattleUnitController* const grenades = _localPlayer->GrenadesCtrl();
  BattleGrenade* const grenade = grenades ? grenades->GrenadeIn(grenadeSlotIndex) : nullptr;
  if (!grenade) {
    Log::Error("[BattleManager.{0}] Can't find grenade in slot {1} for local player!", operation, grenadeSlotIndex + 1);
  }
  return grenade;
}

void BattleManager::LaunchGrenadeBattleUnit(const LaunchGrenadeBattleUnitResponse& response) {
  BattleGrenade* const grenade = OwnGrenade("LaunchGrenadeByFirstPerson", response.GrenadeSlotIndex);
  if (!grenade) return;
  _localPlayer->GrenadesCtrl()->OnLaunchResponse(*grenade, response.IsSuccessful);
  if (!response.IsSuccessful) return;
  PlayLaunchGrenadeSoundEffect(*_localPlayer, *grenade);
  OnLaunchGrenadeResponse(*grenade);
}

void BattleManager::ThrowGrenadeBattleUnit(const ThrowGrenadeBattleUnitThrowTrajectoryResponse& response) {
  BattleGrenade* const grenade = OwnGrenade("ThrowGrenadeByFirstPerson", response.GrenadeSlotIndex);
  if (!grenade) return;
  _localPlayer->GrenadesCtrl()->OnThrowResponse(*grenade, response.IsSuccessful);
  if (response.IsSuccessful) OnThrowGrenadeResponse(*grenade, response.GrenadeUsedCount);
}

void BattleManager::LaunchRemoteExplosiveBattleUnitBlow(const LaunchRemoteExplosiveBattleUnitBlowResponse& response) {
  if (!response.IsSuccessful) return;
  BattleGrenade* const grenade = OwnGrenade("LaunchRemoteExplosiveBattleUnitBlow", response.GrenadeSlotIndex);
  if (grenade) _localPlayer->GrenadesCtrl()->OnBlowResponse(*grenade, true);
}

void BattleManager::LaunchGrenadeBattleUnitByThirdPerson(ActorId actorID, uint8_t grenadeSlotIndex) {
  ThirdLookBattlePlayer* const player = FindThirdLookPlayer(actorID);
  const BattleGrenade* const grenade = player ? player->Grenades().GrenadeIn(grenadeSlotIndex) : nullptr;
  if (!grenade) return;
  player->LaunchGrenadeAnimation_Swing(*grenade);
  PlayLaunchGrenadeSoundEffect(*player, *grenade);
}

void BattleManager::LaunchRemoteExplosiveBattleUnitBlowByThirdPerson(ActorId actorID, uint8_t grenadeSlotIndex) {
  ThirdLookBattlePlayer* const player = FindThirdLookPlayer(actorID);
  const BattleGrenade* const grenade = player ? player->Grenades().GrenadeIn(grenadeSlotIndex) : nullptr;
  if (grenade) player->LaunchRemoteExplosiveBattleUnitBlow(*grenade);
}

void BattleManager::PickGrenade(const PickGrenadeEvent& event) {
  const auto record = ReadRecord<GrenadeDC>(event.GrenadeData);
  if (!IsLocalPlayer(event.ActorID)) {
    if (auto* const player = FindThirdLookPlayer(event.ActorID))
      player->Grenades().PickGrenade(event.SlotIndex, record);
    return;
  }
  _localPlayer->PickGrenade(event.SlotIndex, record);
  OnLocalPlayerPickedGrenadeEvent();
}
