// Sign-in: region, registration, login, and platform accounts that open a player's account.

#include "backend/Backend.h"
#include "backend/accounts/Deletion.h"
#include "backend/web/Endpoint.h"
#include "engine/base/Log.h"
#include "engine/device/App.h"
#include "engine/json/Json.h"
#include "game/records/JsonAccount.h"
#include "game/records/JsonAuth.h"

using namespace engine;

namespace backend::web {

namespace {

// Replies with the player's region and country. The region is the same for all players, because one back end serves all
// regions. The country is the one that the client has sent.
std::string Region(const Request& request) {
  RegionResponse reply;
  reply.result = true;
  reply.region = "EU";
  reply.uc = request.Has("ic") ? request["ic"] : "ZZ";
  reply.pas = 16;
  return ToJson(reply);
}

// --- platforms

// A platform on which the player has an account. `id` and `proof` are the names of form fields: his id on the platform,
// and the proof that it is his.
struct Platform {
  std::string name, id, proof;
};
const Platform kGoogle{"google", "data[playerId]", "data[googleToken]"},
    kFacebook{"facebook", "data[token]", "data[token]"}, kGameCenter{"gameCenter", "data[playerId]", "data[sig]"},
    kAppleID{"appleID", "data[uid]", "data[idToken]"};

// Returns the player's identity on a platform, if the server believes it. It cannot ask the platforms to verify a
// proof. So only a back end for a single player or for tests accepts one; elsewhere it would open anybody's account.
std::optional<Accounts::Identity> IdentityOn(const Platform& platform, const Request& request) {
  const bool hasCredentials = !request[platform.id].empty() && !request[platform.proof].empty();
  if (!hasCredentials || !request.backend.hasTestStore) return {};
  return Accounts::Identity{platform.name, request[platform.id]};
}

std::optional<Accounts::Identity> IdentityAtLogin(const Request& request) {
  if (request["type"] == "android") return IdentityOn(kGoogle, request);
  if (request["type"] != "ios") return {};
  return IdentityOn(request.Has(kAppleID.id) ? kAppleID : kGameCenter, request);
}

// Whether the device alone is enough to open the account. This is so if the account is not linked to a platform, or if
// this server accepts no platform identities.
bool IsGuest(const Request& request, const Account& account) {
  return account.links.empty() || !request.backend.hasTestStore;
}

// --- login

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
  reply.v = backend.faults.requireUpdate.Get() ? "999" : App::Version();
  if (made) {
    reply.reguid = made->uid;
    reply.regtoken = made->token;
  }
  reply.ig = IsGuest(request, account);
  reply.srvs = backend.web.servers;
  reply.oam = backend.opensAllModes;
  return ToJson(reply);
}

std::string RefuseUnreadable(const Request& request, const std::string& record) {
  Log::Error("[Login] A player is refused: his record {0} cannot be read", record);
  JSON_Auth reply;
  reply.result = true;
  reply.v = App::Version();
  reply.srvs = request.backend.web.servers;
  reply.error = static_cast<int>(ErrorInfo::CODE::SERVER_MAINTENANCE);
  return ToJson(reply);
}

// Returns the account of the platform identity or, without one, that of the device. Creates one if there is none. If
// the device's account is linked to a platform, the player has signed out of it. He can only open it with the platform
// identity, so he gets a new one here. Returns null if too many accounts were made from this address.
Account* FindOrCreate(const Request& request, const std::string& device) {
  Accounts& accounts = request.backend.accounts;
  const auto identity = IdentityAtLogin(request);
  if (Account* const linked = identity ? accounts.FindLinked(*identity) : nullptr) return linked;
  Account* known = accounts.FindByDevice(device, request.backend.web.address);
  if (known && !IsGuest(request, *known)) {
    known->device.clear();
    accounts.Store(*known);
    known = nullptr;
  }
  if (!known && !request.backend.web.MayMakeAccount(request.caller)) return nullptr;
  Account& account = known ? *known : accounts.CreateForDevice(device);
  if (identity) accounts.Link(account, *identity);
  return &account;
}

std::string DeviceOf(const Request& request) {
  return request["data[did]"] + request["data[dui]"];
}

// Whether the player already has an account. It counts even if its record cannot be read.
bool HasAccount(const Request& request) {
  Accounts& accounts = request.backend.accounts;
  const std::string device = DeviceOf(request);
  const auto identity = IdentityAtLogin(request);
  return accounts.FindByDevice(device, request.backend.web.address) || (identity && accounts.FindLinked(*identity)) ||
         !accounts.UnreadableRecordOf(device).empty();
}

std::string Register(const Request& request) {
  if (const auto refusal = LoginRefusal(request)) return *refusal;
  Accounts& accounts = request.backend.accounts;
  const std::string device = DeviceOf(request);
  if (device.empty()) return Refuse(ErrorInfo::CODE::SYSTEM_ERROR);
  // Refuse if this device's account is unreadable. A new one would replace it, so the player could not get it back
  // after a repair.
  const std::string unreadable = accounts.UnreadableRecordOf(device);
  if (!unreadable.empty()) return RefuseUnreadable(request, unreadable);
  if (Account* const account = FindOrCreate(request, device)) {
    return Welcome(request, *account, accounts.Register(*account));
  }
  JSON_Auth reply;
  reply.error = static_cast<int>(ErrorInfo::CODE::TRY_AGAIN);
  return ToJson(reply);
}

std::string LogIn(const Request& request) {
  if (const auto refusal = LoginRefusal(request)) return *refusal;
  Accounts& accounts = request.backend.accounts;
  RemoveDue(request.backend);
  const Accounts::Registration registration{request["data[reguid]"], request["data[regtoken]"]};
  if (Account* const account = accounts.FindRegistered(registration)) return Welcome(request, *account, {});
  // Do not create an account here: the client first tells the player that his account was not found, and then
  // registers.
  if (accounts.WasRemoved(registration) || !HasAccount(request)) {
    JSON_Auth reply;
    reply.error = static_cast<int>(ErrorInfo::CODE::USER_NOT_FOUND);
    return ToJson(reply);
  }
  return Register(request);
}

// --- linking

template <const Platform& platform>
std::string Link(const Request& request) {
  const auto identity = IdentityOn(platform, request);
  if (!identity) return Refuse(ErrorInfo::CODE::SYSTEM_ERROR);
  Accounts& accounts = request.backend.accounts;
  Account& self = request.Player();
  Account* const owner = accounts.FindLinked(*identity);
  JSON_ConnectSocial reply;
  reply.result = owner == &self || (!owner && !self.links.contains(platform.name));
  if (owner && owner != &self) {
    // The platform identity proves that the player owns this other account, too, so he may switch to it.
    const Accounts::Registration made = accounts.Register(*owner);
    reply.reg = JSON_ConnectioRegData{made.uid, made.token};
    reply.uinfo = JSON_Uinfo{.u_id = static_cast<uint32_t>(owner->Id()), .un = owner->info.un, .lvl = owner->info.lvl};
  } else if (reply.result && !owner) {
    accounts.Link(self, *identity);
  }
  return ToJson(reply);
}

const Endpoints kLoginEndpoints{
    {UrlType::GET_REGION_URL, &Region, Access::Open},   {UrlType::REGISTER_URL, &Register, Access::Open},
    {UrlType::AUTH_URL, &LogIn, Access::Open},          {UrlType::AUTH_CONNECT_GOOGLE, &Link<kGoogle>},
    {UrlType::AUTH_CONNECT_FACEBOOK, &Link<kFacebook>}, {UrlType::AUTH_CONNECT_GAME_CENTER, &Link<kGameCenter>},
    {UrlType::AUTH_CONNECT_APPLE_ID, &Link<kAppleID>},
};

}  // namespace

}  // namespace backend::web
