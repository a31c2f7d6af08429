// Claims for levels, achievements and other progress.

#include "backend/progression/Progression.h"

#include <algorithm>

#include "backend/Backend.h"
#include "backend/rules/Catalogue.h"
#include "backend/rules/Chests.h"
#include "backend/web/Endpoint.h"
#include "engine/base/Time.h"
#include "game/records/JsonRatings.h"
#include "game/records/ProgressionRecords.h"

using gamelogic::OperationCode;
using Code = ErrorInfo::CODE;

namespace backend::web {

namespace {

// Approves the claim of a step with this reward. Passes run again after some weeks with the same rewards, and most
// items are also for sale. So a player who already owns the item gets credits, as from a chest.
std::string ApproveStep(const Request& request, OperationCode operation, Approval approval,
                        const std::optional<Reward>& reward) {
  JSON_StepReward reply{.vc = reward ? CreditsIfOwned(request.Player(), *reward) : 0, .t = approval.period};
  if (reply.vc > 0) approval.gain = gamelogic::MainStat{.VCur = reply.vc};
  Approve(request, operation, approval, reply);
  return engine::ToJson(reply);
}

std::string ConfirmEvent(const Request& request) {
  return Approve(request, OperationCode::ConfirmSEvent, {.subject = request.Number("ei")});
}

std::string TakeAchievement(const Request& request) {
  return Approve(request, OperationCode::CompleteAchievement, {.subject = request.Number("id")});
}

// The medals that a player has earned, as ids of achievements.
std::string EarnedMedals(const Request& request) {
  const Account* const player = request.backend.accounts.Find(request.Number("id"));
  if (!player) return Refuse(Code::USER_NOT_FOUND);
  JSON_UserMedals reply;
  reply.result = true;
  for (const JSON_BaseDataAchievement& each : player->achievements) {
    if (each.c) reply.d.push_back(each.i);
  }
  return engine::ToJson(reply);
}

std::string TakeGloryStep(const Request& request) {
  const auto step = FindItem<JSON_GloryItem>(CRCType::GLORY, request.Number("st"));
  const auto reward = step ? Reward::Read(RewardSource::Glory, step->vT, step->v, step->vC) : std::nullopt;
  return ApproveStep(request, OperationCode::CompleteGloryItem, {.items = {request.Number("st")}}, reward);
}

std::string TakeArmoryStep(const Request& request) {
  return Approve(request, OperationCode::CompleteArmoryItem, {.items = {request.Number("st")}});
}

// Claims the player's current step of the daily bonus, because the request does not name one.
std::string TakeDailyBonus(const Request& request) {
  const auto& seasons = request.Player().seasons;
  const auto bonus = std::ranges::find(seasons, kDailyBonus, &JSON_LocalUserTotalInfo::JSON_UserSeason::sid);
  if (bonus == seasons.end()) return Refuse(Code::SYSTEM_ERROR);
  const int64_t now = engine::Time::UtcMilliseconds() / 1000;
  return ApproveStep(request, OperationCode::CompleteSeasonItem,
                     {.subject = kDailyBonus, .items = {bonus->s}, .period = now}, std::nullopt);
}

std::string TakePassStep(const Request& request) {
  if (request.Number("sid") == kDailyBonus) return Refuse(Code::SYSTEM_ERROR);
  const auto season = FindItem<JSON_SeasonData>(CRCType::SEASON, request.Number("sid"));
  if (!season) return Refuse(Code::SYSTEM_ERROR);
  const auto step = std::ranges::find(season->il, request.Number("st"), &JSON_SeasonItem::ind);
  if (step == season->il.end()) return Refuse(Code::SYSTEM_ERROR);
  const auto reward = Reward::Read(RewardSource::Season, step->vT, step->v, step->vC);
  return ApproveStep(request, OperationCode::CompleteSeasonItem, {.subject = season->i, .items = {step->ind}}, reward);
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
    {UrlType::S_EVENT_CONFIRM, &ConfirmEvent},           {UrlType::GET_ACHIEVEMENT_REWARD_URL, &TakeAchievement},
    {UrlType::GET_USER_MEDALS, &EarnedMedals},           {UrlType::COMPLETE_GLORY_STEP, &TakeGloryStep},
    {UrlType::COMPLETE_ARMORY_STEP, &TakeArmoryStep},    {UrlType::DAILY_BONUS_COMPLETE, &TakeDailyBonus},
    {UrlType::COMPLETE_SEASON_PASS_STEP, &TakePassStep}, {UrlType::ACTIVATE_SEASON_PASS, &ActivatePass},
};

}  // namespace

}  // namespace backend::web
