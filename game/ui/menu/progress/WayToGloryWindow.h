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

// A league's badge with its name.
class LeagueBadgeView : public engine::Component {
 public:
  void Fill(const League* league);  // hidden without one
  void ShowSpan(bool isShown);      // where it may take room from the name
  static void Describe(engine::ClassBuilder<LeagueBadgeView>& is);

 private:
  engine::Ref<engine::Image> _icon;
  engine::Ref<engine::Text> _span;           // from which trophies to which; may be missing
  engine::Ref<engine::LocalisedText> _name;  // this and the trophies may be missing
  engine::Ref<engine::Text> _trophies;       // from which on
};

// The way from this league to the next one, and a mark for a reward that waits: for the window's head and the lobby.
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

// A league above those steps that lie in it. It slides with them, waits at the left edge while there are more of them,
// and makes way for the next one.
class WayToGloryLeaguePanel : public engine::Component {
 public:
  void Init(const League* league, const StepTileView& first, const StepTileView& last);
  void OnLateFrame() override;
  static void Describe(engine::ClassBuilder<WayToGloryLeaguePanel>& is);

 private:
  engine::Ref<LeagueBadgeView> _league;
  engine::Ref<engine::CanvasGroup> _mainObject;
  engine::Ref<engine::Image> _line;
  engine::Ref<engine::UiRect> _first, _last;
  float _fadeWidth = 100;
};

// Every reward that trophies bring. The next one that is reached is taken with a click.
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
