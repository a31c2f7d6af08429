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

// This folder has the game's servers: accounts and their rules, and the game-logic, clan and social servers. The web
// server and the battle servers are in web/ and battle/.

namespace backend {

class BattleHost;
class BattleProcess;
class BattleServer;
class AccountService;
class Tickets;
struct BattleHostSetup;

// Options of a back end that clients reach over the network.
struct Hosting {
  std::string address = "127.0.0.1";  // an IPv4 address of this machine, which the login sends to clients
  int battleServers = 1;              // number of battle servers; players on different ones never meet
  // Arguments with which this program starts itself a second time, to run the battle servers in a separate process. Its
  // main function must then call BattleProcess::Run. Empty: the battle servers run in this process.
  std::vector<std::string> battleProcess;
  bool checksLevels = true;     // whether players need the level that a mode or map requires
  bool hasBots = false;         // whether bots take the free places in battles
  bool isSinglePlayer = false;  // no other players can connect, so no battle waits for them
};

// All servers of the game in one object, so that it can be played and tested without an external server. They are a web
// server, three game-logic, two clan and two social servers, and the battle servers. All share the same accounts.
//
//   backend::Backend backend;
//   backend.ServeInProcess();
//   Auth::Check();
class Backend : public engine::Object {
 public:
  // The accounts are stored in `file`. ":memory:" stores nothing.
  explicit Backend(const std::string& file = ":memory:");
  ~Backend() override;

  // Call either ServeInProcess or Listen, once. ServeInProcess opens no ports. It handles all web requests of this
  // process, whatever their address, and runs three battle servers, which are updated in every frame.
  void ServeInProcess();
  // Returns the web server's port, or 0 if a port is taken. The other servers use the ports that follow it. So all
  // ports are the same after a restart, and clients can reconnect. With port 0 the system chooses all ports.
  int Listen(int webPort, const Hosting& hosting = {});
  // Handles everything received from the network. Call it often.
  void Service();
  // Returns when Service has work, when one of the handles `others` has received something, or after the timeout.
  void Wait(std::vector<int> others, int timeoutMSec);

  // The servers of this type in this process, in the order of the login's list.
  std::vector<RealtimeServer*> Servers(ServerNetworkType type) const;
  BattleServer& Battles(int index) const;
  void DropClients();  // disconnects the clients of all servers
  Tickets& BattleTickets() { return *_tickets; }
  AccountService& BattleAccountService() { return *_accountService; }

  Faults faults;
  // For tests and for a single player: the store sells everything without payment, and players can link their accounts
  // to platform identities without proof. If false, nothing is sold for real money, and no account can be linked.
  bool hasTestStore = false;
  // Tells clients that every mode is open, whatever the player's level. Also set Hosting::checksLevels to false,
  // otherwise the battle servers still refuse players whose level is too low.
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
  void ListServers(const std::vector<JSON_SrvItem>& battleServers);  // fills the server list in the login's reply
  std::vector<RealtimeServer*> AllServers() const;
  BattleHostSetup BattleSetup(int servers, std::string accountService) const;

  std::vector<std::unique_ptr<RealtimeServer>> _servers;  // all servers except the battle servers
  const std::string _battleSecret = RandomText();
  std::unique_ptr<Tickets> _tickets;
  std::unique_ptr<AccountService> _accountService;
  // Runs the battle servers: `_battleHost` in this process, or `_battleProcess` in a separate one. The other is null.
  std::unique_ptr<BattleHost> _battleHost;
  std::unique_ptr<BattleProcess> _battleProcess;
  std::unique_ptr<HttpListener> _http;
  // Set it to a user's id to permanently make him an administrator, who has all settings, maps and rooms.
  engine::ConsoleVariable<int> _developer{"BackendDeveloper", 0};
  bool _isInProcess = false;
  int64_t _lastDueCheck = 0;    // when accounts due for deletion were last removed, in seconds since 1970
  int64_t _lastCheckpoint = 0;  // when Accounts::Checkpoint was last called, in seconds since 1970
};

}  // namespace backend
