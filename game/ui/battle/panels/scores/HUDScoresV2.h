#pragma once

#include "game/ui/battle/panels/scores/BaseHUDScoresV2.h"

class TeamViewPanelV2;
namespace engine {
class Image;
}  // namespace engine

// The points of two teams, the player's own at the left.
class HUDScoresV2 : public BaseHUDScoresV2 {
 public:
  struct Side {
    BattleTeam team;
    int points;
  };
  virtual void Fill(const Side& mine, const Side& enemy, int fragLimit);
  void UpdateScores() override;

  static void Describe(engine::ClassBuilder<HUDScoresV2>& is);

 private:
  engine::Ref<TeamViewPanelV2> _myTeamView, _enemyTeamView;
};

// With a bar for each team: how near it is to winning.
class HUDControlPointScoresV2 : public HUDScoresV2 {
 public:
  void Fill(const Side& mine, const Side& enemy, int fragLimit) override;
  static void Describe(engine::ClassBuilder<HUDControlPointScoresV2>& is);

 private:
  engine::Ref<engine::Image> _blueTeamProgressBar, _redTeamProgressBar;
};
