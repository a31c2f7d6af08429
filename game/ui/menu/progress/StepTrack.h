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

// One that is reached has nothing to take, or waits for one before it.
ENGINE_ENUM(StepState, uint8_t, Locked, Reached, Ready, Taken);

// Something that a player works towards.
struct TrackStep {
  RewardLook look;
  std::string threshold;  // what it takes, as it is written below it
  StepState state = StepState::Locked;
  float progress = 0;  // the way here from the step before, from 0 to 1
  int trophies = 0;    // the player's, which stand at the end of that; 0: he is elsewhere
};

// Scrolls sideways to one of its parts.
class TrackScroll : public engine::Component {
 public:
  void ShowInMiddle(engine::SceneObject& part);
  static void Describe(engine::ClassBuilder<TrackScroll>& is);

 private:
  engine::Routine Scroll(engine::Ref<engine::SceneObject> part);

  engine::Ref<engine::ScrollView> _scroll;
};

// Stands where the player is on his way to a step, with his trophies.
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
  engine::Ref<engine::Text> _threshold;  // this and the bar may be missing
  engine::Ref<engine::Image> _bar;
  engine::Ref<engine::SceneObject> _ready, _taken, _locked;
  engine::Ref<WayToGloryProgressHandle> _progressHandle;  // may be missing
  engine::Callback<> _onClicked;
};

// A row of them that scrolls: "Menu/StepTrack". Levels, the way to glory, passes and events show theirs in one.
//
//   _track->Fill(steps, {this, &GloryWindow::OnStepClicked});
//   _track->Select(current);
class StepTrack : public engine::Component {
 public:
  void Fill(const std::vector<TrackStep>& steps, const engine::Callback<int>& onClicked);
  // Marks it, and brings it into the middle. -1: none.
  void Select(int index);
  std::vector<StepTileView*> Tiles() const;
  void OnEnable() override { Select(_selected); }
  static void Describe(engine::ClassBuilder<StepTrack>& is);

 private:
  engine::ListOf<StepTileView> _content;
  engine::Ref<TrackScroll> _scroll;
  int _selected = -1;
};
