#pragma once

#include "engine/ui/List.h"
#include "game/profile/items/ChestInfoParser.h"
#include "game/progression/quests/DailyQuestsManager.h"
#include "game/uikit/PopupInfoV2.h"

namespace engine {
class CanvasGroup;
class Graphic;
class Image;
class LocalisedText;
class Text;
}  // namespace engine

// This folder is what the menu shows of quests and events.

// One thing that a quest's chest may hold.
class GEDailyDropItem : public engine::Component {
 public:
  void Fill(const ChestInfoParser::ParsedItem& item);
  static void Describe(engine::ClassBuilder<GEDailyDropItem>& is);

 private:
  engine::Ref<engine::Image> _itemTex;
  engine::Ref<engine::Text> _countLabel;
};

// One of the day's quests with its chest: "Menu/QuestCard". What can be done with it stands below.
class GEDailyQuestItemView : public engine::Component {
 public:
  void Fill(int index);
  void OnTakeRewardBtnClicked();
  void OnChangeQuestBtnClicked();
  void OnAddQuestProgressClicked() { DailyQuestsManager::Instance().SendAddQuestProgress(); }
  void OnInfoBtnClicked();
  static void Describe(engine::ClassBuilder<GEDailyQuestItemView>& is);

 private:
  void FillQuest(const ActiveQuest& quest, QuestViewState state);
  engine::Routine WaitForQuest();

  int _index = 0;
  engine::Ref<engine::CanvasGroup> _body;
  engine::Ref<engine::Image> _rewardSprite, _progressBar;
  engine::Ref<engine::Graphic> _light;
  engine::Ref<engine::LocalisedText> _title, _questDescription, _chestName;
  engine::Ref<engine::Text> _textProgressLabel, _timerLabel;
  engine::ListOf<GEDailyDropItem> _possibleDropItemGrid;
  engine::Ref<engine::SceneObject> _inProgressState, _doneState, _rewardedState, _delayedState, _lockedState;
  engine::Ref<engine::SceneObject> _frame, _changeQuestBtnGo, _addProgressBtn, _possibleDropCaption;
};

// The three quests of the day, and when there are new ones.
class GEDailyQuestPanel : public engine::Component {
 public:
  void OnEnable() override;
  void OnDisable() override;
  static void Describe(engine::ClassBuilder<GEDailyQuestPanel>& is);

 private:
  void Fill();
  engine::Routine CountDown();

  std::vector<engine::Ref<GEDailyQuestItemView>> _questsViews;
  std::vector<engine::Ref<engine::SceneObject>> _steps;  // between the quests, once the one before is paid
  engine::Ref<engine::LocalisedText> _updateQuestTimerLabel;
};

// Asks whether an advert is worth another quest.
class ChangeQuestPopupV2 : public PopupInfoV2 {
 public:
  static constexpr PopupType kType = PopupType::ChangeQuestPopup;
  static constexpr const char* ON_CHANGE_BTN_CLICKED = "ON_CHANGE_BTN_CLICKED";

  void OnChangeBtnClicked() { Destroy(ON_CHANGE_BTN_CLICKED); }
  void OnCloseBtnClicked() override { Destroy(); }
  static void Describe(engine::ClassBuilder<ChangeQuestPopupV2>& is);
};
