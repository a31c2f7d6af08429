/*
 * Shows the points of two teams, with the local player's side first. UpdateScores works out the
 * sides and passes them to the virtual Fill, which the control point panel extends with progress
 * bars. In bomb modes with rounds, UpdateTimer does more than the clock: on each tick it also
 * chooses the visible panel from the state of the mode and the bomb, and updates the round number
 * and the living players.
 */
#include "game/ui/battle/panels/scores/HUDScoresV2.h"

#include "engine/base/Format.h"
#include "engine/ui/Image.h"
#include "engine/ui/List.h"
#include "engine/ui/Text.h"
#include "game/battle/contracts/IBattle.h"
#include "game/battle/contracts/IFirstLookBattlePlayer.h"
#include "game/battle/modes/bomb/BombGameMode.h"
#include "game/battle/modes/score/GameScore.h"
#include "game/battle/modes/shop/InGameShop.h"
#include "game/maps/settings/RoomSettings.h"
#include "game/ui/battle/widgets/TeamViewPanelV2.h"

using namespace engine;

ENGINE_DESCRIBE(HUDScoresV2) {
  is.Base<BaseHUDScoresV2>();
  is.Fields<&HUDScoresV2::_myTeamView, &HUDScoresV2::_enemyTeamView>();
}
ENGINE_DESCRIBE(HUDControlPointScoresV2) {
  is.Base<HUDScoresV2>();
  is.Fields<&HUDControlPointScoresV2::_blueTeamProgressBar, &HUDControlPointScoresV2::_redTeamProgressBar>();
}

void HUDScoresV2::UpdateScores() {
  const GameScore& score = Score();
  // Before the player has a team, Swat is on the left.
  const BattleTeam mine = Battle().LocalPlayer()->Team() == BattleTeam::Terror ? BattleTeam::Terror : BattleTeam::Swat;
  // If the score has only one team, both sides show that team.
  const BattleTeam enemy = score.Teams().size() == 1 ? mine : ScoreTeam::GetOpositeTeamColor(mine);
  Fill({mine, score.GetTeamPoints(mine)}, {enemy, score.GetTeamPoints(enemy)}, FragLimit());
}

void HUDScoresV2::Fill(const Side& mine, const Side& enemy, int /*fragLimit*/) {
  // The first flag gives the team's identity and the second whether it is the player's own side,
  // because either team can be on the left.
  _myTeamView->Fill(mine.team == BattleTeam::Swat, true, mine.points);
  _enemyTeamView->Fill(enemy.team == BattleTeam::Swat, false, enemy.points);
}

// --- Bomb modes

ENGINE_DESCRIBE(HUDBombScoresV2) {
  is.Base<HUDScoresV2>();
  using P = HUDBombScoresV2;
  is.Fields<&P::_timerPanel, &P::_bombPanel, &P::_roundsProgressPanel, &P::_roundsProgress, &P::_blueTeamAlivePlayers,
            &P::_redTeamAlivePlayers>();
}

void HUDBombScoresV2::SetViewState(ViewState view) {
  // The bomb panel is shown in addition to the timer panel, and only the rounds panel replaces
  // both.
  _timerPanel->SetActive(view != ViewState::RoundsProgress);
  _bombPanel->SetActive(view == ViewState::Bomb);
  _roundsProgressPanel->SetActive(view == ViewState::RoundsProgress);
}

void HUDBombScoresV2::FillRounds(int round, int totalRounds) {
  _roundsProgress->SetText(Format("{0}/{1}", round, totalRounds));
}

void HUDBombScoresV2::FillAlivePlayers(int mine, int enemies, int playersPerTeam) {
  if (!_blueTeamAlivePlayers) return;  // CS_HUDScores shows a card for each player instead
  const std::array shown{mine, enemies, playersPerTeam};
  // Called on every tick, so the marks are only filled again when one of the three numbers
  // changes.
  if (std::exchange(_shownPlayers, shown) == shown) return;
  const auto fill = [playersPerTeam](SceneObject& marks, int living) {
    constexpr float kDeadAlpha = 0.25f;
    // With 5 players per team and 3 living, marks 0 to 2 are opaque and marks 3 and 4 get the
    // alpha of the dead.
    FillList<Image>(marks, playersPerTeam,
                    [living](int index, Image& mark) { mark.SetAlpha(index < living ? 1 : kDeadAlpha); });
  };
  // Despite the field names, the first row is for the player's own team, whichever it is.
  fill(*_blueTeamAlivePlayers, mine);
  fill(*_redTeamAlivePlayers, enemies);
}

void HUDBombScoresV2::UpdateTimer() {
  const auto* const mode = HasBattle() ? dynamic_cast<const BombRoundsGameMode*>(&Battle().GameMode()) : nullptr;
  // Modes without bomb rounds keep the plain clock, and their panels and player marks are not
  // touched here.
  if (!mode) return HUDScoresV2::UpdateTimer();
  FillRoundTime(mode->SecondsToCurrentStateFinishing());
  const GameModeState state = mode->CurrentState();
  const bool isTicking = mode->Bomb().BombCurrentState() == battle::BombState::Planted ||
                         mode->Bomb().BombCurrentState() == battle::BombState::Defusing;
  // In modes with a shop, the clock also runs while the players buy.
  const bool isClockShown = state == GameModeState::Round || state == GameModeState::Warmup ||
                            (state == GameModeState::EquipmentChoosing && dynamic_cast<const IInGameShopOwner*>(mode));
  // The hidden clock is tested first, so a planted bomb does not bring its panel up between
  // rounds.
  SetViewState(!isClockShown ? ViewState::RoundsProgress : isTicking ? ViewState::Bomb : ViewState::Timer);
  // CurrentRound only increases when the next round starts.
  const int round = mode->CurrentRound() + (state == GameModeState::EquipmentChoosing ? 1 : 0);
  // While equipment is being chosen, the coming round is shown: if CurrentRound is 3 of 10, the
  // text is "4/10".
  if (!isClockShown) FillRounds(round, mode->TotalRoundsCount());
  const BattleTeam mine = Battle().LocalPlayer()->Team() == BattleTeam::Terror ? BattleTeam::Terror : BattleTeam::Swat;
  // Adding 1 before halving rounds an odd limit up: 9 players give 5 marks per team, and so do 10.
  FillAlivePlayers(Score().GetTeamPlayersCount(mine, true),
                   Score().GetTeamPlayersCount(ScoreTeam::GetOpositeTeamColor(mine), true),
                   (Battle().RoomSettings().MaxPlayers + 1) / 2);
}

void HUDControlPointScoresV2::Fill(const Side& mine, const Side& enemy, int fragLimit) {
  HUDScoresV2::Fill(mine, enemy, fragLimit);
  // A limit of at least 1 avoids a division by zero. With 30 points and a limit of 120, the bar is
  // filled to 0.25.
  const auto limit = static_cast<float>(std::max(fragLimit, 1));
  _blueTeamProgressBar->SetFillAmount(static_cast<float>(mine.points) / limit);
  _redTeamProgressBar->SetFillAmount(static_cast<float>(enemy.points) / limit);
}
