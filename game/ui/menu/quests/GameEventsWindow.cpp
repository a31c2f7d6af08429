#include "game/ui/menu/quests/GameEventsWindow.h"

#include <algorithm>

#include "engine/scene/Routine.h"
#include "engine/text/Localisation.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "game/core/config/TimeUtils.h"
#include "game/profile/catalogue/ShopManager.h"
#include "game/profile/items/Chests.h"
#include "game/progression/achievements/AchievementManager.h"
#include "game/progression/events/GameEventsManager.h"
#include "game/progression/quests/DailyQuestsManager.h"
#include "game/shop/chests/ShopChestsManager.h"
#include "game/ui/menu/chests/ChestInfoPopupV2.h"
#include "game/ui/menu/frame/WindowsManagerV2.h"
#include "game/ui/menu/items/ItemSources.h"
#include "game/ui/menu/lobby/LobbyBadge.h"
#include "game/ui/menu/progress/StepTrack.h"
#include "game/ui/menu/quests/ClaimedReward.h"
#include "game/uikit/UIUtils.h"
#include "game/uikit/views/BigPriceViewV2.h"

using namespace engine;

namespace {

GameEventsManager& TimedEvents() {
  return GameEventsManager::Instance();
}

// The open groups, and ended ones with an unclaimed reward.
std::vector<int> ListedGroups() {
  std::vector<int> ids;
  for (const GameEventGroupData& group : TimedEvents().GameEventGroupList()) {
    const UserGameEventGroup* const user = TimedEvents().GetUserGameEventGroup(group.ID);
    if (group.IsOpen() || (group.IsEnabled && user && TimedEvents().HasUntakeRewards(*user))) ids.push_back(group.ID);
  }
  std::ranges::sort(ids);
  return ids;
}

std::string TimeOf(const GameEventGroupData& group) {
  const UserGameEventGroup* const user = TimedEvents().GetUserGameEventGroup(group.ID);
  const bool isOver = group.TimeToEnd() < 0 || (user && !TimedEvents().IsGroupAlreadyActive(*user));
  return isOver ? Localisation::Translate("Quests/txtOver") : TimeUtils::GetTimeTranslationStr(group.TimeToEnd());
}

int CountEventsToSee() {
  return (TimedEvents().GetUntakeRewardGroupId() > 0 ? 1 : 0) + (TimedEvents().NewEventGroupId() > 0 ? 1 : 0);
}
[[maybe_unused]] const bool areOnBadge = LobbyBadge::Add(LobbyBadge::Kind::Quests, &CountEventsToSee);

// Selects the event that has this item as a reward, otherwise one that needs the player's attention.
void ShowEventWith(WindowBaseV2& window, CCItem& item) {
  auto& events = dynamic_cast<GameEventsWindow&>(window);
  for (const int group : {TimedEvents().GetGroupIdWithReward(item), TimedEvents().NewEventGroupId(),
                          TimedEvents().GetUntakeRewardGroupId()}) {
    if (group > 0) return events.ShowGroupId(group);
  }
  events.ShowDailyPanel();
}
[[maybe_unused]] const Subscription itemWays = ItemSources::OnEventWanted.Add(&ShowEventWith);

}  // namespace

// --- GameEventGroupItemView

ENGINE_DESCRIBE(GameEventGroupItemView) {
  using Self = GameEventGroupItemView;
  is.Fields<&Self::_descLocLabel, &Self::_timeLabel, &Self::_activeStateGo, &Self::_newGroup, &Self::_hasUnreward,
            &Self::_timePanel>();
  is.Methods<&Self::OnItemClicked>();
}

void GameEventGroupItemView::Fill(std::string_view nameTerm, Badges badges, Callback<> onClicked) {
  _onClicked = std::move(onClicked);
  _descLocLabel->SetTerm(nameTerm);
  _newGroup->SetActive(badges.isNew);
  _hasUnreward->SetActive(badges.hasReward && !badges.isNew);
}

void GameEventGroupItemView::SetTime(const std::string& time) {
  _timePanel->SetActive(!time.empty());
  _timeLabel->SetText(time);
}

// --- GameEventsItemView

ENGINE_DESCRIBE(GameEventsItemView) {
  using Self = GameEventsItemView;
  is.Fields<&Self::_descLocParam, &Self::_progressBarText, &Self::_rewardValueLabel, &Self::_progressBar,
            &Self::_chestSprite, &Self::_takenStateGo, &Self::_priceView>();
  is.Methods<&Self::OnBuyBtnClicked, &Self::OnInfoBtnClicked>();
}

void GameEventsItemView::Fill(const GameEventData& event, const UserGameEventGroup* user, bool isCounting) {
  const int value = std::min(user ? user->ValueOf(event.ID) : 0, event.Value);
  const bool isComplete = value == event.Value;
  _descLocParam->SetParameter("VALUE", ToText(event.Value));
  UIUtils::SetTermWithId(*_descLocParam, event.Term, ToText(event.ID));
  _progressBarText->SetText(Format("{0}/{1}", value, event.Value));
  _progressBar->SetFillAmount(static_cast<float>(value) / static_cast<float>(std::max(event.Value, 1)));
  _rewardValueLabel->SetText(Format("+{0}", event.Reward));
  _takenStateGo->SetActive(isComplete);

  const auto& chests = ShopManager::Instance().Chests;
  const auto chest = std::ranges::find_if(
      chests, [&](const auto& each) { return each->Type == event.FakeChestType && each->Enabled && each->IsShop; });
  _chest = chest == chests.end() ? nullptr : &**chest;
  _shownChest = event.FakeChestType;
  _chestSprite->Owner().SetActive(event.FakeChestType != ChestType::NONE);
  if (event.FakeChestType != ChestType::NONE) _chestSprite->SetSprite(LookOf(event.FakeChestType).picture);
  if (_chest) _priceView->FillWithInGameCurrency(_chest->Cost, false, true);
  _priceView->Owner().SetActive(_chest && !isComplete && isCounting);
}

void GameEventsItemView::OnBuyBtnClicked() {
  if (_chest) ShopChestsManager::Instance().BuyChest(*_chest);
}

void GameEventsItemView::OnInfoBtnClicked() {
  ChestInfoPopupV2::Show(_shownChest);
}

// --- GameEventsWindow

ENGINE_DESCRIBE(GameEventsWindow) {
  using Self = GameEventsWindow;
  is.Base<WindowBaseV2>();
  is.Fields<&Self::_dailyPanel, &Self::_achievementsPanel, &Self::_eventsPanelGo, &Self::_groupGridView,
            &Self::_eventsGridView, &Self::_rewardsGridView, &Self::_groupName, &Self::_progressLabel, &Self::_timer>();
}

void GameEventsWindow::Open() {
  WindowsManagerV2* const windows = WindowsManagerV2::Instance();
  auto* const window = dynamic_cast<GameEventsWindow*>(windows ? windows->Show(WindowType::GameEventsWindow) : nullptr);
  if (window) window->Select(GroupToSee());
}

int GameEventsWindow::GroupToSee() {
  const ActiveQuest* const quest = DailyQuestsManager::Instance().GetCurrentQuest();
  if (quest && quest->IsCompleted()) return kDailyQuests;
  for (const int group : {TimedEvents().NewEventGroupId(), TimedEvents().GetUntakeRewardGroupId()}) {
    if (group > 0) return group;
  }
  const AchievementManager& achievements = AchievementManager::Instance();
  return achievements.RewardsCount() + achievements.GetNewSimpleAchievementsCount() > 0 ? kAchievements : kDailyQuests;
}

void GameEventsWindow::OnEnable() {
  TimedEvents().OnUserEventsChanged.Add(this, &GameEventsWindow::Fill);
  DailyQuestsManager::Instance().OnTodayQuestDataUpdatedEvent.Add(this, &GameEventsWindow::Fill);
  AchievementManager::Instance().OnAchievementRewardTaken.Add(this, [this](const Achievement&) { Fill(); });
  if (!TimedEvents().IsInited()) TimedEvents().InitUserGameEvent();
  Select(_selected);
  StartRoutine(CountDown());
}

void GameEventsWindow::OnDisable() {
  TimedEvents().OnUserEventsChanged.RemoveReceiver(*this);
  DailyQuestsManager::Instance().OnTodayQuestDataUpdatedEvent.RemoveReceiver(*this);
  AchievementManager::Instance().OnAchievementRewardTaken.RemoveReceiver(*this);
}

void GameEventsWindow::Select(int group) {
  _selected = group;
  if (!Owner().IsActive()) return;
  const GameEventGroupData* const events = TimedEvents().GetGameEventGroup(group);
  if (events) {
    GameEventsManager::SaveActiveGroupToPrefs(*events);
    if (events->IsOpen()) TimedEvents().WhenInited({this, [group] { TimedEvents().ActivateGameEventGroup(group); }});
  }
  Fill();
}

void GameEventsWindow::Fill() {
  _groups = ListedGroups();
  _groups.insert(_groups.begin(), {kDailyQuests, kAchievements});
  if (std::ranges::count(_groups, _selected) == 0) _selected = kDailyQuests;
  FillList(_groupGridView, static_cast<int>(_groups.size()), [this](int index, GameEventGroupItemView& item) {
    const int id = _groups[index];
    const Callback<> select{this, [this, id] { Select(id); }};
    item.SetSelected(id == _selected);
    if (id == kDailyQuests) {
      const ActiveQuest* const quest = DailyQuestsManager::Instance().GetCurrentQuest();
      return item.Fill("Quests/txtDaily", {.hasReward = quest && quest->IsCompleted()}, select);
    }
    if (id == kAchievements) {
      const bool hasReward = AchievementManager::Instance().RewardsCount() > 0;
      const bool isNew = !hasReward && AchievementManager::Instance().GetNewSimpleAchievementsCount() > 0;
      return item.Fill("GuiWindows/txtWindowName_Quests", {.isNew = isNew, .hasReward = hasReward}, select);
    }
    const UserGameEventGroup* const user = TimedEvents().GetUserGameEventGroup(id);
    item.Fill(Format("GameEventsGroup/name_{0}", id),
              {.isNew = GameEventsManager::IsNewGroup(*TimedEvents().GetGameEventGroup(id)),
               .hasReward = user && TimedEvents().HasUntakeRewards(*user)},
              select);
  });
  _dailyPanel->SetActive(_selected == kDailyQuests);
  _achievementsPanel->SetActive(_selected == kAchievements);
  const GameEventGroupData* const group = TimedEvents().GetGameEventGroup(_selected);
  _eventsPanelGo->SetActive(group != nullptr);
  if (group) FillGroup(*group);
  ShowTimes();
}

void GameEventsWindow::FillGroup(const GameEventGroupData& group) {
  const UserGameEventGroup* const user = TimedEvents().GetUserGameEventGroup(group.ID);
  const int points = user ? user->Value : 0;
  _isCounting = TimedEvents().IsCounting(group);
  UIUtils::SetTermWithId(*_groupName, Format("GameEventsGroup/name_{0}", group.ID), ToText(group.ID));
  _progressLabel->SetText(Format("{0} / {1}", points, group.TotalNeededValues()));

  // Completed tasks are listed last.
  std::vector<const GameEventData*> tasks;
  for (const int id : group.EventIDs) {
    if (const GameEventData* const event = TimedEvents().GetGameEvent(id)) tasks.push_back(event);
  }
  std::ranges::stable_partition(
      tasks, [&](const GameEventData* event) { return !user || user->ValueOf(event->ID) < event->Value; });
  FillList(_eventsGridView, static_cast<int>(tasks.size()),
           [&](int index, GameEventsItemView& item) { item.Fill(*tasks[index], user, _isCounting); });

  std::vector<TrackStep> steps;
  int before = 0;
  const int step = user ? user->Step : 1;
  for (const GameEventReward& reward : group.RewardItems) {
    const int number = static_cast<int>(steps.size()) + 1;
    const bool isReached = points >= reward.ConditionValue;
    steps.push_back(
        {.look = reward.Reward ? LookOf(*reward.Reward) : RewardLook(),
         .threshold = ToText(reward.ConditionValue),
         .state = number < step                 ? StepState::Taken
                  : isReached && number == step ? StepState::Ready
                  : isReached                   ? StepState::Reached
                                                : StepState::Locked,
         .progress = Clamp01(InverseLerp(static_cast<float>(before), static_cast<float>(reward.ConditionValue),
                                         static_cast<float>(points)))});
    before = reward.ConditionValue;
  }
  _rewardsGridView->Fill(steps, {this, &GameEventsWindow::OnRewardItemClicked});
}

void GameEventsWindow::OnRewardItemClicked(int index) {
  const UserGameEventGroup* const user = TimedEvents().GetUserGameEventGroup(_selected);
  if (!user || user->Step != index + 1 || !TimedEvents().HasUntakeRewards(*user)) return;
  const auto reward = TimedEvents().CurrentReward(*user)->Reward;
  TimedEvents().TakeGameEventStepReward(_selected, user->Step, {this, [reward](bool isPaid) {
                                                                  if (isPaid && reward) ShowClaimedReward(*reward);
                                                                }});
}

void GameEventsWindow::ShowTimes() {
  const auto rows = _groupGridView->Owner().GetComponentsInChildren<GameEventGroupItemView>(false);
  for (size_t i = 0; i < std::min(rows.size(), _groups.size()); ++i) {
    const GameEventGroupData* const group = TimedEvents().GetGameEventGroup(_groups[i]);
    rows[i]->SetTime(group ? TimeOf(*group) : "");
    if (group && group->ID == _selected) _timer->SetText(TimeOf(*group));
  }
}

Routine GameEventsWindow::CountDown() {
  while (true) {
    co_await WaitSeconds{1};
    const GameEventGroupData* const group = TimedEvents().GetGameEventGroup(_selected);
    group&& TimedEvents().IsCounting(*group) != _isCounting ? Fill() : ShowTimes();
  }
}
