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

// A player in a league's table. A click opens the profile; the gear button opens LeagueUserActionPopupV2.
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
  engine::Ref<engine::SceneObject> _gearBtn;  // hidden for the local player
  engine::Ref<LeagueBadgeView> _league;       // only on the local player's separate row; may be null
  UserRating _userRating;
};

// Shows all leagues, the best players of the selected league, and the local player's place.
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

// Lets the player choose between the rankings of players and of clans.
class RatingSelectionV2 : public WindowBaseV2 {
 public:
  void OnTopPlayersBtnClicked();
  void OnTopClansBtnClicked();
  void OnEnable() override;
  static void Describe(engine::ClassBuilder<RatingSelectionV2>& is);

 private:
  engine::Ref<ButtonWithLimitedAccessV2> _openTopClansBtn;
};
