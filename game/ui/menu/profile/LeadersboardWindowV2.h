#pragma once

#include "engine/ui/List.h"
#include "game/progression/ladders/LeagueManager.h"
#include "game/ui/menu/frame/WindowBaseV2.h"

class ButtonWithLimitedAccessV2;
class LeagueBadgeView;
class PlayerRowView;
class StepTrack;
namespace engine {
class Graphic;
class LocalisedText;
class Text;
}  // namespace engine

// A player of a league's table. A click opens his profile, and the gear what else can be done.
class LeaguesTabPlayerItemV2 : public engine::Component {
 public:
  void Fill(const UserRating& user, const League* league);
  void OnInspectUserBtnCicked();
  void OnGearBtnClicked();
  static void Describe(engine::ClassBuilder<LeaguesTabPlayerItemV2>& is);

 private:
  engine::Ref<engine::Text> _placeLabel;
  engine::Ref<engine::LocalisedText> _levelLabel;
  engine::Ref<PlayerRowView> _row;
  std::vector<engine::Ref<engine::Graphic>> _inLeagueColor;
  engine::Ref<engine::SceneObject> _gearBtn;  // not beside the player himself
  engine::Ref<LeagueBadgeView> _league;       // of the own row
  UserRating _userRating;
};

// The leagues, with the best players of the one that is selected, and the player's own place.
class LeadersboardWindowV2 : public WindowBaseV2 {
 public:
  void OnEnable() override;
  static void Describe(engine::ClassBuilder<LeadersboardWindowV2>& is);

 private:
  void FillLeagues();
  void SelectLeague(int index);

  engine::Ref<StepTrack> _leagues;
  engine::Ref<LeagueBadgeView> _selectedLeague;
  engine::Ref<engine::LocalisedText> _playersCount;
  engine::ListOf<LeaguesTabPlayerItemV2> _playersGrid;
  engine::Ref<LeaguesTabPlayerItemV2> _localPlayerItem;
  engine::Ref<engine::SceneObject> _waiting;
  int _selected = -1;
};

// The choice between the tables of players and of clans.
class RatingSelectionV2 : public WindowBaseV2 {
 public:
  void OnTopPlayersBtnClicked();
  void OnTopClansBtnClicked();
  void OnEnable() override;
  static void Describe(engine::ClassBuilder<RatingSelectionV2>& is);

 private:
  engine::Ref<ButtonWithLimitedAccessV2> _openTopClansBtn;
};
