#pragma once

#include <string>
#include <vector>

#include "engine/ui/List.h"
#include "game/uikit/views/RewardLook.h"

class ItemCardView;
namespace engine {
class Image;
class ScrollView;
class Text;
}  // namespace engine

// `Reached`: the player has enough points, but there is no reward here, or an earlier one must be claimed first.
ENGINE_ENUM(StepState, uint8_t, Locked, Reached, Ready, Taken);

// A step of a track: a reward or a league, and what it takes to reach it.
struct TrackStep {
  RewardLook look;
  std::string threshold;  // the text below the tile: the trophies or points that the step needs
  StepState state = StepState::Locked;
  float progress = 0;  // fraction (0 to 1) covered from the previous step to this one
  int trophies = 0;    // the player's trophies if they lie between the previous step and this one, otherwise 0
};

// Scrolls a horizontal list so that one of its parts is in the middle.
class TrackScroll : public engine::Component {
 public:
  void ShowInMiddle(engine::SceneObject& part);
  static void Describe(engine::ClassBuilder<TrackScroll>& is);

 private:
  engine::Routine Scroll(engine::Ref<engine::SceneObject> part);

  engine::Ref<engine::ScrollView> _scroll;
};

// The marker on a tile's progress bar that shows how many trophies the player has.
class WayToGloryProgressHandle : public engine::Component {
 public:
  void Initialization(int trophies, float progress);
  void Hide() { Owner().SetActive(false); }
  static void Describe(engine::ClassBuilder<WayToGloryProgressHandle>& is);

 private:
  engine::Ref<engine::Image> _trophiesGlow;
  engine::Ref<engine::Text> _trophiesCountsText;
};

class StepTileView : public engine::Component {
 public:
  void Fill(const TrackStep& step, engine::Callback<> onClicked);
  void SetSelected(bool isSelected);
  void OnClicked() { _onClicked(); }
  static void Describe(engine::ClassBuilder<StepTileView>& is);

 private:
  engine::Ref<ItemCardView> _tile;
  engine::Ref<engine::Text> _threshold;  // may be missing, like _bar
  engine::Ref<engine::Image> _bar;
  engine::Ref<engine::SceneObject> _ready, _taken, _locked;
  engine::Ref<WayToGloryProgressHandle> _progressHandle;  // may be missing
  engine::Callback<> _onClicked;
};

// A scrolling row of step tiles (template "Menu/StepTrack"), for levels, leagues and reward tracks.
//
//   _track->Fill(steps, {this, &GloryWindow::OnStepClicked});
//   _track->Select(current);
class StepTrack : public engine::Component {
 public:
  void Fill(const std::vector<TrackStep>& steps, const engine::Callback<int>& onClicked);
  // Highlights the step with this index and scrolls it into the middle. -1: no step.
  void Select(int index);
  std::vector<StepTileView*> Tiles() const;  // one per step, also while the track itself is hidden
  void OnEnable() override { Select(_selected); }
  static void Describe(engine::ClassBuilder<StepTrack>& is);

 private:
  engine::ListOf<StepTileView> _content;
  engine::Ref<TrackScroll> _scroll;
  int _selected = -1;
};
