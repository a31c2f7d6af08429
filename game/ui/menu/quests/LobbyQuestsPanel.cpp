#include "game/ui/menu/quests/LobbyQuestsPanel.h"

#include <algorithm>

#include "engine/scene/Routine.h"
#include "engine/text/Localisation.h"
#include "engine/ui/Text.h"
#include "game/core/config/TimeUtils.h"
#include "game/profile/items/Chests.h"
#include "game/progression/events/GameEventsManager.h"
#include "game/progression/quests/DailyQuestsManager.h"
#include "game/rooms/loading/LoadingBattleQuestsPanelV2.h"
#include "game/ui/menu/lobby/LobbyBadge.h"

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
           .chestSpriteName = BaseChest::GetSpriteName(quest->RewardChest())};
}
[[maybe_unused]] const Subscription namesQuest = LoadingBattleQuestsPanelV2::OnQuestWanted.Add(&NameCurrentQuest);

// The player joins all open events automatically.
void JoinEvents(const Object& owner) {
  GameEventsManager& events = GameEventsManager::Instance();
  events.WhenInited({&owner, [&events] { events.CheckAndActivateGroupsIfNeeded(); }});
}

}  // namespace

ENGINE_DESCRIBE(LobbyQuestsPanelV2) {
  is.Fields<&LobbyQuestsPanelV2::_hint>();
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
  ShowLine();
  LobbyBadge::OnChanged();
}

void LobbyQuestsPanelV2::ShowLine() {
  const DailyQuestsManager& quests = DailyQuestsManager::Instance();
  const ActiveQuest* const quest = quests.GetCurrentQuest();
  if (quest && quest->IsCompleted()) return _hint->SetTerm("Quests/txtRewardWaits");
  if (quest && quests.CanDoCurrentQuest()) {
    _hint->SetParameter("NAME", Localisation::Translate(quest->Title));
    _hint->SetParameter("VALUE", Format("{0}/{1}", quest->CurrentValue, quest->TargetValue));
    return _hint->SetTerm("Quests/txtCurrent");
  }
  const int64_t left = quest ? quests.SecLeftToNextQuest() : quests.SecLeftToAllQuestsUpdating();
  _hint->SetParameter("TIME", TimeUtils::Get_HH_MM_SS_FormattedTime(std::max<int64_t>(left, 0)));
  _hint->SetTerm(quest ? "Quests/txtNextQuest" : "Quests/txtNewQuests");
}

Routine LobbyQuestsPanelV2::CountDown() {
  constexpr int kSecondsBetweenJoins = 10;
  Fill();
  for (int second = 1;; ++second) {
    co_await WaitSeconds{1};
    DailyQuestsManager::Instance().UpdateIfOver();
    ShowLine();
    // An event may begin while the player is in the lobby. If he did not join it, his next battle would not count.
    if (second % kSecondsBetweenJoins == 0) JoinEvents(*this);
  }
}
