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

// This folder is the game's servers on this machine: accounts and their rules, and the game-logic, clan and social
// servers. web/ and battle/ have the other two kinds.

namespace backend {

class BattleHost;
class BattleProcess;
class BattleServer;
class AccountService;
class Tickets;
struct BattleHostSetup;

// How a back end is reachable on the network.
struct Hosting {
  std::string address = "127.0.0.1";  // an IPv4 address of this machine, which the login sends to clients
  int battleServers = 1;              // players on different servers do not meet
  // Arguments with which this program calls BattleProcess::Run. Empty: the battle servers stay in this process.
  std::vector<std::string> battleProcess;
  bool checksLevels = true;     // whether players need the level that a mode or map requires
  bool hasBots = false;         // whether bots take the places for which a search finds no players
  bool isSinglePlayer = false;  // no other players can connect, so no battle waits for them
};

// All servers of the game, so that it can be played and tested without others: a web server, three game-logic, two clan
// and two social servers, which share their accounts, and battle servers.
//
//   backend::Backend backend;
//   backend.ServeInProcess();
//   Auth::Check();
class Backend : public engine::Object {
 public:
  // The accounts are stored in `file`. ":memory:" stores nothing.
  explicit Backend(const std::string& file = ":memory:");
  ~Backend() override;

  // Call one of these two, once. This one handles all requests of the client in this process, whatever address it uses
  // for the web server. It has three battle servers, which advance with the frames.
  void ServeInProcess();
  // Returns the web server's port, or 0 if a port is taken. The realtime servers use the ports after it, so that
  // clients find them again after a restart. With port 0 the system chooses all ports.
  int Listen(int webPort, const Hosting& hosting = {});
  // Handles everything received from the network. Call it often.
  void Service();
  // Returns when Service has work, when one of the handles `others` has received something, or after the timeout.
  void Wait(std::vector<int> others, int timeoutMSec);

  // The servers of this type in this process, in the order of the login's list.
  std::vector<RealtimeServer*> Servers(ServerNetworkType type) const;
  BattleServer& Battles(int index) const;
  void DropClients();  // on all servers
  Tickets& BattleTickets() { return *_tickets; }
  AccountService& BattleAccountService() { return *_accountService; }

  Faults faults;
  // Accepts orders of the development store, which are not paid, and platform identities without proof. Otherwise
  // nothing is sold for real money, and no account can be linked.
  bool hasTestStore = false;
  // Sent to clients; see also Hosting::checksLevels.
  bool opensAllModes = false;
  // Seconds between a player's request to delete his account and its deletion.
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

  std::vector<std::unique_ptr<RealtimeServer>> _servers;  // all but the battle servers
  const std::string _battleSecret = RandomText();
  std::unique_ptr<Tickets> _tickets;
  std::unique_ptr<AccountService> _accountService;
  // Only one of the two exists.
  std::unique_ptr<BattleHost> _battleHost;
  std::unique_ptr<BattleProcess> _battleProcess;
  std::unique_ptr<HttpListener> _http;
  engine::ConsoleVariable<int> _developer{"BackendDeveloper",
                                          0};  // gives this user the rights to make rooms and to test, permanently
  bool _isInProcess = false;
  int64_t _lastDueCheck = 0;    // for accounts to delete, in seconds since 1970
  int64_t _lastCheckpoint = 0;  // of the accounts' file, in seconds since 1970
};

}  // namespace backend
