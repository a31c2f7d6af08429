#pragma once

#include <memory>
#include <string>
#include <vector>

#include "backend/Faults.h"
#include "backend/HttpListener.h"
#include "backend/accounts/Accounts.h"
#include "backend/realtime/Clans.h"
#include "backend/realtime/GameLogic.h"
#include "backend/realtime/RealtimeServer.h"
#include "backend/realtime/Social.h"
#include "backend/web/WebServer.h"

// This folder is the servers on this machine: the accounts and their rules, and the game-logic, clan and social
// servers. web/ and battle/ have the other two kinds.

namespace backend {

class BattleHost;
class BattleProcess;
class BattleServer;
class AccountService;
class Tickets;
struct BattleHostSetup;

// How a back end shows itself on the network.
struct Hosting {
  std::string address = "127.0.0.1";  // IPv4, of this machine; the login tells it to the clients
  int battleServers = 1;              // players on different ones do not meet
  // What leads this program to BattleProcess::Run. Without any, the battle servers stay in this process.
  std::vector<std::string> battleProcess;
  bool checksLevels = true;     // that modes and maps ask for
  bool hasBots = false;         // in the places that a search leaves empty
  bool isSinglePlayer = false;  // nobody else can come, so that no battle waits for more players
};

// Stands in the place of the maker's servers, so that the game can be played and tested without them: a web server,
// three game-logic servers, two clan and two social ones, which share their accounts, and battle servers.
//
//   backend::Backend backend;
//   backend.ServeInProcess();
//   Auth::Check();
class Backend : public engine::Object {
 public:
  // Accounts outlive the process in a file; ":memory:" forgets them.
  explicit Backend(const std::string& file = ":memory:");
  ~Backend() override;

  // One of these two, once. The first answers everything that the client of this process sends, whatever the address of
  // the web server, with three battle servers that advance with the frames.
  void ServeInProcess();
  // Returns the web server's port; 0 when a port is taken. The realtime servers take the ports that follow it, so that
  // their clients find them again after a restart. With port 0 the system chooses all of them.
  int Listen(int webPort, const Hosting& hosting = {});
  // What came over the network is answered here: to be called often.
  void Service();
  // Returns when there is something to answer, when something comes from one of the others, or after so long.
  void Wait(std::vector<int> others, int timeoutMSec);

  // Those of this process, as a login lists them.
  std::vector<RealtimeServer*> Servers(ServerNetworkType type) const;
  BattleServer& Battles(int index) const;
  void DropClients();  // of all servers
  Tickets& BattleTickets() { return *_tickets; }
  AccountService& BattleAccountService() { return *_accountService; }

  Faults faults;
  // Grants the orders of the development store, for which nobody has paid, and believes whoever names a platform's
  // account that it is his. Without it, nothing is sold for real money, and no account can be linked.
  bool hasTestStore = false;
  // The clients are told so; see also Hosting::checksLevels.
  bool opensAllModes = false;
  // How long an account can still be kept once its player has wanted it deleted.
  engine::ConsoleVariable<int> deletionDelay{"BackendDeletionSeconds", 14 * 24 * 3600};
  Accounts accounts;
  GameLogic gameLogic{accounts};
  Clans clans{accounts};
  Social social{accounts};
  WebServer web{*this};

 private:
  void ApplyFaults();
  void MakeDeveloper(int user);
  void RemoveDueAccounts();
  void LogProcessStats() const;
  void ListServers(const std::vector<JSON_SrvItem>& battleServers);  // in the login's reply
  std::vector<RealtimeServer*> AllServers() const;
  BattleHostSetup BattleSetup(int servers, std::string accountService) const;

  std::vector<std::unique_ptr<RealtimeServer>> _servers;  // but for the battles'
  const std::string _battleSecret = RandomText();
  std::unique_ptr<Tickets> _tickets;
  std::unique_ptr<AccountService> _accountService;
  // One of the two.
  std::unique_ptr<BattleHost> _battleHost;
  std::unique_ptr<BattleProcess> _battleProcess;
  std::unique_ptr<HttpListener> _http;
  engine::ConsoleVariable<int> _developer{"BackendDeveloper",
                                          0};  // the user who is named here may make rooms and test, for good
  bool _isInProcess = false;
  int64_t _lastDueCheck = 0;    // for accounts that are to be deleted, in seconds since 1970
  int64_t _lastCheckpoint = 0;  // of their file
};

}  // namespace backend
