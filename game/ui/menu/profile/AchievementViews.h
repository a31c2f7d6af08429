#pragma once

#include <string>
#include <vector>

#include "engine/ui/List.h"
#include "game/progression/achievements/AchievementManager.h"
#include "game/ui/menu/frame/WindowBaseV2.h"
#include "game/uikit/PopupInfoV2.h"

class ItemCardView;
namespace engine {
class CanvasGroup;
class Image;
class LocalisedText;
class Text;
}  // namespace engine

// An achievement with how far the player is, and its reward: "Menu/AchievementRow".
class AchievementsTabItemViewV2 : public engine::Component {
 public:
  void Fill(const Achievement& achievement, bool markNew, engine::Callback<int> onTake);
  void OnTakeRewardClicked() { _onTake(_achievement); }
  static void Describe(engine::ClassBuilder<AchievementsTabItemViewV2>& is);

 private:
  engine::Ref<engine::CanvasGroup> _body;
  engine::Ref<engine::Image> _icon, _progress;
  engine::Ref<engine::LocalisedText> _name, _description, _needLevel;
  engine::Ref<engine::Text> _value;
  engine::Ref<ItemCardView> _reward;
  engine::Ref<engine::SceneObject> _progressBar;                               // while he is on his way
  engine::Ref<engine::SceneObject> _takeBtn, _takenState, _lockedState, _new;  // the first: while it can be taken
  engine::Callback<int> _onTake;
  int _achievement = 0;
};

// Rows of them, whose rewards are taken in place: "Menu/AchievementList".
class AchievementsListView : public engine::Component {
 public:
  // `refill` is to fill it again: something has been taken, or was refused.
  void Fill(const std::vector<const Achievement*>& achievements, bool markNew, engine::Callback<> refill);
  static void Describe(engine::ClassBuilder<AchievementsListView>& is);

 private:
  void OnTake(int achievement);

  engine::ListOf<AchievementsTabItemViewV2> _grid;
  engine::Callback<> _refill;
};

// The rewards that wait when the menu opens. It closes with the last one.
class CompleteAchievementsPopupV2 : public PopupInfoV2 {
 public:
  static constexpr PopupType kType = PopupType::CompleteAchievmentsPopup;

  void OnCloseBtnClicked() override { Destroy(); }
  void OnEnable() override;
  static void Describe(engine::ClassBuilder<CompleteAchievementsPopupV2>& is);

 private:
  void Fill();

  engine::Ref<AchievementsListView> _grid;
};

// New medals, one after the other. Each is the player's when he has seen it.
class NewMedalPopupV2 : public PopupInfoV2 {
 public:
  static constexpr PopupType kType = PopupType::NewMedalPopup;

  void OnContinueBtnClicked();
  void OnCloseBtnClicked() override { OnContinueBtnClicked(); }
  void OnCreate() override;
  void OnEnable() override;
  static void Describe(engine::ClassBuilder<NewMedalPopupV2>& is);

 private:
  void Fill();

  engine::Ref<engine::LocalisedText> _achNameLocLabel, _description;
  engine::Ref<engine::Image> _medalTexture;
  std::vector<int> _queue;  // of achievements
};

// All achievements in the quests' window: first what can be taken, then what the player works towards.
class GEAchievementsPanel : public engine::Component {
 public:
  void OnEnable() override { Rebuild(); }
  static void Describe(engine::ClassBuilder<GEAchievementsPanel>& is);

 private:
  void Rebuild();

  engine::Ref<AchievementsListView> _grid;
};

// The same in a window of its own, with what is done on a page of its own.
class AchievementsWindowV2 : public WindowBaseV2 {
 public:
  void OnEnable() override { Fill(); }
  static void Describe(engine::ClassBuilder<AchievementsWindowV2>& is);

 private:
  void Fill();

  engine::Ref<AchievementsListView> _current, _complete;
};
