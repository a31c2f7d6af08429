/*
 * Keeps the clock and the scores of a HUD panel up to date. Init subscribes to the score events
 * and to the local player's team change, and each of them leads to UpdateScores of the subclass.
 * The clock is polled on every physics step instead, and its label is only written when the number
 * of seconds changes.
 */
#include "game/ui/battle/panels/scores/BaseHUDScoresV2.h"

#include "engine/base/Format.h"
#include "engine/ui/Button.h"
#include "engine/ui/Text.h"
#include "game/battle/contracts/IBattle.h"
#include "game/battle/contracts/IFirstLookBattlePlayer.h"
#include "game/battle/contracts/IGameMode.h"
#include "game/battle/modes/score/GameScore.h"
#include "game/maps/settings/RoomSettings.h"

using namespace engine;

ENGINE_DESCRIBE(BaseHUDScoresV2) {
  is.Base<BaseHUDObjectV2>();
  is.Fields<&BaseHUDScoresV2::_timeLabel, &BaseHUDScoresV2::_btn>();
  is.Methods<&BaseHUDScoresV2::OnPanelClick>();
}

void BaseHUDScoresV2::Init(IBattle& battle) {
  // Subscribes only when the battle differs from the last one, so a repeated Init with the same
  // battle just refreshes the panel. The local player must already exist here.
  if (std::exchange(_battle, &battle) != &battle) {
    const auto update = [this](auto&&...) { OnScoresChanged(); };
    GameScore& score = Score();
    score.OnUpdateTeamScoreEvent.Add(this, update);
    score.OnTeamsScoresHasBeenResetedEvent.Add(this, update);
    score.OnPlayerGameScoreUpdatedEvent.Add(this, update);
    score.OnPlayersScoresHasBeenResetedEvent.Add(this, update);
    score.OnAddPlayerEvent.Add(this, update);
    score.OnPlayerLeftTheBattleEvent.Add(this, update);
    battle.LocalPlayer()->OnTeamChangedEvent.Add(this, update);
  }
  UpdateFully();
}

bool BaseHUDScoresV2::HasBattle() const {
  return _battle && _battle->LocalPlayer();
}

void BaseHUDScoresV2::OnScoresChanged() {
  // Changes are skipped while the panel is hidden, because OnEnable updates everything anyway.
  if (HasBattle() && IsActiveAndEnabled()) UpdateScores();
}

void BaseHUDScoresV2::UpdateFully() {
  if (!HasBattle()) return;
  UpdateTimer();
  UpdateScores();
}

void BaseHUDScoresV2::UpdateTimer() {
  // Not below 0, because the server's event for the next state may still be in transit.
  if (HasBattle()) FillTime(std::max(0, _battle->GameMode().SecondsToCurrentStateFinishing()));
}

void BaseHUDScoresV2::FillTime(int seconds) {
  // _shownSeconds is empty at first, so even a first value of 0 is written.
  if (std::exchange(_shownSeconds, seconds) == seconds) return;
  // For example, 3725 seconds: 3725 % 3600 is 125, which gives 2 minutes, and 3725 % 60 gives 5
  // seconds, so "02:05".
  _timeLabel->SetText(Format("{0:00}:{1:00}", seconds % 3600 / 60, seconds % 60));
}

void BaseHUDScoresV2::FillRoundTime(int seconds) {
  seconds = std::max(seconds, 0);
  if (std::exchange(_shownSeconds, seconds) == seconds) return;
  // Hours are kept as minutes here: 3725 seconds become "62 : 05".
  _timeLabel->SetText(Format("{0:00} : {1:00}", seconds / 60, seconds % 60));
}

void BaseHUDScoresV2::SetButtonInteractable(bool isInteractable) {
  _btn->SetInteractable(isInteractable);
}

GameScore& BaseHUDScoresV2::Score() const {
  return _battle->GameMode().GameScore();
}

int BaseHUDScoresV2::FragLimit() const {
  return _battle->RoomSettings().FragLimit;
}
