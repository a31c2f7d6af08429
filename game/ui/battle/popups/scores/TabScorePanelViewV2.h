#pragma once

#include "engine/base/Event.h"
#include "engine/ui/List.h"
#include "game/core/types/BattleTeam.h"
#include "game/ui/battle/popups/scores/TabScorePopupScrollItemV2.h"

class GameScore;
class GunGameGameMode;
class TeamViewPanelV2;
struct RoomSettingsResponse;
namespace engine {
class LocalisedText;
}

// The score table of a battle, sorted like the scoreboard and updated with it. Also names the mode and the map.
class TabScorePanelViewV2 : public engine::Component {
 public:
  void Init(GameScore& score, const RoomSettingsResponse& roomSettings);

  void OnLateFrame() override;
  static void Describe(engine::ClassBuilder<TabScorePanelViewV2>& is);

 protected:
  using Rows = engine::ListOf<TabScorePopupScrollItemV2>;
  virtual void Fill(const GameScore& /*score*/) {}
  static void FillPlayersList(const GameScore& gs, const Rows& grid, BattleTeam team);
  void Refill() { _isStale = true; }  // updates the rows once per frame, because a kill changes several of them

 private:
  static std::string ModeAndMapLine(const RoomSettingsResponse& room);

  engine::Ref<engine::Text> _gameMode_MapName_Label;
  engine::Ref<GameScore> _score;
  engine::Subscriptions _changes;
  bool _isStale = false;
};

// One list, for modes without teams.
class DMTabScorePanelViewV2 : public TabScorePanelViewV2 {
 public:
  static void Describe(engine::ClassBuilder<DMTabScorePanelViewV2>& is);

 protected:
  void Fill(const GameScore& score) override;
  Rows _grid;
};

// The score table of a gun game. Also shows each player's current weapon.
class GGTabScorePanelViewV2 : public DMTabScorePanelViewV2 {
 public:
  void SetMode(const GunGameGameMode& mode);
  static void Describe(engine::ClassBuilder<GGTabScorePanelViewV2>& is);

 private:
  void Fill(const GameScore& score) override;
  engine::Ref<const GunGameGameMode> _mode;
};

// Two lists. The blue one is always the local player's team.
class TMTabScorePanelViewV2 : public TabScorePanelViewV2 {
 public:
  static void Describe(engine::ClassBuilder<TMTabScorePanelViewV2>& is);

 private:
  void Fill(const GameScore& score) override;

  engine::Ref<engine::LocalisedText> _blueTeamNameLoc, _redTeamNameLoc;
  Rows _blueTeamListGrid, _redTeamListGrid;
  engine::Ref<TeamViewPanelV2> _myView, _enemyView;
};
