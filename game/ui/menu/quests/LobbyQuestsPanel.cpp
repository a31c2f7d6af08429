#include "game/ui/menu/quests/LobbyQuestsPanel.h"

#include <algorithm>

#include "engine/scene/Routine.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "engine/ui/Theme.h"
#include "game/core/config/TimeUtils.h"
#include "game/profile/items/Chests.h"
#include "game/progression/events/GameEventsManager.h"
#include "game/progression/quests/DailyQuestsManager.h"
#include "game/rooms/loading/LoadingBattleQuestsPanelV2.h"
#include "game/ui/menu/lobby/LobbyBadge.h"
#include "game/uikit/views/RewardLook.h"

using namespace engine;

namespace {

const ActiveQuest* QuestInProgress() {
  const DailyQuestsManager& quests = DailyQuestsManager::Instance();
  return quests.CanDoCurrentQuest() ? quests.GetCurrentQuest() : nullptr;
}

int CountQuestsToClaim() {
  const ActiveQuest* const quest = QuestInProgress();
  return quest && quest->IsCompleted() ? 1 : 0;
}
[[maybe_unused]] const bool isOnBadge = LobbyBadge::Add(LobbyBadge::Kind::Quests, &CountQuestsToClaim);

// Gives the current quest to the loading screen of a battle. Leaves `shown` unchanged if no quest is in progress.
void NameCurrentQuest(std::optional<LoadingBattleQuestsPanelV2::Quest>& shown) {
  const ActiveQuest* const quest = QuestInProgress();
  if (!quest || quest->IsCompleted()) return;
  shown = {.index = quest->Index,
           .currentValue = quest->CurrentValue,
           .targetValue = quest->TargetValue,
           .descriptionTerm = quest->Description,
           .chestNameTerm = BaseChest::GetNameTerm(quest->RewardChest()),
           .chestPicture = LookOf(quest->RewardChest()).picture};
}
[[maybe_unused]] const Subscription namesQuest = LoadingBattleQuestsPanelV2::OnQuestWanted.Add(&NameCurrentQuest);

// The player joins all open events automatically.
void JoinEvents(const Object& owner) {
  GameEventsManager& events = GameEventsManager::Instance();
  events.WhenInited({&owner, [&events] { events.CheckAndActivateGroupsIfNeeded(); }});
}

}  // namespace

ENGINE_DESCRIBE(LobbyQuestsPanelV2) {
  using Self = LobbyQuestsPanelV2;
  is.Fields<&Self::_icon, &Self::_doneMark, &Self::_rewardSprite, &Self::_hint, &Self::_textProgressLabel,
            &Self::_progressStates>();
}

void LobbyQuestsPanelV2::OnEnable() {
  DailyQuestsManager::Instance().OnTodayQuestDataUpdatedEvent.Add(this, &LobbyQuestsPanelV2::Fill);
  StartRoutine(CountDown());
  GameEventsManager::Instance().OnUserEventsChanged.Add(this, [] { LobbyBadge::OnChanged(); });
  JoinEvents(*this);
}

void LobbyQuestsPanelV2::OnDisable() {
  DailyQuestsManager::Instance().OnTodayQuestDataUpdatedEvent.RemoveReceiver(*this);
  GameEventsManager::Instance().OnUserEventsChanged.RemoveReceiver(*this);
}

void LobbyQuestsPanelV2::Fill() {
  ShowQuest();
  LobbyBadge::OnChanged();
}

void LobbyQuestsPanelV2::ShowQuest() {
  const DailyQuestsManager& quests = DailyQuestsManager::Instance();
  const ActiveQuest* const current = quests.GetCurrentQuest();
  // After the last quest, its chest remains until the next day.
  const ActiveQuest* const quest = current || quests.TodayQuests().empty() ? current : &quests.TodayQuests().back();
  const QuestViewState state = quest ? quests.StateOf(quest->Index) : QuestViewState::None;
  const bool isInProgress = state == QuestViewState::InProgress, isDone = state == QuestViewState::Done;
  _icon->SetActive(!quest);
  _rewardSprite->Owner().SetActive(quest != nullptr);
  if (quest) _rewardSprite->SetSprite(LookOf(quest->RewardChest()).picture);
  _rewardSprite->SetAlpha(isInProgress || isDone ? 1 : 0.45f);
  _doneMark->SetActive(state == QuestViewState::Rewarded);
  _textProgressLabel->SetText(isInProgress ? Format("{0}/{1}", quest->CurrentValue, quest->TargetValue) : "");
  _hint->GetComponent<Text>()->SetColor(isDone ? Theme::Current().accent : Theme::Current().textSoft);
  if (isInProgress) _hint->SetParameter("VALUE", ToText(quest->TargetValue));
  const int64_t left = current ? quests.SecLeftToNextQuest() : quests.SecLeftToAllQuestsUpdating();
  _hint->SetParameter("TIME", TimeUtils::Get_HH_MM_SS_FormattedTime(std::max<int64_t>(left, 0)));
  _hint->SetTerm(isInProgress                        ? quest->Description
                 : isDone                            ? "Quests/txtRewardWaits"
                 : state == QuestViewState::Delayed  ? "Quests/txtNextQuest"
                 : state == QuestViewState::Rewarded ? "Quests/txtNewQuests"
                                                     : "Menu/hintQuests");
  ShowDay();
}

void LobbyQuestsPanelV2::ShowDay() {
  constexpr float kBegun = 0.03f;  // also fills a little of the bar of a quest without progress
  const DailyQuestsManager& quests = DailyQuestsManager::Instance();
  for (int index = 0; index < std::ssize(_progressStates); ++index) {
    const ActiveQuest* const quest = quests.GetQuestByIndex(index);
    Image& bar = *_progressStates[index];
    bar.Owner().Parent()->SetActive(quest != nullptr);
    if (!quest) continue;
    const QuestViewState state = quests.StateOf(index);
    const bool isDone = state == QuestViewState::Done || state == QuestViewState::Rewarded;
    const float part = static_cast<float>(quest->CurrentValue) / static_cast<float>(std::max(quest->TargetValue, 1));
    bar.SetColor(isDone ? Theme::Current().good : Theme::Current().accent);
    bar.SetFillAmount(isDone ? 1 : state == QuestViewState::InProgress ? std::max(part, kBegun) : 0);
  }
}

Routine LobbyQuestsPanelV2::CountDown() {
  constexpr int kSecondsBetweenJoins = 10;
  Fill();
  for (int second = 1;; ++second) {
    co_await WaitSeconds{1};
    DailyQuestsManager::Instance().UpdateIfOver();
    ShowQuest();
    // An event may begin while the player is in the lobby. If he did not join it, his next battle would not count.
    if (second % kSecondsBetweenJoins == 0) JoinEvents(*this);
  }
}
