#include "game/battle/modes/plain/RespawnGameMode.h"

#include "engine/base/Log.h"
#include "game/battle/contracts/BattleServerTimeManager.h"
#include "game/battle/contracts/GameGlobalRoutineHost.h"
#include "game/battle/contracts/IBattle.h"
#include "game/battle/contracts/IFirstLookBattlePlayer.h"
#include "game/battle/control/cameras/BattleCameraManager.h"
#include "game/battle/modes/GameModeFactory.h"
#include "game/battle/modes/IGameModeUI.h"
#include "game/battle/modes/score/GameScore.h"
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

constexpr int kLastWarmupSeconds = 3;  // in these last seconds of the warm-up, nobody can spawn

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
  // A player who rejoined may still be alive.
  if (_localPlayer->IsDead()) {
    Show(&IGameModeUI::ShowRespawnPopupOnRound);
    if (autoSpawnOnRoundStart) SendSpawnRequest();
  }
  LogState("StartRound");
  OnRoundStartedEvent(CurrentRound());
}

// --- Spawns and deaths

bool RespawnGameMode::CanPlayerSendSpawnRequest(const IBattlePlayer& player) const {
  const bool isWarmingUp =
      CurrentState() == GameModeState::Warmup && SecondsToCurrentStateFinishing() > kLastWarmupSeconds;
  return player.IsDead() && (isWarmingUp || CurrentState() == GameModeState::Round);
}

void RespawnGameMode::SendSpawnRequest() {
  if (!CanPlayerSendSpawnRequest(*_localPlayer)) {
    // Happens if the automatic spawn is due in the last seconds of the warm-up. The player then spawns at the start of
    // the round.
    return Log::Warning("[{0}.SendSpawnRequest] Can't spawn! IsDead={1}, CurrentGameModeState={2}", TypeName(),
                        _localPlayer->IsDead(), CurrentState());
  }
  // Repeats the request if the server does not reply; the player cannot, because the popup is closed.
  UpdateAutoSpawnTimer();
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

void RespawnGameMode::ExplainDeathWithoutKiller() {
  Show(&IGameModeUI::ShowRespawnPopupOnDeath);
  Show(&IGameModeUI::ExplainDeathByAbsence);
}

void RespawnGameMode::ProcessPlayerDeath(IBattlePlayer& killer, IBattlePlayer& victim, KillerType killerType,
                                         std::optional<uint8_t> killerDamageSourceInnerType,
                                         std::optional<int> killerDamageSourceDataBaseID) {
  BaseGameMode::ProcessPlayerDeath(killer, victim, killerType, killerDamageSourceInnerType,
                                   killerDamageSourceDataBaseID);
  // The battle has already marked players with a killer as dead on the scoreboard.
  if (killerType == KillerType::GameMode) GameScore().OnPlayerKilled(victim.UserID());
  if (!victim.IsLocalPlayer()) return;
  BattleCameraManager& cameras = *_battle->BattleCameraController();
  if (killerType == KillerType::GameMode) {
    cameras.GameModeKillCamProcess(victim.Body());
    // If the state is about to end, the next state shows its own popup.
    return IsStateEndKillingAll() ? void() : ExplainDeathWithoutKiller();
  }
  if (OptionsManager::EnableKillCamera()) {
    cameras.KillCamAfterScreenProcess(killer.Body());
  } else {
    cameras.KillCamProcess(killer.Body());
  }
  Show(&IGameModeUI::ShowRespawnPopupOnDeath);
}
