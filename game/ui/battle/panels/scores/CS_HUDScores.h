#pragma once

#include "engine/ui/List.h"
#include "game/ui/battle/panels/scores/HUDScoresV2.h"

class GameScore;
struct ScorePlayer;

// One fighter of a team: his visit card with a frame in his team's colour, crossed out while he is dead.
class TeamPlayersItem : public engine::Component {
 public:
  void Fill(const ScorePlayer& player, bool isOwn);
  static void Describe(engine::ClassBuilder<TeamPlayersItem>& is);

 private:
  engine::Ref<engine::SceneObject> _goAlive, _goDead;
  engine::Ref<engine::Image> _cardTex, _frameTex;
  engine::Color _blueTeamLabelColor = engine::Color::FromBytes(0x4C, 0xC3, 0xFF),
                _yellowTeamLabelColor = engine::Color::FromBytes(0xF4, 0xC8, 0x57), _playerColor{1, 1, 1, 1};
};

// The score panel for modes with a shop, with or without rounds. Below the points of each team are its fighters, with
// the best one next to the clock.
class CS_HUDScores : public HUDBombScoresV2 {
 public:
  void Init(IBattle& battle) override;
  void UpdateScores() override;
  void UpdateTimer() override;
  void FillPlayers(const GameScore& score, BattleTeam mine);

  static void Describe(engine::ClassBuilder<CS_HUDScores>& is);

 private:
  engine::ListOf<TeamPlayersItem> _myTeamListGrid, _enemyTeamListGrid;
  bool _isStale = false;
};
using CS_HUDBombScores = CS_HUDScores;
using CS_HUDTDMScores = CS_HUDScores;
