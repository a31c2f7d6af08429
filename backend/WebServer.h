#pragma once

#include <map>
#include <string>
#include <vector>

#include "backend/Clans.h"
#include "backend/Faults.h"
#include "backend/GameLogic.h"
#include "engine/json/Json.h"
#include "engine/web/Http.h"
#include "game/core/diagnostics/ErrorInfo.h"
#include "game/net/servers/ServerConfig.h"
#include "game/net/web/WebUrls.h"

namespace backend {

// The game web server: it signs players in, tells them their profile and the static documents, and approves what they
// want to buy or change.
class WebServer {
 public:
  WebServer(Accounts& accounts, const GameLogic& gameLogic, const Clans& clans, Faults& faults);

  // `target` is the address from its path on, `form` the body of a POST.
  engine::HttpReply Answer(const std::string& target, const std::string& form);

  std::vector<JSON_SrvItem> servers;  // as a login lists them

 private:
  struct Request {
    std::map<std::string, std::string> values;  // of the address and the form
    int document = 0;                           // which one is asked for, a CRCType
    Account* account = nullptr;                 // whose session it is; only open endpoints are asked without

    std::string operator[](const std::string& name) const;  // empty when it is not there
    int Number(const std::string& name) const;              // 0 when it is none
  };
  struct Endpoint {
    std::string (WebServer::*answer)(const Request&);
    bool isOpen = false;  // needs no session
  };

  std::string Serve(std::string_view target, const std::string& form);
  bool Happens(engine::ConsoleVariable<int>& fault);

  std::string Register(const Request& request);
  std::string LogIn(const Request& request);
  std::string Welcome(Account& account, const std::optional<Accounts::Registration>& made) const;
  std::string DocumentVersions(const Request& request);
  std::string Document(const Request& request);
  std::string Profile(const Request& request);
  std::string ChangeName(const Request& request);
  std::string ChangeNamePayed(const Request& request);
  std::string AnswerNewName(const Request& request, ErrorInfo::CODE refusal, const gamelogic::MainStat& price) const;
  std::string DoubleReward(const Request& request);
  std::string AdmitToBattle(const Request& request);
  std::string EnterClanRoom(const Request& request);
  std::string ClanInfo(const Request& request);
  std::string SetClan(const Request& request);

  Accounts& _accounts;
  const GameLogic& _gameLogic;
  const Clans& _clans;
  Faults& _faults;
  std::map<std::string, Endpoint, std::less<>> _endpoints;  // by path
};

}  // namespace backend
