// Who comes in: the region, registration and login.

#include "backend/Backend.h"
#include "backend/web/Endpoint.h"
#include "engine/base/Log.h"
#include "engine/device/App.h"
#include "engine/json/Json.h"
#include "game/records/JsonAuth.h"

using namespace engine;

namespace backend::web {

namespace {

// One back end stands for all regions, and knows no countries.
std::string Region(const Request& request) {
  RegionResponse reply;
  reply.result = true;
  reply.region = "EU";
  reply.uc = request.Has("ic") ? request["ic"] : "ZZ";
  reply.pas = 16;
  return ToJson(reply);
}

std::optional<std::string> LoginRefusal(const Request& request) {
  JSON_Auth reply;
  reply.error = request.backend.faults.loginError.Get();
  return reply.error != 0 ? std::optional(ToJson(reply)) : std::nullopt;
}

std::string Welcome(const Request& request, Account& account, const std::optional<Accounts::Registration>& made) {
  Backend& backend = request.backend;
  JSON_Auth reply;
  reply.result = true;
  reply.user_id = static_cast<uint32_t>(account.Id());
  reply.key = backend.accounts.OpenSession(account);
  reply.v = backend.faults.wantsUpdate.Get() ? "999" : App::Version();
  if (made) {
    reply.reguid = made->uid;
    reply.regtoken = made->token;
  }
  // No platform can be asked from here who the player is, so that its word opens no account: the device does.
  reply.ig = !request.Has("data[playerId]") && !request.Has("data[uid]");
  reply.srvs = backend.web.servers;
  return ToJson(reply);
}

// A device that has lost its registration gets its account back.
std::string Register(const Request& request) {
  if (const auto refusal = LoginRefusal(request)) return *refusal;
  Accounts& accounts = request.backend.accounts;
  const std::string device = request["data[did]"] + request["data[dui]"];
  if (device.empty()) return Refuse(ErrorInfo::CODE::SYSTEM_ERROR);
  // A new account would take the device over, and mending the old one would not bring its player back.
  if (const std::string record = accounts.UnreadableRecordOf(device); !record.empty()) {
    Log::Error("[Login] A player is refused: his record {0} cannot be read", record);
    JSON_Auth reply;
    reply.result = true;
    reply.v = App::Version();
    reply.srvs = request.backend.web.servers;
    reply.error = static_cast<int>(ErrorInfo::CODE::SERVER_MAINTENANCE);
    return ToJson(reply);
  }
  Account* const known = accounts.FindByDevice(device, request.backend.web.address);
  Account& account = known ? *known : accounts.CreateForDevice(device);
  return Welcome(request, account, accounts.Register(account));
}

std::string LogIn(const Request& request) {
  if (const auto refusal = LoginRefusal(request)) return *refusal;
  Account* const account =
      request.backend.accounts.FindRegistered({request["data[reguid]"], request["data[regtoken]"]});
  return account ? Welcome(request, *account, {}) : Register(request);
}

const Endpoints kLoginEndpoints{
    {UrlType::GET_REGION_URL, &Region, Access::Open},
    {UrlType::REGISTER_URL, &Register, Access::Open},
    {UrlType::AUTH_URL, &LogIn, Access::Open},
};

}  // namespace

}  // namespace backend::web
