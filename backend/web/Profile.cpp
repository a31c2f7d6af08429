// The player's own profile.

#include "backend/Backend.h"
#include "backend/Documents.h"
#include "backend/web/Endpoint.h"
#include "engine/json/Json.h"
#include "engine/text/Unicode.h"
#include "game/core/config/Configuration.h"

using namespace engine;
using gamelogic::OperationCode;
using Code = ErrorInfo::CODE;

namespace backend::web {

namespace {

// A price of the settings document, as the profile's loss.
gamelogic::MainStat SettingPrice(int setting) {
  const Json price = Json::Parse(Setting(setting));
  return {.VCur = -price["vcur"].Int(), .RCur = -price["rcur"].Int()};
}

std::string Profile(const Request& request) {
  if (!request["ui"].empty()) throw NotFound();  // another player's profile
  JSON_LocalUserTotalInfo reply;
  reply.result = true;
  reply.info = request.account->info;
  const bool isRefresh = !request["ai"].empty();
  if (const Clan* const clan = request.backend.accounts.FindClan(request.account->clan); clan && !isRefresh)
    reply.cl = clan->Summary();
  return ToJson(reply);
}

std::string AnswerNewName(const Request& request, Code refusal, const gamelogic::MainStat& price) {
  constexpr size_t kShortest = 3, kLongest = 16;
  const std::string name = request["name"];
  const size_t length = CountUtf16(name);
  Json proposals = Json::Array();
  if (length < kShortest || length > kLongest) {
    refusal = Code::USER_NAME_LEN;
  } else if (request.backend.accounts.FindByName(name)) {
    refusal = Code::USER_NAME_EXISTS;
    proposals.Add(Format("{0}{1}", name, request.account->Id()));
  }
  if (refusal != Code::NONE) {
    return Json::Object({{"result", false}, {"names", proposals}, {"err", Json::Array({static_cast<int>(refusal)})}})
        .Write();
  }
  const std::string signedText =
      request.backend.gameLogic.Approve(*request.account, OperationCode::SetUserName, {.name = name, .price = price});
  return Json::Object({{"result", true}, {"names", proposals}, {"err", Json::Array()}, {"gmreq", signedText}}).Write();
}

std::string ChangeName(const Request& request) {
  const bool isAllowed = request.account->info.fcn > 0;
  return AnswerNewName(request, isAllowed ? Code::NONE : Code::MISSING_MONEY, {});
}

std::string ChangeNamePayed(const Request& request) {
  const gamelogic::MainStat price = SettingPrice(Configuration::SETTING_CHANGE_NAME_COST);
  const auto& info = request.account->info;
  const bool isAllowed = info.vcur + price.VCur >= 0 && info.rcur + price.RCur >= 0;
  return AnswerNewName(request, isAllowed ? Code::NONE : Code::MISSING_MONEY, price);
}

std::string DoubleReward(const Request& request) {
  Account& account = *request.account;
  if (!account.reward) return Refuse(Code::SYSTEM_ERROR);
  const Approval approval{.gain = std::exchange(account.reward, {})};
  request.backend.accounts.Store(account);
  return Forward(request.backend.gameLogic.Approve(account, OperationCode::BattleRewardX2, approval));
}

const Endpoints kEndpoints{
    {UrlType::USER_INFO_URL, &Profile},
    {UrlType::CHANGE_NAME_URL, &ChangeName},
    {UrlType::CHANGE_NAME_PAYED_URL, &ChangeNamePayed},
    {UrlType::ADS_BATLLE_X2, &DoubleReward},
};

}  // namespace

}  // namespace backend::web
