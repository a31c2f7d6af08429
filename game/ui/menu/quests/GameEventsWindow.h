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

// One way to something in the window: the quests of the day, or a group of events with the time that it has left.
class GameEventGroupItemView : public engine::Component {
 public:
  struct Marks {
    bool isNew = false, hasReward = false;
  };
  void Fill(std::string_view nameTerm, Marks marks, engine::Callback<> onClicked);
  void SetTime(const std::string& time);  // empty: none is shown
  void SetSelected(bool isSelected) { _activeStateGo->SetActive(isSelected); }
  void OnItemClicked() { _onClicked(); }
  static void Describe(engine::ClassBuilder<GameEventGroupItemView>& is);

 private:
  engine::Ref<engine::LocalisedText> _descLocLabel;
  engine::Ref<engine::Text> _timeLabel;
  engine::Ref<engine::SceneObject> _activeStateGo, _newGroup, _hasUnreward, _timePanel;
  engine::Callback<> _onClicked;
};

// A task with what the player has done of it. A chest that it asks for can be bought here.
class GameEventsItemView : public engine::Component {
 public:
  // `user` is null until the player has joined the event. The chest is sold only while `isCounting`, because a purchase
  // brings no points otherwise.
  void Fill(const GameEventData& event, const UserGameEventGroup* user, bool isCounting);
  void OnBuyBtnClicked();
  void OnInfoBtnClicked();  // what its chest may hold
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

// The quests of the day, the achievements, and the events with their tasks and rewards: one of them at a time.
class GameEventsWindow : public WindowBaseV2 {
 public:
  // Opens it on what waits for the player: an event that is new, a reward, or new achievements.
  static void Open();

  // To be called before it is shown, or while it is.
  void ShowDailyPanel() { Select(kDailyQuests); }
  void ShowQuestPanel() { Select(kAchievements); }
  void ShowGroupId(int groupId) { Select(groupId); }

  void OnEnable() override;
  void OnDisable() override;
  static void Describe(engine::ClassBuilder<GameEventsWindow>& is);

 private:
  static constexpr int kDailyQuests = 0, kAchievements = -1;  // in place of a group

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
  std::vector<int> _groups;  // as they are listed
  int _selected = kDailyQuests;
  bool _isCounting = false;  // GameEventsManager::IsCounting of the selected event when it was last filled
};
