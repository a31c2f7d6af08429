#pragma once

#include <array>
#include <optional>

#include "game/ui/battle/panels/scores/BaseHUDScoresV2.h"

class TeamViewPanelV2;
namespace engine {
class Image;
class Text;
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

// For the rounds about a bomb. Below the rounds that each team has won are its living; the clock counts down to the
// explosion, and between two rounds it says which one it is.
class HUDBombScoresV2 : public HUDScoresV2 {
 public:
  enum class ViewState : uint8_t { Timer, Bomb, RoundsProgress };
  void SetViewState(ViewState view);
  void FillRounds(int round, int totalRounds);
  void FillAlivePlayers(int mine, int enemies, int ofEach);

  void UpdateTimer() override;
  static void Describe(engine::ClassBuilder<HUDBombScoresV2>& is);

 private:
  engine::Ref<engine::SceneObject> _timerPanel, _bombPanel, _roundsProgressPanel;
  engine::Ref<engine::Text> _roundsProgress;
  engine::Ref<engine::SceneObject> _blueTeamAlivePlayers,
      _redTeamAlivePlayers;  // a mark for each place, the enemy's red
  std::optional<std::array<int, 3>> _shownPlayers;
};

// With a bar for each team: how near it is to winning.
class HUDControlPointScoresV2 : public HUDScoresV2 {
 public:
  void Fill(const Side& mine, const Side& enemy, int fragLimit) override;
  static void Describe(engine::ClassBuilder<HUDControlPointScoresV2>& is);

 private:
  engine::Ref<engine::Image> _blueTeamProgressBar, _redTeamProgressBar;
};
