/*
 * Fills the popups shown around the end of a round and keeps them current while they are open.
 * Fill or Init first writes the present state into the widgets. Where points or a winner can
 * arrive later, it then subscribes to the score or the game mode, and the handlers run the same
 * update again. These handlers keep references to the score or mode, so both must live as long as
 * the subscriptions. The popup for the team swap polls the remaining time every frame instead.
 */
#include "game/ui/battle/popups/rounds/RoundPopups.h"

#include "engine/base/Format.h"
#include "engine/text/Localisation.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "engine/ui/Widgets.h"
#include "game/battle/contracts/IBattle.h"
#include "game/battle/contracts/IFirstLookBattlePlayer.h"
#include "game/battle/contracts/IGameMode.h"
#include "game/battle/control/cameras/BattleCameraManager.h"
#include "game/battle/modes/bomb/BombGameMode.h"
#include "game/battle/modes/score/GameScore.h"
#include "game/ui/battle/popups/PopupScores.h"
#include "game/ui/battle/popups/scores/TabScorePanelViewV2.h"
#include "game/ui/battle/widgets/IHUDManager.h"
#include "game/ui/battle/widgets/TeamViewPanelV2.h"
#include "game/ui/battle/widgets/notices/Banners.h"

using namespace engine;

// --- TDMComplexGameModeHalfResultPopup

ENGINE_DESCRIBE(TDMComplexGameModeHalfResultPopup) {
  is.Base<TimedPopup>();
  using P = TDMComplexGameModeHalfResultPopup;
  is.Fields<&P::_winnerTeamMsgPanel, &P::_myView, &P::_enemyView>();
}

void TDMComplexGameModeHalfResultPopup::Fill(BattleTeam localPlayerTeam, BattleTeam winnerTeam, std::string_view why,
                                             GameScore& gs, float lifeTimeSec) {
  SetLifeTime(lifeTimeSec);
  _winnerTeamMsgPanel->Show(winnerTeam, localPlayerTeam, false);
  _winnerTeamMsgPanel->Explain(why);
  // Accepts and ignores any arguments, so the same lambda serves the direct call below and the
  // score event.
  const auto showScores = [this, localPlayerTeam, &gs](auto&&...) {
    const BattleTeam enemy = ScoreTeam::GetOpositeTeamColor(localPlayerTeam);
    _myView->Fill(localPlayerTeam == BattleTeam::Swat, true, gs.GetTeamPoints(localPlayerTeam));
    _enemyView->Fill(enemy == BattleTeam::Swat, false, gs.GetTeamPoints(enemy));
  };
  showScores();
  // The server sends the point for the last round after the round has ended.
  gs.OnUpdateTeamScoreEvent.Add(this, showScores);
}

// --- TDMComplexChangingTeamPopup

ENGINE_DESCRIBE(TDMComplexChangingTeamPopup) {
  is.Base<BattlePopup>();
  is.Fields<&TDMComplexChangingTeamPopup::_tabScorePanel, &TDMComplexChangingTeamPopup::_toTeamSwapTimerLoc>();
}

void TDMComplexChangingTeamPopup::Init(IBattle& battle) {
  _battle = &battle;
  _tabScorePanel->Init(battle.GameMode().GameScore(), battle.RoomSettings());
  AddScoresPanel(*this);
  // Writes the time at once, so the label does not show its template text until the next frame.
  OnFrame();
}

void TDMComplexChangingTeamPopup::OnFrame() {
  // A frame may come before Init has set the battle, and the time left may drop below zero. Both
  // show as 0.
  const int seconds = _battle ? std::max(0, _battle->GameMode().SecondsToCurrentStateFinishing()) : 0;
  // Stores the new value and compares the old one, so the text is rebuilt only when the second
  // changes. The initial -1 can't equal a clamped time, so the first call always writes.
  if (seconds == std::exchange(_shownSeconds, seconds)) return;
  // 65 seconds give 65 / 60 = 1 and 65 % 60 = 5, shown as "1:05".
  _toTeamSwapTimerLoc->SetParameter("TIME", Format("{0}:{1:00}", seconds / 60, seconds % 60));
}

// --- WaitingForEndOfRoundPopup

ENGINE_DESCRIBE(WaitingForEndOfRoundPopup) {
  is.Base<DeadPlayerPopup>();
  using P = WaitingForEndOfRoundPopup;
  is.Fields<&P::_winnerTeamPanel, &P::_leftBtn, &P::_rightBtn, &P::_teamPanel, &P::_swatSprite, &P::_terrorSprite,
            &P::_teamNameLocLabel, &P::_nextRoundLabel>();
  is.Methods<&P::OnLeftBtnClicked, &P::OnRightBtnClicked>();
}

void WaitingForEndOfRoundPopup::Init(IBattle& battle, const RoundsGameMode& mode) {
  _battle = &battle;
  AddScoresButton(*this);
  // Null in every mode but the bomb mode. The team panel then stays hidden and ShowTeam is not
  // called.
  const auto* const bombMode = dynamic_cast<const BombRoundsGameMode*>(&mode);
  _teamPanel->SetActive(bombMode != nullptr);
  if (bombMode) ShowTeam(*bombMode);
  UpdateSpectateArrowsButtons();
  // A winner alone is not enough: the mode must also be in its EndRound state. Otherwise the panel
  // stays hidden until the event below.
  if (mode.RoundWinnerTeam() != BattleTeam::None && mode.CurrentState() == GameModeState::EndRound) {
    ShowWinner(mode);
  } else {
    _winnerTeamPanel->Hide();
  }
  // The popup with the result of a half may have replaced this one a moment ago. It plays the same sound.
  battle.GameMode().OnEndRoundStartedEvent.Add(this, [this, &mode](auto&&...) {
    if (!IsDestroyed()) ShowWinner(mode);
  });
  UpdateNextRoundLabel(mode);
  // The server sends the point for a round after the round has ended.
  mode.GameScore().OnUpdateTeamScoreEvent.Add(this, [this, &mode](auto&&...) { UpdateNextRoundLabel(mode); });
  // Without a camera manager there is nothing to follow, and the arrows stay disabled as set
  // above.
  if (BattleCameraManager* const cameras = battle.BattleCameraController())
    cameras->OnPlayerCountUpdated.Add(this, &WaitingForEndOfRoundPopup::UpdateSpectateArrowsButtons);
}

void WaitingForEndOfRoundPopup::ShowTeam(const BombRoundsGameMode& mode) {
  const BattleTeam team = _battle->LocalPlayer()->Team();
  // Any team other than Swat gets the terror sprite.
  const bool isSwat = team == BattleTeam::Swat;
  _swatSprite->Owner().SetActive(isSwat);
  _terrorSprite->Owner().SetActive(!isSwat);
  _teamNameLocLabel->SetTerm(mode.TermOfTeam(team));
}

void WaitingForEndOfRoundPopup::ShowWinner(const RoundsGameMode& mode) {
  _teamPanel->SetActive(false);  // the task of this round is over
  _winnerTeamPanel->Show(mode.RoundWinnerTeam(), _battle->LocalPlayer()->Team(), false);
  _winnerTeamPanel->Explain(mode.RoundEndReason());
}

// Hides the label if no other round will follow: in the last round, or after a team has won more than half of them.
void WaitingForEndOfRoundPopup::UpdateNextRoundLabel(const RoundsGameMode& mode) {
  const int total = mode.TotalRoundsCount();  // 0: unknown
  const GameScore& score = mode.GameScore();
  const int wins = std::max(score.GetTeamPoints(BattleTeam::Swat), score.GetTeamPoints(BattleTeam::Terror));
  // With 10 rounds, 5 wins give 2 * 5 <= 10 and the label stays, since the other team can still
  // draw level. 6 wins give 12 > 10 and hide it. Round 10 of 10 hides it whatever the points.
  _nextRoundLabel->SetActive(total == 0 || (mode.CurrentRound() < total && 2 * wins <= total));
}

void WaitingForEndOfRoundPopup::UpdateSpectateArrowsButtons() {
  const BattleCameraManager* const cameras = _battle->BattleCameraController();
  // The click handlers use the camera manager without a null check and rely on the arrows being
  // disabled here when there is none.
  const bool canSpectate = cameras && cameras->canSpectate();
  _leftBtn->SetInteractable(canSpectate);
  _rightBtn->SetInteractable(canSpectate);
}

void WaitingForEndOfRoundPopup::OnLeftBtnClicked() {
  _battle->BattleCameraController()->PrevPlayer();
}

void WaitingForEndOfRoundPopup::OnRightBtnClicked() {
  _battle->BattleCameraController()->NextPlayer();
}
