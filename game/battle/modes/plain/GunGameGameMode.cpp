/*
 * Follows each player's step on the weapon ladder and his kills with the weapon of that step. The
 * constructor loads the ladder from the configuration, and the join state restores the progress of
 * a running match. After that, a picked weapon sets the step and restarts the kill count, and
 * ProcessPlayerDeath raises the count. Both work on _playersWpnIndices, from which WeaponIDOf
 * derives the weapon that a player may hold.
 */
#include "game/battle/modes/plain/GunGameGameMode.h"

#include <algorithm>

#include "engine/base/Log.h"
#include "game/battle/config/BattleServerConfigsController.h"
#include "game/battle/contracts/IFirstLookBattlePlayer.h"
#include "game/battle/contracts/IWeaponController.h"
#include "game/battle/hands/grenades/BattleGrenade.h"
#include "game/battle/modes/GameModeFactory.h"
#include "game/battle/modes/IGameModeUI.h"
#include "game/battle/modes/score/GameScore.h"
#include "game/battle/weapons/BattleWeapon.h"
#include "game/net/battle/events/CombatEvents.h"
#include "game/net/battle/modes/ModeStates.h"
#include "game/profile/items/Grenade.h"

using namespace engine;

namespace {

const GameModeFactory::Row<GunGameGameMode> gunGameRow(GameModeType::GUN_GAME);

}  // namespace

GunGameGameMode::GunGameGameMode(IBattle& battle) : RespawnGameMode(GameModeType::GUN_GAME, battle) {
  using Config = GameModeConfigs::GunGameModeConfig;
  const auto* const config = BattleServerConfigsController::GameModeConfigs().GetConfig<Config>(Type());
  if (config) {
    _weaponIDs.assign(config->WeaponsIDs.begin(), config->WeaponsIDs.end());
  } else {
    // The ladder then stays empty: WeaponIDOf returns -1 for everybody, and each picked weapon
    // counts as unknown.
    Log::Error("[GunGameGameMode.ctor] Has no game mode config!");
  }
}

IGunGameModeUI* GunGameGameMode::LadderUI() const {
  return dynamic_cast<IGunGameModeUI*>(_gameModeUICtrl.Get());
}

void GunGameGameMode::InitializationData(const battle::BaseGameModeData& gameModeData,
                                         const battle::ScoreDataDataContract& scoresData) {
  RespawnGameMode::InitializationData(gameModeData, scoresData);
  if (JoinState().Empty()) return;
  const auto state = ReadRecord<battle::GunGameModeStateDataDC>(JoinState());
  // The two maps are merged by player. Whoever appears in just one of them keeps 0 for the other
  // value.
  for (const auto& [actor, index] : state.WeaponIndices) _playersWpnIndices[actor].GunGameWeaponIndex = index;
  for (const auto& [actor, kills] : state.KillsCounts) _playersWpnIndices[actor].CurrentKillsCount = kills;
}

void GunGameGameMode::InitGameModeUIController(IGameModeUI& gameModeUICtrl) {
  RespawnGameMode::InitGameModeUIController(gameModeUICtrl);
  IGunGameModeUI* const ui = LadderUI();
  if (!ui) return;
  // Stores the leader before the subscription, so that the first score update is compared with
  // him.
  ui->InitBestPlayer(GameScore());
  GameScore().OnPlayerGameScoreUpdatedEvent.Add(this, [this](const ScorePlayer&) {
    // Asks for the UI again instead of capturing the pointer, because the UI may have changed
    // since the subscription.
    if (IsPlaying() && LadderUI()) LadderUI()->ShowNewLeagerMsg(GameScore());
  });
}

void GunGameGameMode::StartRound(int whenStateWillFinish, const battle::BaseGameModeStateEvent* ev) {
  // Kills of the warm-up do not count. If `ev` is null, the player has joined a running round, and all kills are kept.
  if (ev) {
    // Resets only the kills. The steps on the ladder remain.
    for (auto& [actor, data] : _playersWpnIndices) data.CurrentKillsCount = 0;
  }
  if (IGunGameModeUI* const ui = LadderUI()) ui->InitBestPlayer(GameScore());
  RespawnGameMode::StartRound(whenStateWillFinish, ev);
}

// --- The ladder

GunGameGameMode::CurrentWeaponData GunGameGameMode::WeaponDataOf(ActorId actorID) const {
  const auto found = _playersWpnIndices.find(actorID);
  // A player without an entry counts as standing on the first step with no kills.
  return found != _playersWpnIndices.end() ? found->second : CurrentWeaponData();
}

int GunGameGameMode::WeaponIDOf(ActorId actorID) const {
  // The conversion turns a negative index into a huge one, so a single comparison covers both
  // ends. With five weapons, the indices -1 and 5 both give -1.
  const auto step = static_cast<size_t>(WeaponDataOf(actorID).GunGameWeaponIndex);
  return step < _weaponIDs.size() ? _weaponIDs[step] : -1;
}

void GunGameGameMode::ProcessWeaponPickingEvent(IBattlePlayer& player, BattleWeapon& weapon) {
  const auto step = std::ranges::find(_weaponIDs, weapon.WeaponID);
  const bool isKnown = step != _weaponIDs.end();
  if (!isKnown) {
    Log::Error("[GunGameMode.PickupWeapon] Can't find weapon with id '{0}'! First weapon will be used!",
               weapon.WeaponID);
  }
  // Remove the weapon of the previous step, unless the new one has replaced it in its slot.
  if (IWeaponController* const hands = player.WeaponController()) {
    // Must be read before the entry is overwritten below. With the ladder 10, 20, 30, a player on
    // step 0 who picks up 20 has lastID 10: weapon 10 is removed, and his index becomes 1.
    const int lastID = WeaponIDOf(player.ActorID());
    for (const auto& [slot, carried] : IWeaponController::WeaponSlots(hands->Slots())) {
      // If the server gives the same weapon again, lastID equals the new ID and nothing is
      // removed.
      const bool isLast = carried && carried->WeaponID == lastID && lastID != weapon.WeaponID;
      if (isLast && slot != weapon.SlotIndex) hands->RemoveSlot(slot);
    }
  }
  const int index = isKnown ? static_cast<int>(step - _weaponIDs.begin()) : 0;
  // Replaces the whole entry, which also sets the kills with the current weapon back to 0.
  _playersWpnIndices[player.ActorID()] = {.GunGameWeaponIndex = index};
  if (!player.IsLocalPlayer()) return;
  if (IGunGameModeUI* const ui = LadderUI()) ui->ShowNewStageMsg(index);
  // Raised after the entry is written, so that listeners who ask WeaponDataOf see the new step.
  OnPlayerWpnDataChanged(index);
}

void GunGameGameMode::ProcessPlayerDeath(IBattlePlayer& killer, IBattlePlayer& victim, battle::KillerType killerType,
                                         std::optional<uint8_t> killerDamageSourceInnerType,
                                         std::optional<int> killerDamageSourceDataBaseID) {
  RespawnGameMode::ProcessPlayerDeath(killer, victim, killerType, killerDamageSourceInnerType,
                                      killerDamageSourceDataBaseID);
  // Suicides and deaths by anything but a weapon do not count. Both references name the same
  // object if a player killed himself.
  if (killerType != battle::KillerType::Weapon || &killer == &victim) return;
  // A missing ID is never equal to a number, so such a kill is not counted either. The same holds
  // for a kill with a blade that is not the weapon of the step.
  if (killerDamageSourceDataBaseID != WeaponIDOf(killer.ActorID())) return;
  const int kills = ++_playersWpnIndices[killer.ActorID()].CurrentKillsCount;
  if (killer.IsLocalPlayer()) OnPlayerKillsChanged(kills);
}

// --- Allowed equipment

bool GunGameGameMode::CanChangeWeapon(const IBattlePlayer& player, const BattleWeapon& weapon) const {
  // Blades are allowed on each step; any other weapon must be that of the player's current step.
  return weapon.IsColdWeapon() || weapon.WeaponID == WeaponIDOf(player.ActorID());
}

bool GunGameGameMode::CanUseGrenades(const BattleGrenade& grenade) const {
  return grenade.Slot() == GrenadeSlotType::Tactical;
}

// Requests no particular weapon, because the server decides with which ones a player spawns.
void GunGameGameMode::SendSpawnRequest() {
  // Comes before the base call, because that call may already start the spawn.
  _localPlayer->ResetLastMainWpnSlotIndex();
  RespawnGameMode::SendSpawnRequest();
}
