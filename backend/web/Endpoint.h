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

// What the files of this folder have in common. Each file handles the requests about one topic, such as the shop. It
// has functions that return the reply to a request, and a table that lists them.
//
//   std::string Profile(const Request& request) { return ToJson(request.Player().info); }
//   const Endpoints kProfileEndpoints{{UrlType::USER_INFO_BASE_URL, &Profile}};
namespace backend {
struct Approval;
class Backend;
}  // namespace backend

namespace backend::web {

struct Request {
  Backend& backend;                           // the whole back end
  std::string caller;                         // the client's address; empty: this process
  std::map<std::string, std::string> values;  // parameters of the URL and the form
  int document = 0;                           // the number at the end of the path: 24 for "d/24/"
  Account* account = nullptr;                 // the account of the session; null only at endpoints without sign-in

  Account& Player() const { return *account; }
  bool Has(const std::string& name) const { return values.contains(name); }
  std::string operator[](const std::string& name) const;  // empty if missing
  int Number(const std::string& name) const;              // 0 if missing or no number
};

enum class Access { Session, Open };

struct Endpoint {
  UrlType type;
  std::string (*answer)(const Request&);
  Access access = Access::Session;
};

// Registers the endpoints of a file with the web server. Several URL types can have the same path. Register only one
// endpoint for them.
struct Endpoints {
  Endpoints(std::initializer_list<Endpoint> endpoints);
  static const std::vector<Endpoint>& All();
};

// Thrown by an endpoint if the server does not have what was requested.
struct NotFound : std::runtime_error {
  NotFound() : std::runtime_error("not found") {}
};

// --- replies that many topics give

std::string Refuse(ErrorInfo::CODE code);
// Returns a signed text that the client passes on to the game-logic server, or a refusal if that server's rules forbid
// the change.
std::string Approve(const Request& request, gamelogic::OperationCode operation, const Approval& approval);
// Like the function above, but writes the signed text into `reply`, which has more fields. If the change is refused,
// writes the reason instead, and returns false.
bool Approve(const Request& request, gamelogic::OperationCode operation, const Approval& approval,
             JSON_SendToGMRequest& reply);

// Counts an advert that pays for a change, and returns whether it is accepted. The server cannot ask the advert network
// whether the player has watched it. So only test servers accept adverts.
bool PayWithAdvert(const Request& request, Account& draft, AdvertPlace where);

// FindReply and StoreReply are steps of ChangeOnce.
const std::string* FindReply(const Request& request);
void StoreReply(const Request& request, Account draft, const std::string& reply);

// Carries out a change that the web server makes by itself, without a signed text. The client numbers the request
// ("rid") and repeats it until it gets a reply. The account stores the change together with its reply, which makes it
// idempotent.
//
//   return ChangeOnce(request, [&](Account& draft) {
//     if (!draft.Pay(price)) return Refusal<JSON_Response>(Code::MISSING_MONEY);
//     ...
//     return JSON_Response{.result = true};
//   });
//
// The draft is dropped after a refusal, whatever `change` has done to it.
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
