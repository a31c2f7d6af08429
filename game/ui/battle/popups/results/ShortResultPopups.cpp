/*
 * Fills the short popups that appear over the map when a battle or a round ends. The two battle
 * popups first let their common base set the lifetime, the outcome and the trophies, and then add
 * their own part: the points of both teams, or the best players. The round popup shares only the
 * timed base and shows who won and why. All of them read the score once, when they are filled, and
 * do not follow later changes.
 */
#include "game/ui/battle/popups/results/ShortResultPopups.h"

#include "engine/base/Format.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "game/battle/modes/score/GameScore.h"
#include "game/profile/user/LocalUser.h"
#include "game/ui/battle/panels/PlayerText.h"
#include "game/ui/battle/popups/BattleOutcome.h"
#include "game/ui/battle/popups/results/ResultTabs.h"
#include "game/ui/battle/popups/scores/TabScorePopupScrollItemV2.h"
#include "game/ui/battle/widgets/TeamViewPanelV2.h"
#include "game/ui/battle/widgets/VisitCard.h"

using namespace engine;

ENGINE_DESCRIBE(BattleShortResultPopup) {
  is.Base<TimedPopup>();
  is.Fields<&BattleShortResultPopup::_outcome, &BattleShortResultPopup::_trophiesLabel>();
}

void BattleShortResultPopup::Fill(const GameScore& gameScore, float lifeTime) {
  SetLifeTime(lifeTime);
  _outcome->Fill(gameScore);
  // Trophies come with the premium factor already applied. If the server's results lack the local
  // player, the value is 0 and the label is hidden.
  _trophiesLabel->SetRewardValue(GetTrophiesWon(gameScore).value_or(0));
}

ENGINE_DESCRIBE(TMBattleShortResultPopupV2) {
  is.Base<BattleShortResultPopup>();
  is.Fields<&TMBattleShortResultPopupV2::_myView, &TMBattleShortResultPopupV2::_enemyView>();
}

void TMBattleShortResultPopupV2::Fill(const GameScore& gameScore, float lifeTime) {
  BattleShortResultPopup::Fill(gameScore, lifeTime);
  // The views are assigned by side, not by colour: the player's own team is always in _myView, and
  // the other view gets the opposite team.
  const BattleTeam own = BattleOutcome::OwnTeam(gameScore), enemy = ScoreTeam::GetOpositeTeamColor(own);
  _myView->Fill(own == BattleTeam::Swat, true, gameScore.GetTeamPoints(own));
  _enemyView->Fill(enemy == BattleTeam::Swat, false, gameScore.GetTeamPoints(enemy));
}

ENGINE_DESCRIBE(DMBattleShortResultPopupPlayerItemV2) {
  using I = DMBattleShortResultPopupPlayerItemV2;
  is.Fields<&I::_nameLabel, &I::_killsCountLabel, &I::_cardTex, &I::_stageSprite>();
}

void DMBattleShortResultPopupPlayerItemV2::Fill(const ScorePlayer& sp) {
  _nameLabel->SetText(PlayerText::Name(sp.UserName));
  _killsCountLabel->SetText(ToText(sp.Kills));
  ShowVisitCard(*_cardTex, sp.CardID);
  ShowWeaponOutline(*_stageSprite, sp.GunGameWeaponID);
}

ENGINE_DESCRIBE(DMBattleShortResultPopupV2) {
  is.Base<BattleShortResultPopup>();
  is.Fields<&DMBattleShortResultPopupV2::_players, &DMBattleShortResultPopupV2::_own>();
}

void DMBattleShortResultPopupV2::Fill(const GameScore& gameScore, float lifeTime) {
  BattleShortResultPopup::Fill(gameScore, lifeTime);
  // Takes only the first team, so the score must have at least one. It asks for as many players as
  // the popup has places, but a small battle may give fewer.
  const auto best = gameScore.Teams().front().GetBestPlayers(_players.size());
  for (size_t place = 0; place < _players.size(); ++place) {
    _players[place]->Owner().SetActive(place < best.size());
    // Places beyond the found players are hidden and must not be read from the list. With three
    // places and two players, the third stays empty.
    if (place >= best.size()) continue;
    _players[place]->Fill(*best[place]);
  }
  const ScorePlayer* const own = gameScore.GetPlayer(LocalUser::UserID());
  // The own line appears only if the player is not among the places above: with three places,
  // position 3 is not repeated and position 4 is. The size is cast to int to keep the comparison
  // signed.
  const bool isBelow = own && own->Position > static_cast<int>(_players.size());
  _own->Owner().SetActive(isBelow);
  if (isBelow) _own->Fill(*own);
}

ENGINE_DESCRIBE(CS_TDMComplexRoundResultPopup) {
  is.Base<TimedPopup>();
  is.Fields<&CS_TDMComplexRoundResultPopup::_resultLocalizeLabel, &CS_TDMComplexRoundResultPopup::_reasonLabel>();
}

void CS_TDMComplexRoundResultPopup::Init(BattleTeam localPlayerTeam, BattleTeam winnerTeam, std::string_view why,
                                         float lifeTimeSec) {
  SetLifeTime(lifeTimeSec);
  _reasonLabel->Owner().SetActive(!why.empty());
  // The reason is a localisation term, not finished text. Without one, the whole label is hidden.
  if (!why.empty()) _reasonLabel->SetTerm(why);
  // The draw has to be tested first. Otherwise a local player whose team is None would match the
  // winner None and be told that he won.
  _resultLocalizeLabel->SetTerm(winnerTeam == BattleTeam::None  ? "Battlescreens/txtDraw"
                                : localPlayerTeam == winnerTeam ? "Battlescreens/txtYouWon"
                                                                : "Battlescreens/txtYouLose");
}
