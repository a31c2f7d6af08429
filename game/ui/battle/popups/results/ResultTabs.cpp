/*
 * Fills the tabs of the detailed results: the score table, the rewards, and the comparison of
 * original and multiplied amounts. The rewards arrive already summed and without premium; the
 * rewards tab derives the premium amounts from them and hands each view the set that it needs.
 * Trophies take a separate path through GetTrophiesWon, which reads the server's results and
 * applies the premium factor itself, so its result must not be multiplied again.
 */
#include "game/ui/battle/popups/results/ResultTabs.h"

#include "engine/base/Log.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "game/battle/config/BattleServerConfigsController.h"
#include "game/battle/modes/score/GameScore.h"
#include "game/maps/settings/RoomSettings.h"
#include "game/net/battle/state/Scores.h"
#include "game/profile/user/LocalUser.h"
#include "game/progression/ladders/LeagueManager.h"
#include "game/ui/battle/popups/BattleOutcome.h"
#include "game/ui/battle/popups/results/BattleResultProgresItem.h"
#include "game/ui/battle/popups/results/ResultOffers.h"
#include "game/ui/battle/popups/scores/TabScorePanelViewV2.h"
#include "game/uikit/SpriteAtlasCache.h"
#include "game/uikit/UIUtils.h"

using namespace engine;

std::optional<int> GetTrophiesWon(const GameScore& gameScore) {
  if (!gameScore.HaveBattleResultsData(LocalUser::UserID())) return std::nullopt;
  // The factor is looked up only for players with premium. If there is no entry, or its factor is
  // not positive, the trophies are multiplied by 1.
  const RewardData* const koefs =
      LocalUser::HavePremium() ? BattleServerConfigsController::RewardsConfig().GetReward(RewardType::KoefPremium)
                               : nullptr;
  // The cast drops the fraction: 7 trophies with a factor of 1.5 are 10.5 and give 10.
  return static_cast<int>(gameScore.GetBattleResultsData(LocalUser::UserID())->Trophies *
                          (koefs && koefs->Trophie > 0 ? koefs->Trophie : 1));
}

// --- The table

ENGINE_DESCRIBE(BattleResultsScoresTabV2) {
  using T = BattleResultsScoresTabV2;
  is.Fields<&T::_outcome, &T::_tmPanel, &T::_dmPanel, &T::_ggPanel>();
}

void BattleResultsScoresTabV2::Fill(GameScore& gameScore, const RoomSettingsResponse& roomSettings) {
  // Changes the players in the score itself, which is why the score is not const here. It has to
  // happen before the panel reads them in Init.
  for (const ScoreTeam& team : gameScore.Teams()) {
    for (const auto& player : team.Players()) player->IsDead = false;
  }
  // The order must match the indices below: 0 for gun game, 1 for a single team, 2 for everything
  // else. Gun game is tested first, so it gets its own table even if it has one team.
  TabScorePanelViewV2* const panels[] = {_ggPanel.Get(), _dmPanel.Get(), _tmPanel.Get()};
  TabScorePanelViewV2* const chosen = panels[roomSettings.GameMode == GameModeType::GUN_GAME ? 0
                                             : gameScore.Teams().size() == 1                 ? 1
                                                                                             : 2];
  for (TabScorePanelViewV2* const panel : panels) panel->Owner().SetActive(panel == chosen);
  chosen->Init(gameScore, roomSettings);
  _outcome->Fill(gameScore);
}

// --- The rewards

ENGINE_DESCRIBE(BattleResultsResultsTabV2) {
  using T = BattleResultsResultsTabV2;
  is.Fields<&T::_outcome, &T::_grid, &T::_middlePanel, &T::_rightPanel, &T::_contentCanvasGroup, &T::_premiumPanel,
            &T::_btnTakeX2GO, &T::_moneyBox, &T::_leagueTex, &T::_leagueNameLoc, &T::_cupsDeltaLabel,
            &T::_progressItem>();
}

// Works with two sets of amounts: the plain ones, and those that premium gives or would give. The
// right panel shows the second set to players without premium as well, as a comparison.
void BattleResultsResultsTabV2::Fill(const GameScore& gameScore, const BattleRewards& rewards,
                                     const RewardData* premiumKoefs) {
  // Only logs; the tab is still filled with what is available.
  if (!gameScore.ContainsPlayer(LocalUser::UserID()))
    Log::Error("ERROR! [BattleResultsResultsTab.Fill] localPlayerScore is null!");
  _outcome->Fill(gameScore);
  FillMedals(rewards.Medals);

  // Guards the dereference of premiumKoefs below. If it is false, all amounts are 0 and their
  // items hide themselves.
  const bool isPaid = premiumKoefs && gameScore.HaveBattleResultsData(LocalUser::UserID());
  const bool hasPremium = isPaid && LocalUser::HavePremium();
  const TotalRewardsValues plain = isPaid ? rewards.Total : TotalRewardsValues();
  const TotalRewardsValues withPremium = isPaid ? plain.WithPremium(*premiumKoefs) : plain;
  _middlePanel->Fill(plain, hasPremium);
  _contentCanvasGroup->SetAlpha(hasPremium ? 0.5f : 1);
  _premiumPanel->SetActive(isPaid);
  _rightPanel->Fill(withPremium);
  // The money box gets the plain gold, without the premium factor.
  _moneyBox->Fill(static_cast<int>(plain.TotalTCur));
  FillLeague();
  // Missing results count as 0 trophies, which hides the label.
  _cupsDeltaLabel->SetRewardValue(GetTrophiesWon(gameScore).value_or(0));
  // The progress uses what the player really earned. With 200 experience and a factor of 1.5 it is
  // 300 for a player with premium and 200 for others.
  _progressItem->Fill(gameScore.LocalPlayerStartData, (hasPremium ? withPremium : plain).TotalExp);
}

void BattleResultsResultsTabV2::FillLeague() {
  // Uses the player's current trophies, not those in the battle's score.
  const League* const league = LeagueManager::Instance().CalculateLeague(LocalUser::Trophies());
  _leagueTex->Owner().SetActive(league);
  if (!league) return;
  _leagueTex->SetSprite(SpriteAtlasCache::Sign(league->IconName()));
  _leagueNameLoc->SetTerm(league->NameTerm());
  _leagueNameLoc->GetComponent<Text>()->SetColor(UIUtils::GetLeagueColor(league->Index));
}

void BattleResultsResultsTabV2::FillMedals(const std::vector<MedalRewardData>& medals) {
  constexpr float kSecondsApart = 0.14f;
  int shown = 0;
  FillList(_grid, std::ssize(medals), [&](int index, BattleResultsMedalItemV2& item) {
    item.Fill(medals[index]);
    // Fill hides medals without an icon, and these take no turn. If the second of three is hidden,
    // the others start at 0 and 0.14 seconds, without a gap.
    if (item.Owner().IsActiveSelf()) item.ArriveAfter(kSecondsApart * shown++);
  });
}

ENGINE_DESCRIBE(BattleResultRewardX2Tab_TotalV2) {
  is.Fields<&BattleResultRewardX2Tab_TotalV2::_newValues, &BattleResultRewardX2Tab_TotalV2::_oldValues>();
}

void BattleResultRewardX2Tab_TotalV2::Fill(const TotalRewardsValues& amounts, float koef) {
  // With a factor of 2, an amount of 50 appears as 100 beside the original 50.
  _newValues->Fill(amounts.Times(koef));
  _oldValues->Fill(amounts);
}
