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

// An achievement with the player's progress and its reward (template "Menu/AchievementRow").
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
  engine::Ref<engine::SceneObject> _progressBar;                         // hidden for locked and claimed achievements
  engine::Ref<engine::SceneObject> _takeBtn, _takenState, _lockedState;  // at most one is shown
  engine::Ref<engine::SceneObject> _new;
  engine::Callback<int> _onTake;
  int _achievement = 0;
};

// A list of achievements in which the player claims the rewards (template "Menu/AchievementList").
class AchievementsListView : public engine::Component {
 public:
  // `refill` is called after each claim, successful or not. It must call Fill again.
  void Fill(const std::vector<const Achievement*>& achievements, bool markNew, engine::Callback<> refill);
  static void Describe(engine::ClassBuilder<AchievementsListView>& is);

 private:
  void OnTake(int achievement);

  engine::ListOf<AchievementsTabItemViewV2> _grid;
  engine::Callback<> _refill;
};

// Lists the rewards that can be claimed when the menu opens. Closes after the last one.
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

// Shows new medals one after the other. The player gets each medal when he continues.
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
  std::vector<int> _queue;  // ids of achievements
};

// All achievements, in the quests window. Those with a reward to claim come first.
class GEAchievementsPanel : public engine::Component {
 public:
  void OnEnable() override { Rebuild(); }
  static void Describe(engine::ClassBuilder<GEAchievementsPanel>& is);

 private:
  void Rebuild();

  engine::Ref<AchievementsListView> _grid;
};

// All achievements in a separate window, with two tabs for open and claimed achievements.
class AchievementsWindowV2 : public WindowBaseV2 {
 public:
  void OnEnable() override { Fill(); }
  static void Describe(engine::ClassBuilder<AchievementsWindowV2>& is);

 private:
  void Fill();

  engine::Ref<AchievementsListView> _current, _complete;
};
