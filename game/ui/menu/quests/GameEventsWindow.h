#pragma once

#include <vector>

#include "engine/ui/List.h"
#include "game/progression/events/GameEvents.h"
#include "game/ui/menu/frame/WindowBaseV2.h"

class BigPriceViewV2;
class ShopChest;
class StepTrack;
namespace engine {
class Image;
class LocalisedText;
class Text;
}  // namespace engine

// A menu entry of the window: the daily quests, the achievements, or an event group with its remaining time.
class GameEventGroupItemView : public engine::Component {
 public:
  struct Badges {
    bool isNew = false, hasReward = false;
  };
  void Fill(std::string_view nameTerm, Badges badges, engine::Callback<> onClicked);
  void SetTime(const std::string& time);  // hidden if empty
  void SetSelected(bool isSelected) { _activeStateGo->SetActive(isSelected); }
  void OnItemClicked() { _onClicked(); }
  static void Describe(engine::ClassBuilder<GameEventGroupItemView>& is);

 private:
  engine::Ref<engine::LocalisedText> _descLocLabel;
  engine::Ref<engine::Text> _timeLabel;
  engine::Ref<engine::SceneObject> _activeStateGo, _newGroup, _hasUnreward, _timePanel;
  engine::Callback<> _onClicked;
};

// A task of an event with the player's progress. If the task is to buy a chest, the chest is sold here.
class GameEventsItemView : public engine::Component {
 public:
  // `user` is null until the player has joined the event. `isCounting`: whether the player's actions bring points now.
  // If they do not, a task to buy a chest has no buy button.
  void Fill(const GameEventData& event, const UserGameEventGroup* user, bool isCounting);
  void OnBuyBtnClicked();
  void OnInfoBtnClicked();  // shows the possible contents of the chest
  static void Describe(engine::ClassBuilder<GameEventsItemView>& is);

 private:
  engine::Ref<engine::LocalisedText> _descLocParam;
  engine::Ref<engine::Text> _progressBarText, _rewardValueLabel;
  engine::Ref<engine::Image> _progressBar, _chestSprite;
  engine::Ref<engine::SceneObject> _takenStateGo;
  engine::Ref<BigPriceViewV2> _priceView;
  engine::Ref<ShopChest> _chest;
  ChestType _shownChest{};
};

// Shows the daily quests, the achievements, or one of the event groups with its tasks and rewards.
class GameEventsWindow : public WindowBaseV2 {
 public:
  // Opens the window and selects what needs the player's attention: a completed quest, a new event, a reward, or new
  // achievements.
  static void Open();

  // These select a panel. They can be called before the window is shown, or while it is.
  void ShowDailyPanel() { Select(kDailyQuests); }
  void ShowQuestPanel() { Select(kAchievements); }
  void ShowGroupId(int groupId) { Select(groupId); }

  void OnEnable() override;
  void OnDisable() override;
  static void Describe(engine::ClassBuilder<GameEventsWindow>& is);

 private:
  static constexpr int kDailyQuests = 0, kAchievements = -1;  // values of `_selected` other than group ids

  static int GroupToSee();
  void Select(int group);
  void Fill();
  void FillGroup(const GameEventGroupData& group);
  void OnRewardItemClicked(int index);
  void ShowTimes();
  engine::Routine CountDown();

  engine::Ref<engine::SceneObject> _dailyPanel, _achievementsPanel, _eventsPanelGo;
  engine::ListOf<GameEventGroupItemView> _groupGridView;
  engine::ListOf<GameEventsItemView> _eventsGridView;
  engine::Ref<StepTrack> _rewardsGridView;
  engine::Ref<engine::LocalisedText> _groupName;
  engine::Ref<engine::Text> _progressLabel, _timer;
  std::vector<int> _groups;  // ids in the order of the menu entries
  int _selected = kDailyQuests;
  bool _isCounting = false;  // whether the selected event was counting actions when the window was last filled
};
