#include "game/ui/battle/panels/scores/HUDScoresV2.h"

#include "engine/ui/Image.h"
#include "game/battle/contracts/IBattle.h"
#include "game/battle/contracts/IFirstLookBattlePlayer.h"
#include "game/battle/modes/score/GameScore.h"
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
  // One who has no side yet sees Swat at the left.
  const BattleTeam mine = Battle().LocalPlayer()->Team() == BattleTeam::Terror ? BattleTeam::Terror : BattleTeam::Swat;
  const BattleTeam enemy = score.Teams().size() == 1 ? mine : ScoreTeam::GetOpositeTeamColor(mine);
  Fill({mine, score.GetTeamPoints(mine)}, {enemy, score.GetTeamPoints(enemy)}, FragLimit());
}

void HUDScoresV2::Fill(const Side& mine, const Side& enemy, int /*fragLimit*/) {
  _myTeamView->Fill(mine.team == BattleTeam::Swat, true, mine.points);
  _enemyTeamView->Fill(enemy.team == BattleTeam::Swat, false, enemy.points);
}

void HUDControlPointScoresV2::Fill(const Side& mine, const Side& enemy, int fragLimit) {
  HUDScoresV2::Fill(mine, enemy, fragLimit);
  const auto limit = static_cast<float>(std::max(fragLimit, 1));
  _blueTeamProgressBar->SetFillAmount(static_cast<float>(mine.points) / limit);
  _redTeamProgressBar->SetFillAmount(static_cast<float>(enemy.points) / limit);
}
