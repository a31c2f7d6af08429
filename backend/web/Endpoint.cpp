/*
 * Collects the endpoint tables of the other files in one list and supplies the steps that their
 * replies share. A change either goes through Approve, which consults the game logic, or is made
 * on a draft of the account between FindReply and StoreReply.
 */
#include "backend/web/Endpoint.h"

#include "backend/Backend.h"
#include "engine/base/Parse.h"
#include "engine/json/Json.h"
#include "game/records/Response.h"

using namespace engine;

namespace backend::web {

namespace {

// The list is created on first use, so static Endpoints tables in other files can register during
// start-up in whatever order they are initialized.
std::vector<Endpoint>& AllEndpoints() {
  static std::vector<Endpoint> endpoints;
  return endpoints;
}

}  // namespace

std::string Request::operator[](const std::string& name) const {
  const auto value = values.find(name);
  return value == values.end() ? "" : value->second;
}

int Request::Number(const std::string& name) const {
  return ParseNumber<int>((*this)[name]).value_or(0);
}

Endpoints::Endpoints(std::initializer_list<Endpoint> endpoints) {
  AllEndpoints().insert(AllEndpoints().end(), endpoints);
}

const std::vector<Endpoint>& Endpoints::All() {
  return AllEndpoints();
}

std::string Refuse(ErrorInfo::CODE code) {
  return ToJson(JSON_Response{.result = false, .code = static_cast<int>(code)});
}

bool Approve(const Request& request, gamelogic::OperationCode operation, const Approval& approval,
             JSON_SendToGMRequest& reply) {
  GameLogic& gameLogic = request.backend.gameLogic;
  const bool isUnpaid = approval.advert != AdvertPlace::None && !request.backend.hasTestStore;
  // An advert without a test store is refused here, before the game logic is asked.
  const ErrorInfo::CODE refusal =
      isUnpaid ? ErrorInfo::CODE::SYSTEM_ERROR : gameLogic.Check(request.Player(), operation, approval);
  reply.result = refusal == ErrorInfo::CODE::NONE;
  reply.code = static_cast<int>(refusal);
  if (reply.result) reply.gmreq = gameLogic.Approve(request.Player(), operation, approval);
  return reply.result;
}

std::string Approve(const Request& request, gamelogic::OperationCode operation, const Approval& approval) {
  JSON_SendToGMRequest reply;
  Approve(request, operation, approval, reply);
  return ToJson(reply);
}

bool PayWithAdvert(const Request& request, Account& draft, AdvertPlace where) {
  // Without a test store, TakeAdvert isn't called and the draft stays unchanged.
  return request.backend.hasTestStore && TakeAdvert(draft, where);
}

const std::string* FindReply(const Request& request) {
  const std::vector<Account::AnsweredRequest>& answered = request.Player().answered;
  const auto known = std::ranges::find(answered, request["rid"], &Account::AnsweredRequest::request);
  // A missing "rid" is looked up as an empty string, so Has discards such a match. The pointer
  // refers into the account and must be used before StoreReply replaces it.
  return request.Has("rid") && known != answered.end() ? &known->reply : nullptr;
}

void StoreReply(const Request& request, Account draft, const std::string& reply) {
  constexpr size_t kMaxStoredReplies = 16;
  if (request.Has("rid")) draft.answered.push_back({request["rid"], reply});
  // New replies go to the end, so the first is the oldest: the 17th pushes out the 1st. A request
  // repeated after that would be carried out again.
  if (draft.answered.size() > kMaxStoredReplies) draft.answered.erase(draft.answered.begin());
  request.Player() = std::move(draft);
  request.backend.accounts.Store(request.Player());
}

}  // namespace backend::web
