// The quests of the day. The web server changes them by itself: no operation of the game-logic server stands for them.

#include "backend/Chests.h"
#include "backend/web/Endpoint.h"

using Code = ErrorInfo::CODE;

namespace backend::web {

namespace {

// As ADSType numbers them.
constexpr int kQuestChangeAdvert = 3, kQuestProgressAdvert = 15;

int SlotOf(const Request& request) {
  return request.Number("ind") - 1;
}

std::string CompleteQuest(const Request& request) {
  return ChangeOnce(request, [&](Account& draft) { return ClaimQuest(draft, SlotOf(request)); });
}

std::string ReplaceQuest(const Request& request) {
  return ChangeOnce(request, [&](Account& draft) {
    if (!TakeAdvert(draft, kQuestChangeAdvert)) return Refusal<JSON_ChangeQuestResponse>(Code::SYSTEM_ERROR);
    return ChangeQuest(draft, SlotOf(request));
  });
}

// The client adds the step to its count.
std::string AddProgress(const Request& request) {
  return ChangeOnce(request, [&](Account& draft) {
    if (!TakeAdvert(draft, kQuestProgressAdvert)) return Refusal<JSON_SendToGMRequest>(Code::SYSTEM_ERROR);
    JSON_SendToGMRequest reply;
    reply.result = true;
    return reply;
  });
}

const Endpoints kQuestEndpoints{
    {UrlType::QUEST_COMPLETE_URL, &CompleteQuest},
    {UrlType::QUEST_CHANGE_URL, &ReplaceQuest},
    {UrlType::ADS_ADD_DAILY_QUEST_PROGRESS, &AddProgress},
};

}  // namespace

}  // namespace backend::web
