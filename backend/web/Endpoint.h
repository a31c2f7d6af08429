#pragma once

#include <initializer_list>
#include <map>
#include <stdexcept>
#include <string>
#include <vector>

#include "backend/accounts/Account.h"
#include "backend/rules/Adverts.h"
#include "engine/json/Json.h"
#include "game/core/diagnostics/ErrorInfo.h"
#include "game/net/protocol/GameLogicProtocol.h"
#include "game/net/protocol/WebUrls.h"
#include "game/records/Response.h"

// What the topics of the web server are written with. A topic is one file of this folder: plain functions that answer a
// request with the reply's text, and one table that lists them.
//
//   std::string Profile(const Request& request) { return ToJson(request.Player().info); }
//   const Endpoints kProfileEndpoints{{UrlType::USER_INFO_BASE_URL, &Profile}};
namespace backend {
struct Approval;
class Backend;
}  // namespace backend

namespace backend::web {

struct Request {
  Backend& backend;                           // all servers
  std::string caller;                         // his address; empty: this process
  std::map<std::string, std::string> values;  // of the address and the form
  int document = 0;                           // the number that ends the path: 24 for "d/24/"
  Account* account = nullptr;                 // whose session it is; only open endpoints are asked without

  Account& Player() const { return *account; }
  bool Has(const std::string& name) const { return values.contains(name); }
  std::string operator[](const std::string& name) const;  // empty when it is not there
  int Number(const std::string& name) const;              // 0 when it is none
};

enum class Access { Session, Open };

struct Endpoint {
  UrlType type;
  std::string (*answer)(const Request&);
  Access access = Access::Session;
};

// Makes a topic's endpoints known to every web server. A path has one endpoint, though several address types may lead
// to it.
struct Endpoints {
  Endpoints(std::initializer_list<Endpoint> endpoints);
  static const std::vector<Endpoint>& All();
};

// Thrown by an endpoint for what the server does not have.
struct NotFound : std::runtime_error {
  NotFound() : std::runtime_error("not found") {}
};

// --- replies that many topics give

std::string Refuse(ErrorInfo::CODE code);
// A signed text that the client passes on to the game-logic server; a refusal if that server's rules would not have it.
std::string Approve(const Request& request, gamelogic::OperationCode operation, const Approval& approval);
// The same with a reply that says more. False, with the reason in it, for a refusal.
bool Approve(const Request& request, gamelogic::OperationCode operation, const Approval& approval,
             JSON_SendToGMRequest& reply);

// Counts an advert that pays for a change. No network can be asked from here whether it was watched, so that only
// servers for tests take anybody's word for it.
bool PayWithAdvert(const Request& request, Account& draft, AdvertPlace where);

// The steps of ChangeOnce.
const std::string* FindReply(const Request& request);
void StoreReply(const Request& request, Account draft, const std::string& reply);

// A change that the web server makes by itself, without a signed text. The client numbers it ("rid") and sends it again
// until a reply arrives; the account keeps change and reply together, so that it counts once.
//
//   return ChangeOnce(request, [&](Account& draft) {
//     if (!draft.Pay(price)) return Refusal<JSON_Response>(Code::MISSING_MONEY);
//     ...
//     return JSON_Response{.result = true};
//   });
//
// Whoever refuses may have spoilt the draft.
template <class Change>
std::string ChangeOnce(const Request& request, const Change& change) {
  if (const std::string* const reply = FindReply(request)) return *reply;
  Account draft = request.Player();
  const auto reply = change(draft);
  std::string text = engine::ToJson(reply);
  if (reply.result) StoreReply(request, std::move(draft), text);
  return text;
}
template <class Reply>
Reply Refusal(ErrorInfo::CODE code) {
  Reply reply;
  reply.code = static_cast<int>(code);
  return reply;
}
}  // namespace backend::web
