// What players claim for what they have reached.

#include "backend/progression/Progression.h"
#include "backend/Backend.h"
#include "backend/web/Endpoint.h"

using gamelogic::OperationCode;
using Code = ErrorInfo::CODE;

namespace backend::web {

namespace {

std::string ConfirmEvent(const Request& request) {
  return Approve(request, OperationCode::ConfirmSEvent, {.subject = request.Number("ei")});
}

std::string TakeGloryStep(const Request& request) {
  return Approve(request, OperationCode::CompleteGloryItem, {.items = {request.Number("st")}});
}

// The client does not name the day.
std::string TakeDailyBonus(const Request& request) {
  const auto& seasons = request.Player().seasons;
  const auto bonus = std::ranges::find(seasons, kDailyBonus, &JSON_LocalUserTotalInfo::JSON_UserSeason::sid);
  if (bonus == seasons.end()) return Refuse(Code::SYSTEM_ERROR);
  return Approve(request, OperationCode::CompleteSeasonItem, {.subject = kDailyBonus, .items = {bonus->s}});
}

std::string TakePassStep(const Request& request) {
  if (request.Number("sid") == kDailyBonus) return Refuse(Code::SYSTEM_ERROR);
  return Approve(request, OperationCode::CompleteSeasonItem,
                 {.subject = request.Number("sid"), .items = {request.Number("st")}});
}

std::string ActivatePass(const Request& request) {
  return ChangeOnce(request, [&](Account& draft) {
    const Code refusal = BuySeasonPass(draft, request.Number("id"));
    JSON_ActivateSeasonData reply;
    reply.result = refusal == Code::NONE;
    reply.code = static_cast<int>(refusal);
    if (reply.result) reply.d = draft.info;
    return reply;
  });
}

const Endpoints kProgressionEndpoints{
    {UrlType::S_EVENT_CONFIRM, &ConfirmEvent},        {UrlType::COMPLETE_GLORY_STEP, &TakeGloryStep},
    {UrlType::DAILY_BONUS_COMPLETE, &TakeDailyBonus}, {UrlType::COMPLETE_SEASON_PASS_STEP, &TakePassStep},
    {UrlType::ACTIVATE_SEASON_PASS, &ActivatePass},
};

}  // namespace

}  // namespace backend::web
