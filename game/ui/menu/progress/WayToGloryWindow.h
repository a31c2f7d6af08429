#pragma once

#include "engine/ui/List.h"
#include "game/progression/tracks/WayToGloryManager.h"
#include "game/ui/menu/frame/WindowBaseV2.h"

class SmallNotificationViewV2;
class StepTileView;
class StepTrack;
struct League;
namespace engine {
class CanvasGroup;
class Image;
class LocalisedText;
class Text;
}  // namespace engine

// The badge of a league, with its name and range of trophies.
class LeagueBadgeView : public engine::Component {
 public:
  void Fill(const League* league);     // hides the badge if null
  void ShowTrophyRange(bool isShown);  // hide the range if there is only space for the name
  static void Describe(engine::ClassBuilder<LeagueBadgeView>& is);

 private:
  engine::Ref<engine::Image> _icon;
  engine::Ref<engine::Text> _span;           // league's range of trophies; may be missing
  engine::Ref<engine::LocalisedText> _name;  // may be missing, like `_trophies`
  engine::Ref<engine::Text> _trophies;       // lowest number of trophies in the league
};

// Progress from the player's league to the next one, with a mark for unclaimed rewards. Used by the window and the
// lobby.
class WayToGloryLobbyPanel : public engine::Component {
 public:
  void Init();
  void OnCreate() override;
  void OnEnable() override { Init(); }
  static void Describe(engine::ClassBuilder<WayToGloryLobbyPanel>& is);

 private:
  engine::Ref<LeagueBadgeView> _currentLeague, _nextLeague;
  engine::Ref<engine::Text> _trophiesCount;
  engine::Ref<engine::Image> _progress;
  engine::Ref<engine::SceneObject> _doneNotifications;  // may be missing
};

// The header above the steps that belong to a league. It scrolls with them, but stays at the left edge while some of
// them are visible.
class WayToGloryLeaguePanel : public engine::Component {
 public:
  void Init(const League* league, const StepTileView& first, const StepTileView& last);
  void OnLateFrame() override;
  static void Describe(engine::ClassBuilder<WayToGloryLeaguePanel>& is);

 private:
  void SetBonusValue(int league);  // 0: no league

  engine::Ref<LeagueBadgeView> _league;
  engine::Ref<engine::SceneObject> _bonusGo;
  engine::Ref<engine::Text> _bonusCupsValue, _bonusMoneyValue;
  engine::Ref<engine::CanvasGroup> _mainObject;
  engine::Ref<engine::Image> _line;
  engine::Ref<engine::UiRect> _first, _last;
  float _fadeWidth = 100;
};

// All rewards for trophies. A click claims the next one if the player has reached it.
class WayToGloryWindow : public WindowBaseV2 {
 public:
  void OnEnable() override;
  static void Describe(engine::ClassBuilder<WayToGloryWindow>& is);

 private:
  void Fill();
  void OnGloryItemClicked(int index);

  void FillLeagues();
  void FillHeaders();

  engine::Ref<StepTrack> _grid, _leagues;
  engine::ListOf<WayToGloryLeaguePanel> _leaguePanelContainer;
  engine::Ref<WayToGloryLobbyPanel> _league;
};
