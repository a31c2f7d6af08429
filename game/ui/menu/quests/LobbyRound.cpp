#include "game/ui/menu/quests/LobbyRound.h"

#include "engine/scene/Routine.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "game/core/config/TimeUtils.h"
#include "game/core/config/UnixTime.h"
#include "game/profile/user/LocalUser.h"
#include "game/progression/events/GameEventsManager.h"
#include "game/ui/menu/quests/ClaimedReward.h"
#include "game/uikit/views/RewardLook.h"

using namespace engine;

namespace {

GameEventsCircularManager& Rounds() {
  return GameEventsCircularManager::Instance();
}

const UserGameEventGroup* CurrentRound() {
  return Rounds().CurrentUserGroup(GameEventsCircularManager::GroupType::KillerChest);
}

}  // namespace

ENGINE_DESCRIBE(LobbyGECircularDescView) {
  is.Fields<&LobbyGECircularDescView::_descLocParam>();
}

void LobbyGECircularDescView::Fill(const GameEventData& event, int userValue, bool isOnlyTask) {
  _descLocParam->SetEnabled(true);
  _descLocParam->SetParameter("VALUE", ToText(event.Value));
  _descLocParam->SetTerm(event.Term);
  const bool showsId = LocalUser::Permission().ExtraIdInfo;
  if (isOnlyTask && !showsId) return;
  _descLocParam->SetEnabled(false);  // otherwise the label would replace the text when activated
  Text& text = *_descLocParam->GetComponent<Text>();
  const std::string id = showsId ? Format("<color=#5CA8E6FF>ID:{0}</color> ", event.ID) : "";
  text.SetText(Format("{0}{1} <color=#feca18>{2}/{3}</color>", id, text.GetText(), std::min(userValue, event.Value),
                      event.Value));
}

ENGINE_DESCRIBE(LobbyGameEventCircular) {
  using Self = LobbyGameEventCircular;
  is.Fields<&Self::_rewardView, &Self::_currentState, &Self::_readyState, &Self::_doneState, &Self::_timerGo,
            &Self::_rewardSprite, &Self::_progressBar, &Self::_progressLabel, &Self::_timer, &Self::_tasksContainer>();
  is.Methods<&Self::OnRewardItemClicked>();
}

void LobbyGameEventCircular::OnEnable() {
  Rounds().OnUserEventsChanged.Add(this, &LobbyGameEventCircular::Fill);
  Fill();
  StartRoutine(CountDown());
  CheckAndActivateGroupIfNeeded();
}

void LobbyGameEventCircular::OnDisable() {
  Rounds().OnUserEventsChanged.RemoveReceiver(*this);
}

void LobbyGameEventCircular::CheckAndActivateGroupIfNeeded() {
  const auto beginNext = [] {
    if (!CurrentRound()) Rounds().RandomActivateGroup(GameEventsCircularManager::GroupType::KillerChest, {});
  };
  Rounds().WhenInited({this, beginNext});
}

void LobbyGameEventCircular::Fill() {
  const UserGameEventGroup* const user = CurrentRound();
  _rewardView->SetActive(user != nullptr);
  if (!user) return;
  const GameEventCircularGroupData& group = *Rounds().GetGroupData(user->GroupID);
  const GameEventReward* const step = Rounds().CurrentReward(*user);
  const bool isReady = Rounds().HasUntakeRewards(*user);
  _currentState->SetActive(step && !isReady);
  _readyState->SetActive(isReady);
  _doneState->SetActive(!step);
  _timerGo->SetActive(!isReady);  // the reward remains after the round has ended
  const GameEventReward* const shown = step ? step : group.RewardItems.empty() ? nullptr : &group.RewardItems.front();
  if (shown && shown->Reward) _rewardSprite->SetSprite(LookOf(*shown->Reward).picture);
  if (step) {
    std::vector<const GameEventData*> tasks;
    for (const int id : step->EventIDs) {
      if (const GameEventData* const event = Rounds().GetGameEvent(id)) tasks.push_back(event);
    }
    FillList(_tasksContainer, static_cast<int>(tasks.size()), [&](int index, LobbyGECircularDescView& task) {
      task.Fill(*tasks[index], user->ValueOf(tasks[index]->ID), tasks.size() == 1);
    });
    // For a single task, shows its own count, otherwise the points that all tasks have brought.
    const int value = tasks.size() == 1 ? user->ValueOf(tasks.front()->ID) : user->Value;
    const int needed = std::max(step->ConditionValue, 1);
    _progressLabel->SetText(Format("{0}/{1}", value, needed));
    _progressBar->SetFillAmount(Clamp01(static_cast<float>(value) / static_cast<float>(needed)));
  }
  ShowTime();
}

void LobbyGameEventCircular::ShowTime() {
  const UserGameEventGroup* const user = CurrentRound();
  if (user)
    _timer->SetText(TimeUtils::GetTimeTranslationStr(std::max<int64_t>(user->EndTime - UnixTime::CurrentPHPTime(), 0)));
}

Routine LobbyGameEventCircular::CountDown() {
  constexpr int kSecondsBetweenTries = 10;
  for (int second = 1;; ++second) {
    co_await WaitSeconds{1};
    ShowTime();
    if (second % kSecondsBetweenTries == 0) CheckAndActivateGroupIfNeeded();
  }
}

void LobbyGameEventCircular::OnRewardItemClicked() {
  const UserGameEventGroup* const user = CurrentRound();
  if (!user || !Rounds().HasUntakeRewards(*user)) return;
  const auto onTaken = [this, reward = Rounds().CurrentReward(*user)->Reward](bool isPaid) {
    CheckAndActivateGroupIfNeeded();  // begins the next round if this one has ended meanwhile
    if (isPaid && reward) ShowClaimedReward(*reward, true);
  };
  Rounds().TakeGameEventStepReward(user->GroupID, user->Step, {this, onTaken});
}
