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

// This folder has the menu's windows and panels for quests and events.

// A possible content of a quest's chest.
class GEDailyDropItem : public engine::Component {
 public:
  void Fill(const ChestInfoParser::ParsedItem& item);
  static void Describe(engine::ClassBuilder<GEDailyDropItem>& is);

 private:
  engine::Ref<engine::Image> _itemTex;
  engine::Ref<engine::Text> _countLabel;
};

// A daily quest with its chest and its buttons (template "Menu/QuestCard").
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

// The three daily quests, and the time until they are replaced.
class GEDailyQuestPanel : public engine::Component {
 public:
  void OnEnable() override;
  void OnDisable() override;
  static void Describe(engine::ClassBuilder<GEDailyQuestPanel>& is);

 private:
  void Fill();
  engine::Routine CountDown();

  std::vector<engine::Ref<GEDailyQuestItemView>> _questsViews;
  std::vector<engine::Ref<engine::SceneObject>>
      _steps;  // marks between the quests; shown when the previous quest is claimed
  engine::Ref<engine::LocalisedText> _updateQuestTimerLabel;
};

// Asks the player whether to watch an advert for another quest.
class ChangeQuestPopupV2 : public PopupInfoV2 {
 public:
  static constexpr PopupType kType = PopupType::ChangeQuestPopup;
  static constexpr const char* ON_CHANGE_BTN_CLICKED = "ON_CHANGE_BTN_CLICKED";

  void OnChangeBtnClicked() { Destroy(ON_CHANGE_BTN_CLICKED); }
  void OnCloseBtnClicked() override { Destroy(); }
  static void Describe(engine::ClassBuilder<ChangeQuestPopupV2>& is);
};
