/*
 * Tracks which players are rushing and tells the local player about his own rush. An event with a
 * deadline starts or prolongs a rush, and an event without one ends it; the local player's death
 * ends his rush too. The streaks of all players share one map, while the flag for this life
 * concerns the local player alone and is cleared only by his death.
 */
#include "game/battle/modes/plain/DeadlineRushGameMode.h"

#include "engine/base/Log.h"
#include "game/battle/contracts/IBattle.h"
#include "game/battle/contracts/IFirstLookBattlePlayer.h"
#include "game/battle/modes/GameModeFactory.h"
#include "game/battle/modes/IGameModeUI.h"
#include "game/net/battle/events/CombatEvents.h"
#include "game/net/battle/modes/DeadlineRushEvents.h"

using namespace battle;

namespace {

const GameModeFactory::Row<DeadlineRushGameMode> deadlineRushRow(GameModeType::DEADLINE_RUSH);

}  // namespace

IDeadlineRushGameModeUI* DeadlineRushGameMode::RushUI() const {
  return dynamic_cast<IDeadlineRushGameModeUI*>(_gameModeUICtrl.Get());
}

int DeadlineRushGameMode::RushingStreakOf(ActorId actorID) const {
  // Uses find instead of the index operator, so that asking about a player without a rush adds no
  // entry.
  const auto found = _rushingPlayers.find(actorID);
  return found != _rushingPlayers.end() ? found->second : 0;
}

void DeadlineRushGameMode::ProcessGameModeUniqueEvent(const BaseGameModeUniqueEvent& ev) {
  const auto* const update = dynamic_cast<const UpdatePlayerRushStateEvent*>(&ev);
  if (!update) return RespawnGameMode::ProcessGameModeUniqueEvent(ev);
  IBattlePlayer* const player = _battle->GetPlayer(update->ActorID);
  if (!player) {
    return engine::Log::Error("[DeadlineRushGameMode.ProcessUpdatePlayerRushState] Can't find battle player! ev={0}",
                              *update);
  }
  update->WhenRushingWillFinish ? StartPlayerRushState(*player, *update->WhenRushingWillFinish)
                                : FinishPlayerRushState(*player);
}

void DeadlineRushGameMode::StartPlayerRushState(IBattlePlayer& player, int whenRushingWillFinish) {
  // A missing entry begins at 0, so the first event of a rush gives the streak 1 and the next one
  // 2. Erasing the entry at the end makes the following rush begin at 1 again.
  const int streak = ++_rushingPlayers[player.ActorID()];
  _hasRushedInThisLife |= player.IsLocalPlayer();
  if (player.IsLocalPlayer() && RushUI()) RushUI()->ShowDeadlineRushTimerPanel(whenRushingWillFinish, streak);
}

// Can run for a player without a rush, for example when the server has ended it just before his
// death. Erasing then does nothing, but the event is still raised, so listeners must accept
// repeated calls.
void DeadlineRushGameMode::FinishPlayerRushState(IBattlePlayer& player) {
  _rushingPlayers.erase(player.ActorID());
  if (player.IsLocalPlayer() && RushUI()) RushUI()->HideDeadlineRushTimerPanel();
  OnPlayerRushStateFinishedEvent(player);
}

void DeadlineRushGameMode::ExplainDeathWithoutKiller() {
  if (!_hasRushedInThisLife) return RespawnGameMode::ExplainDeathWithoutKiller();
  // The popup comes first, because the explanation is added to it. The base method is not called
  // here, as it would blame the player's absence.
  Show(&IGameModeUI::ShowRespawnPopupOnDeath);
  if (RushUI()) RushUI()->ExplainDeathByTimeout();
}

// Ends the local player's rush with his death. For other players the server sends an event.
void DeadlineRushGameMode::ProcessPlayerDeath(IBattlePlayer& killer, IBattlePlayer& victim, KillerType killerType,
                                              std::optional<uint8_t> killerDamageSourceInnerType,
                                              std::optional<int> killerDamageSourceDataBaseID) {
  // The base class must run first: it may call ExplainDeathWithoutKiller, which reads
  // _hasRushedInThisLife. If the flag were cleared before, a death at the deadline would be
  // explained as absence.
  RespawnGameMode::ProcessPlayerDeath(killer, victim, killerType, killerDamageSourceInnerType,
                                      killerDamageSourceDataBaseID);
  if (!victim.IsLocalPlayer()) return;
  FinishPlayerRushState(victim);
  _hasRushedInThisLife = false;
}
