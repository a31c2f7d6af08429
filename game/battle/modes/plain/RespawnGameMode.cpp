#include "game/battle/modes/plain/RespawnGameMode.h"

#include "engine/base/Log.h"
#include "game/battle/contracts/BattleServerTimeManager.h"
#include "game/battle/contracts/GameGlobalRoutineHost.h"
#include "game/battle/contracts/IBattle.h"
#include "game/battle/contracts/IFirstLookBattlePlayer.h"
#include "game/battle/control/cameras/BattleCameraManager.h"
#include "game/battle/modes/GameModeFactory.h"
#include "game/battle/modes/IGameModeUI.h"
#include "game/core/config/Configuration.h"
#include "game/core/config/OptionsManager.h"
#include "game/net/battle/events/CombatEvents.h"
#include "game/net/battle/modes/ModeStateEvents.h"
#include "game/net/battle/state/GameState.h"
#include "game/uikit/GlobalUIFaderV2.h"

using namespace engine;
using namespace battle;

namespace {

const GameModeFactory::Row<DeathmatchGameMode> deathmatchRow(GameModeType::DEATHMATCH);
const GameModeFactory::Row<TeamDeathmatchGameMode> teamDeathmatchRow(GameModeType::TEAM_DEATHMATCH);
const GameModeFactory::Row<ShortTeamDeathmatchGameMode> shortTeamDeathmatchRow(GameModeType::SHORT_TEAM_DEATHMATCH);

constexpr int kLastWarmupSeconds = 3;  // in which nobody spawns: the round is about to begin

}  // namespace

// --- States

void RespawnGameMode::StartEquipmentChoosing(int whenStateWillFinish, const BaseGameModeStateEvent*) {
  ChangeCurrentState(GameModeState::EquipmentChoosing, whenStateWillFinish);
  RemoveAutoSpawnTimer();
  Show(&IGameModeUI::ShowRespawnPopupOnEquipmentChoosing);
  LogState("StartEquipmentChoosing");
  OnEquipmentChoosingStartedEvent();
}

void RespawnGameMode::StartWarmup(int whenStateWillFinish) {
  ChangeCurrentState(GameModeState::Warmup, whenStateWillFinish);
  Show(&IGameModeUI::ShowRespawnPopupOnWarmup);
  Show(&IGameModeUI::ShowWarmupMessage);
  LogState("StartWarmup");
  OnWarmupStartedEvent();
}

void RespawnGameMode::StartRound(int whenStateWillFinish, const BaseGameModeStateEvent* ev) {
  const auto* const round = dynamic_cast<const StartRoundStateEvent*>(ev);
  const bool autoSpawnOnRoundStart = round && round->AutoSpawnOnRoundStart;
  ChangeCurrentState(GameModeState::Round, whenStateWillFinish);
  SetCurrentRound(1);
  if (!autoSpawnOnRoundStart) UpdateAutoSpawnTimer();
  // Who has come back alive needs neither.
  if (_localPlayer->IsDead()) {
    Show(&IGameModeUI::ShowRespawnPopupOnRound);
    if (autoSpawnOnRoundStart) SendSpawnRequest();
  }
  LogState("StartRound");
  OnRoundStartedEvent(CurrentRound());
}

// --- Lives

bool RespawnGameMode::CanPlayerSendSpawnRequest(const IBattlePlayer& player) const {
  const bool isWarmingUp =
      CurrentState() == GameModeState::Warmup && SecondsToCurrentStateFinishing() > kLastWarmupSeconds;
  return player.IsDead() && (isWarmingUp || CurrentState() == GameModeState::Round);
}

void RespawnGameMode::SendSpawnRequest() {
  if (!CanPlayerSendSpawnRequest(*_localPlayer)) {
    // The timer may run out in the warm-up's last seconds; the round then begins his life.
    return Log::Warning("[{0}.SendSpawnRequest] Can't spawn! IsDead={1}, CurrentGameModeState={2}", TypeName(),
                        _localPlayer->IsDead(), CurrentState());
  }
  UpdateAutoSpawnTimer();  // should no answer come: his popup is gone, and he could not ask again
  FadeAndSpawn();
}

void RespawnGameMode::ProcessPlayerSpawn(IBattlePlayer* player, const SpawnDC* spawnData, bool success) {
  BaseGameMode::ProcessPlayerSpawn(player, spawnData, success);
  if (!player || !player->IsLocalPlayer()) return;
  GlobalUIFaderV2::Instance().Unfade();
  if (!success && player->IsDead()) {  // the player may try again
    UpdateAutoSpawnTimer();
    return Show(&IGameModeUI::ShowRespawnPopupOnRound);
  }
  Show(&IGameModeUI::DestroyCurrentComposedPopupIfExist);
  if (_gameModeUICtrl) _gameModeUICtrl->SetHUDTotalVisibility(true);
}

// The server has heard nothing of him for too long: his app was in the background, or his line broke.
void RespawnGameMode::ProcessTakenFromField() {
  Show(&IGameModeUI::ShowRespawnPopupOnDeath);
  Show(&IGameModeUI::ExplainDeathByAbsence);
}

void RespawnGameMode::ProcessPlayerDeath(IBattlePlayer& killer, IBattlePlayer& victim, KillerType killerType,
                                         std::optional<uint8_t> killerDamageSourceInnerType,
                                         std::optional<int> killerDamageSourceDataBaseID) {
  BaseGameMode::ProcessPlayerDeath(killer, victim, killerType, killerDamageSourceInnerType,
                                   killerDamageSourceDataBaseID);
  if (!victim.IsLocalPlayer()) return;
  BattleCameraManager& cameras = *_battle->BattleCameraController();
  if (killerType == KillerType::GameMode) {
    cameras.GameModeKillCamProcess(victim.Body());
    // A new state takes the living, too, and shows its own popup.
    return CurrentState() == GameModeState::Round ? ProcessTakenFromField() : void();
  }
  if (OptionsManager::EnableKillCamera()) {
    cameras.KillCamAfterScreenProcess(killer.Body());
  } else {
    cameras.KillCamProcess(killer.Body());
  }
  Show(&IGameModeUI::ShowRespawnPopupOnDeath);
}
