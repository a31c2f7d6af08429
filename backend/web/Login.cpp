// Who comes in: registration and login.

#include "backend/Backend.h"
#include "backend/web/Endpoint.h"
#include "engine/device/App.h"
#include "engine/json/Json.h"
#include "game/startup/JsonAuth.h"

using namespace engine;

namespace backend::web {

namespace {

std::string Welcome(Backend& backend, Account& account, const std::optional<Accounts::Registration>& made) {
  JSON_Auth reply;
  reply.result = true;
  reply.user_id = static_cast<uint32_t>(account.Id());
  reply.key = backend.accounts.OpenSession(account);
  reply.v = backend.faults.wantsUpdate.Get() ? "999" : App::Version();
  if (made) {
    reply.reguid = made->uid;
    reply.regtoken = made->token;
  }
  reply.srvs = backend.web.servers;
  return ToJson(reply);
}

// A device that has lost its registration gets its account back.
std::string Register(const Request& request) {
  Accounts& accounts = request.backend.accounts;
  const std::string device = request["data[did]"] + request["data[dui]"];
  if (device.empty()) return Refuse(ErrorInfo::CODE::SYSTEM_ERROR);
  Account* const known = accounts.FindByDevice(device);
  Account& account = known ? *known : accounts.CreateForDevice(device);
  return Welcome(request.backend, account, accounts.Register(account));
}

std::string LogIn(const Request& request) {
  Account* const account =
      request.backend.accounts.FindRegistered({request["data[reguid]"], request["data[regtoken]"]});
  return account ? Welcome(request.backend, *account, {}) : Register(request);
}

const Endpoints kEndpoints{
    {UrlType::REGISTER_URL, &Register, Access::Open},
    {UrlType::AUTH_URL, &LogIn, Access::Open},
};

}  // namespace

}  // namespace backend::web
