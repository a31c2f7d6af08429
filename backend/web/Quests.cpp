// Events, and daily quests. The web server changes the quests without the game-logic server.

#include <algorithm>

#include "backend/progression/EventRules.h"
#include "backend/web/Endpoint.h"

using namespace engine;
using gamelogic::OperationCode;
using Code = ErrorInfo::CODE;

namespace backend::web {

namespace {

int SlotOf(const Request& request) {
  return request.Number("ind") - 1;
}

std::string CompleteQuest(const Request& request) {
  return ChangeOnce(request, [&](Account& draft) { return ClaimQuest(draft, SlotOf(request)); });
}

std::string ReplaceQuest(const Request& request) {
  return ChangeOnce(request, [&](Account& draft) {
    const bool isPaid = PayWithAdvert(request, draft, AdvertPlace::ChangeQuest);
    if (!isPaid) return Refusal<JSON_ChangeQuestResponse>(Code::SYSTEM_ERROR);
    return ChangeQuest(draft, SlotOf(request));
  });
}

// The player watches an advert instead of doing a step of his quest. The client adds the step when the reply accepts
// this.
std::string AddProgress(const Request& request) {
  return ChangeOnce(request, [&](Account& draft) {
    const bool isPaid = PayWithAdvert(request, draft, AdvertPlace::QuestProgress);
    if (!isPaid) return Refusal<JSON_SendToGMRequest>(Code::SYSTEM_ERROR);
    draft.quests.battle = -1;  // this step may complete the quest, so no newer battle is required
    JSON_SendToGMRequest reply;
    reply.result = true;
    return reply;
  });
}

// --- events

// Returns when the current run of the event group began, or 0 if the player has no progress in it.
int64_t PeriodOf(const std::vector<EventProgress>& events, int group) {
  const auto found = std::ranges::find(events, group, &EventProgress::group);
  return found == events.end() ? 0 : found->begun;
}

std::string Events(const Request& request) {
  return ToJson(EventsOf(request.Player()));
}

std::string CircularEvents(const Request& request) {
  return ToJson(CircularEventsOf(request.Player()));
}

template <OperationCode operation>
std::string BeginEvent(const Request& request) {
  return Approve(request, operation, {.subject = request.Number("id")});
}

template <OperationCode operation, std::vector<EventProgress> Account::*events>
std::string ClaimEventStep(const Request& request) {
  const int group = request.Number("id");
  return Approve(request, operation,
                 {.subject = group,
                  .items = {request.Number("st")},
                  .source = RewardSource::GameEvent,
                  .period = PeriodOf(request.Player().*events, group)});
}

const Endpoints kQuestEndpoints{
    {UrlType::QUEST_COMPLETE_URL, &CompleteQuest},
    {UrlType::QUEST_CHANGE_URL, &ReplaceQuest},
    {UrlType::ADS_ADD_DAILY_QUEST_PROGRESS, &AddProgress},
    {UrlType::GET_USER_GAME_EVENT, &Events},
    {UrlType::GET_USER_GAME_EVENT_CIRCULAR, &CircularEvents},
    {UrlType::ACTIVATE_GAME_EVENT_GROUP, &BeginEvent<OperationCode::ActivateGameEventGroup>},
    {UrlType::ACTIVATE_GAME_EVENT_CIRCULAR_GROUP, &BeginEvent<OperationCode::ActivateGameEventGroupCircular>},
    {UrlType::COMPLETE_USER_GAME_EVENT_GROUP_STEP,
     &ClaimEventStep<OperationCode::CompleteSeasonItem, &Account::timedEvents>},
    {UrlType::COMPLETE_USER_GAME_EVENT_CIRCULAR_GROUP_STEP,
     &ClaimEventStep<OperationCode::CompleteGameEventStepCircular, &Account::circularEvents>},
};

}  // namespace

}  // namespace backend::web
