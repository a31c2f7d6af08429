#pragma once

#include <array>
#include <optional>

#include "game/ui/battle/panels/scores/BaseHUDScoresV2.h"

class TeamViewPanelV2;
namespace engine {
class Image;
class Text;
}  // namespace engine

// The points of two teams. The player's own team is on the left.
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

// The score panel for the bomb modes. Shows the rounds that each team has won, and below them its living players. The
// clock counts down to the explosion once the bomb is planted. Between two rounds, the panel shows the number of the
// round instead of the clock.
class HUDBombScoresV2 : public HUDScoresV2 {
 public:
  enum class ViewState : uint8_t { Timer, Bomb, RoundsProgress };
  void SetViewState(ViewState view);
  void FillRounds(int round, int totalRounds);
  void FillAlivePlayers(int mine, int enemies, int playersPerTeam);

  void UpdateTimer() override;
  static void Describe(engine::ClassBuilder<HUDBombScoresV2>& is);

 private:
  engine::Ref<engine::SceneObject> _timerPanel, _bombPanel, _roundsProgressPanel;
  engine::Ref<engine::Text> _roundsProgress;
  engine::Ref<engine::SceneObject> _blueTeamAlivePlayers,
      _redTeamAlivePlayers;  // one mark for each player that the room has space for
  std::optional<std::array<int, 3>> _shownPlayers;
};

// The points of two teams, with a bar for each. A bar is full when its team wins.
class HUDControlPointScoresV2 : public HUDScoresV2 {
 public:
  void Fill(const Side& mine, const Side& enemy, int fragLimit) override;
  static void Describe(engine::ClassBuilder<HUDControlPointScoresV2>& is);

 private:
  engine::Ref<engine::Image> _blueTeamProgressBar, _redTeamProgressBar;
};
