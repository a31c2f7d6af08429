/*
 * Answers the client's web requests with JSON text. Answer plays the faults that are switched on
 * and turns exceptions into HTTP statuses; Serve finds the endpoint by its path, gathers the
 * parameters, looks up the session and calls the method. A refusal is an ordinary reply with a
 * code in its body. Several operations on a profile are only approved here: the reply carries a
 * signed text, which the client takes to the game-logic server.
 */
#include "backend/WebServer.h"

#include "backend/Battles.h"
#include "backend/Documents.h"
#include "engine/base/Log.h"
#include "engine/base/Parse.h"
#include "engine/base/Time.h"
#include "engine/device/App.h"
#include "engine/text/Unicode.h"
#include "game/core/config/Configuration.h"
#include "game/profile/JsonClan.h"
#include "game/startup/JsonAuth.h"

using namespace engine;
using gamelogic::OperationCode;
using Code = ErrorInfo::CODE;

namespace backend {

namespace {

// An endpoint that this server does not have.
struct NotFound : std::runtime_error {
  NotFound() : std::runtime_error("not found") {}
};

std::string Refuse(Code code) {
  return ToJson(JSON_Response{.result = false, .code = static_cast<int>(code)});
}

// Wraps an approval for the client, which has to hand the signed text on.
std::string Send(const std::string& signedText) {
  JSON_SendToGMRequest reply;
  reply.result = true;
  reply.gmreq = signedText;
  return ToJson(reply);
}

// What the client understands before it reads any reply.
std::string ErrorReply(Code code) {
  return Json::Object({{"error", static_cast<int>(code)}}).Write();
}

JSON_Clan Summary(const Clan& clan) {
  return {.cid = clan.id, .l = 1, .fid = clan.founder, .macnt = 50, .n = clan.name, .t = clan.tag};
}

// New players find company here: a clan, and its founder, who wants to be their friend.
void Introduce(Account& newcomer, Accounts& accounts) {
  constexpr int kFirst = 1;
  const Clan* known = accounts.FindClan(kFirst);
  // The clan and its founder are made only when the first clan is missing; otherwise the newcomer
  // joins the one that is there.
  const Clan& clan = known ? *known : accounts.CreateClan("Locals", "LOC", accounts.Create("Host"));
  newcomer.clan = clan.id;
  Account& founder = *accounts.Find(clan.founder);
  // Requests are kept with the one who asks, so this one shows up among those that the newcomer
  // has received.
  founder.requests.push_back(newcomer.Id());
  accounts.Store(founder);
}

// A price of the settings document, as the profile's loss.
gamelogic::MainStat SettingPrice(int setting) {
  // The document holds positive costs, so {"vcur": 100} becomes a VCur of -100, ready to be added
  // to a balance.
  const Json price = Json::Parse(Setting(setting));
  return {.VCur = -price["vcur"].Int(), .RCur = -price["rcur"].Int()};
}

}  // namespace

WebServer::WebServer(Accounts& accounts, const GameLogic& gameLogic, const Clans& clans, Faults& faults)
    : _accounts(accounts), _gameLogic(gameLogic), _clans(clans), _faults(faults) {
  // The flag marks endpoints that work without a session. All others may use request.account
  // unchecked, since Serve turns away requests that have none.
  const std::pair<UrlType, Endpoint> endpoints[] = {
      {UrlType::REGISTER_URL, {&WebServer::Register, true}},
      {UrlType::AUTH_URL, {&WebServer::LogIn, true}},
      {UrlType::GET_CRC_URL, {&WebServer::DocumentVersions, true}},
      {UrlType::GET_DATA_URL, {&WebServer::Document, true}},
      {UrlType::USER_INFO_URL, {&WebServer::Profile}},
      {UrlType::CHANGE_NAME_URL, {&WebServer::ChangeName}},
      {UrlType::CHANGE_NAME_PAYED_URL, {&WebServer::ChangeNamePayed}},
      {UrlType::ADS_BATLLE_X2, {&WebServer::DoubleReward}},
      {UrlType::MATCH_MAKER_BATTLE, {&WebServer::AdmitToBattle}},
      {UrlType::CLAN_JOIN_ROOM_URL, {&WebServer::EnterClanRoom}},
      {UrlType::CLAN_GET_CLAN_INFO_URL, {&WebServer::ClanInfo}},
      {UrlType::CLAN_SEND_CHANGES_TO_GM_URL, {&WebServer::SetClan}},
  };
  for (const auto& [type, endpoint] : endpoints) _endpoints.emplace(WebUrls::Path(type), endpoint);
}

std::string WebServer::Request::operator[](const std::string& name) const {
  // A missing parameter reads as an empty one, so endpoints cannot tell the two apart.
  const auto value = values.find(name);
  return value == values.end() ? "" : value->second;
}

int WebServer::Request::Number(const std::string& name) const {
  // Gives 0 for a missing parameter as well as for one that is not a number.
  return ParseNumber<int>((*this)[name]).value_or(0);
}

// The variable holds how many more times the fault strikes: set to 2, it hits two requests and
// then stops by itself. Asking uses one up, so ask once per request.
bool WebServer::Happens(ConsoleVariable<int>& fault) {
  if (fault.Get() <= 0) return false;
  fault.Set(fault.Get() - 1);
  return true;
}

HttpReply WebServer::Answer(const std::string& target, const std::string& form) {
  const float delay = _faults.delay.Get();
  // Comes before any work, so a refused request changes nothing on the server. The same holds for
  // maintenance and "try again", which take the place of Serve.
  if (Happens(_faults.refused)) return {.status = 0, .error = "Connection refused", .delaySeconds = delay};
  HttpReply reply{.delaySeconds = delay};
  if (_faults.isMaintenance.Get()) {
    reply.body = ErrorReply(Code::SERVER_MAINTENANCE);
  } else if (Happens(_faults.tryAgain)) {
    reply.body = ErrorReply(Code::TRY_AGAIN);
  } else {
    // Exceptions from an endpoint end here: an unknown address becomes 404, anything else derived
    // from std::exception is logged and becomes 500.
    try {
      reply.body = Serve(target, form);
    } catch (const NotFound&) {
      reply.status = 404;
    } catch (const std::exception& error) {
      Log::Exception("WebServer", error);
      reply.status = 500;
    }
  }
  // The request has been carried out by now and only its reply is damaged: of 100 bytes the client
  // gets the first 50.
  if (Happens(_faults.cutShort)) reply.body.resize(reply.body.size() / 2);
  return reply;
}

std::string WebServer::Serve(std::string_view target, const std::string& form) {
  // "/pl/i/&ai=1&ccid=5": the path ends at the first parameter.
  if (!target.starts_with('/')) throw NotFound();
  // Without parameters find gives npos, which min turns into the length. For "/pl/i/&ai=1" the end
  // is 6 and the path "pl/i/", without its leading slash.
  const size_t end = std::min(target.find('&'), target.size());
  const std::string_view path = target.substr(1, end - 1);
  Request request;
  auto endpoint = _endpoints.find(path);
  // "/d/24/" asks for document 24.
  if (const std::string_view documents = WebUrls::Path(UrlType::GET_DATA_URL);
      endpoint == _endpoints.end() && path.starts_with(documents)) {
    endpoint = _endpoints.find(documents);
    const std::string_view number = path.substr(documents.size());
    // The rest after the prefix is cut at the next slash, so "24/" gives 24; what is not a number
    // gives document 0.
    request.document = ParseNumber<int>(number.substr(0, number.find('/'))).value_or(0);
  }
  if (endpoint == _endpoints.end()) throw NotFound();

  // The form is read last, so its value wins where the address has a parameter of the same name.
  for (const std::string_view pairs : {target.substr(end), std::string_view(form)}) {
    for (const auto& [name, value] : Http::ReadForm(pairs)) request.values[name] = value;
  }
  // Stays null without a valid session, which only open endpoints accept.
  request.account = _accounts.FindSession(request.Number("ccid"), request["cckey"]);
  if (!request.account && !endpoint->second.isOpen) return Refuse(Code::USER_NOT_FOUND);
  return (this->*endpoint->second.answer)(request);
}

// --- sign-in

// A device that has lost its registration gets its account back.
std::string WebServer::Register(const Request& request) {
  // Both fields together identify the device. One may be missing, but not both, or all such
  // devices would share an account.
  const std::string device = request["data[did]"] + request["data[dui]"];
  if (device.empty()) return Refuse(Code::SYSTEM_ERROR);
  Account* account = _accounts.FindByDevice(device);
  if (!account) {
    // Created without a name, because the default one needs the id: account 12 becomes "Player12".
    // The device is kept as a sum, not as the text that the client sent.
    account = &_accounts.Create("");
    account->info.un = Format("Player{0}", account->Id());
    account->device = SumOf(device);
    Introduce(*account, _accounts);
  }
  return Welcome(*account, _accounts.Register(*account));
}

std::string WebServer::LogIn(const Request& request) {
  // An unknown registration is not an error: the same request then goes through Register, which
  // finds the account by its device or makes a new one. A known one gets no new registration in
  // the reply.
  Account* const account = _accounts.FindRegistered({request["data[reguid]"], request["data[regtoken]"]});
  return account ? Welcome(*account, {}) : Register(request);
}

std::string WebServer::Welcome(Account& account, const std::optional<Accounts::Registration>& made) const {
  JSON_Auth reply;
  reply.result = true;
  reply.user_id = static_cast<uint32_t>(account.Id());
  reply.key = _accounts.OpenSession(account);
  reply.v = _faults.wantsUpdate.Get() ? "999" : App::Version();
  if (made) {
    reply.reguid = made->uid;
    reply.regtoken = made->token;
  }
  reply.srvs = servers;
  return ToJson(reply);
}

// --- documents: those that the client ships

std::string WebServer::DocumentVersions(const Request&) {
  Json versions = Json::Array();
  const Json shipped = Json::Parse(DocumentText("CRC"));
  for (const auto& [type, version] : shipped.Members()) {
    // The document's keys are type numbers written as text: "24" with version 3 becomes {"t": 24,
    // "v": 3}. A key that is no number throws, and the client gets a 500.
    versions.Add(Json::Object({{"t", ParseNumber<int>(type).value()}, {"v", version}}));
  }
  return Json::Object({{"result", true}, {"crc", versions}}).Write();
}

std::string WebServer::Document(const Request& request) {
  const std::string text = DocumentText(Format("CRCD{0}", request.document));
  // An empty text means that there is no such document, and the client gets a 404.
  if (text.empty()) throw NotFound();
  return text;
}

// --- the player

std::string WebServer::Profile(const Request& request) {
  if (!request["ui"].empty()) throw NotFound();  // another player's profile
  JSON_LocalUserTotalInfo reply;
  reply.result = true;
  reply.info = request.account->info;
  // The mere presence of "ai" marks a refresh, which leaves the clan out of the reply.
  const bool isRefresh = !request["ai"].empty();
  if (const Clan* const clan = _accounts.FindClan(request.account->clan); clan && !isRefresh) reply.cl = Summary(*clan);
  return ToJson(reply);
}

std::string WebServer::ChangeName(const Request& request) {
  const bool isAllowed = request.account->info.fcn > 0;
  return AnswerNewName(request, isAllowed ? Code::NONE : Code::MISSING_MONEY, {});
}

std::string WebServer::ChangeNamePayed(const Request& request) {
  const gamelogic::MainStat price = SettingPrice(Configuration::SETTING_CHANGE_NAME_COST);
  const auto& info = request.account->info;
  // The price is negative, so it is added: 100 with a price of -150 gives -50, which is too
  // little. Both currencies must suffice.
  const bool isAllowed = info.vcur + price.VCur >= 0 && info.rcur + price.RCur >= 0;
  return AnswerNewName(request, isAllowed ? Code::NONE : Code::MISSING_MONEY, price);
}

std::string WebServer::AnswerNewName(const Request& request, Code refusal, const gamelogic::MainStat& price) const {
  // Rename in Rules.cpp has the same limits. Change them together, or a name approved here may be
  // refused there.
  constexpr size_t kShortest = 3, kLongest = 16;
  const std::string name = request["name"];
  const size_t length = CountUtf16(name);
  Json proposals = Json::Array();
  // A fault in the name replaces a refusal for lack of money, so the client hears about the name
  // first.
  if (length < kShortest || length > kLongest) {
    refusal = Code::USER_NAME_LEN;
  } else if (_accounts.FindByName(name)) {
    refusal = Code::USER_NAME_EXISTS;
    // Offers the wanted name with the player's id behind it: "Fox" asked for by player 12 gives
    // "Fox12".
    proposals.Add(Format("{0}{1}", name, request.account->Id()));
  }
  if (refusal != Code::NONE) {
    return Json::Object({{"result", false}, {"names", proposals}, {"err", Json::Array({static_cast<int>(refusal)})}})
        .Write();
  }
  // The account keeps its old name here; the new one travels in the approval, together with the
  // price.
  const std::string signedText =
      _gameLogic.Approve(*request.account, OperationCode::SetUserName, {.name = name, .price = price});
  return Json::Object({{"result", true}, {"names", proposals}, {"err", Json::Array()}, {"gmreq", signedText}}).Write();
}

std::string WebServer::DoubleReward(const Request& request) {
  Account& account = *request.account;
  if (!account.reward) return Refuse(Code::SYSTEM_ERROR);
  const Approval approval{.gain = std::exchange(account.reward, {})};
  _accounts.Store(account);
  return Send(_gameLogic.Approve(account, OperationCode::BattleRewardX2, approval));
}

std::string WebServer::AdmitToBattle(const Request& request) {
  // Developers may ask for rooms of their own, players may not.
  if (!request["t"].empty()) return Json::Object({{"r", 0}}).Write();
  constexpr int kValidity = 300;  // seconds
  // The time in whole seconds, five minutes ahead. The same value goes into the admission and, as
  // "t", into the reply, so that the client knows when it ends.
  const int until = static_cast<int>(Time::UtcMilliseconds() / 1000) + kValidity;
  const std::string signedText = Battles::Admit(
      _accounts, *request.account, static_cast<GameModeType>(request.Number("m")), request.Number("mi"), until);
  return Json::Object({{"r", 1}, {"s", signedText}, {"t", until}}).Write();
}

// --- clans

std::string WebServer::EnterClanRoom(const Request& request) {
  // A player may enter only the room of their own clan.
  if (request.Number("cid") != request.account->clan) return Refuse(Code::CLAN_ACCESS_DENIED);
  JSON_ClanResponse reply;
  reply.result = true;
  reply.req = _clans.ApproveEntry(*request.account);
  return ToJson(reply);
}

std::string WebServer::ClanInfo(const Request& request) {
  const Clan* const clan = _accounts.FindClan(request.Number("cid"));
  if (!clan) return Refuse(Code::CLAN_ACCESS_DENIED);
  JSON_ClanExtended reply{.i = Summary(*clan)};
  // Summary knows nothing of the members, so this loop adds up their trophies and finds the
  // founder's name: members with 30 and 20 add 50. The head count is set after it, from the
  // finished list.
  for (const Account* member : _accounts.Members(*clan)) {
    const bool isFounder = member->Id() == clan->founder;
    reply.m.push_back({.uid = member->Id(),
                       .mlvl = static_cast<int>(isFounder ? MemberAccessLevel::Owner : MemberAccessLevel::User),
                       .n = member->info.un,
                       .utr = member->info.trop,
                       .ul = member->info.lvl});
    reply.i.tr += member->info.trop;
    if (isFounder) reply.i.fn = member->info.un;
  }
  reply.i.mcnt = static_cast<int>(reply.m.size());
  return ToJson(reply);
}

// The game-logic server learns from the client which clan the player is in.
std::string WebServer::SetClan(const Request& request) {
  // The client has to name the clan that the account is in already; this confirms a membership and
  // does not change it.
  if (request.Number("cid") != request.account->clan) return Refuse(Code::CLAN_ACCESS_DENIED);
  return Send(_gameLogic.Approve(*request.account, OperationCode::SetClan, {}));
}

}  // namespace backend
