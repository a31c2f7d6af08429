#pragma once

#include <memory>
#include <string>
#include <vector>

#include "backend/battle/BattleServer.h"
#include "backend/battle/BattleServerConsole.h"
#include "backend/realtime/RealtimeServer.h"

namespace backend {

// The settings with which the back end starts its battle servers, in its own process or in another one.
struct BattleHostSetup {
  int servers = 1;
  int firstId = 0;      // id of the first server in the login's list
  std::string address;  // IPv4 address on which the servers listen; empty: only clients in this process can connect
  int firstPort = 0;    // 0: the system chooses
  std::vector<JSON_SrvItem> earlier;  // the servers before a restart; the new ones take the same ports
  std::string accountService;         // address of the AccountService, "host:port"
  std::string secret;                 // shared with the account service and the web server
  bool checksLevels = true, hasBots = false, isSinglePlayer = false;  // see Hosting
  static void Describe(engine::ClassBuilder<BattleHostSetup>& is);
};

// Runs the battle servers. Its only connection to the rest of the back end is the account service.
class BattleHost {
 public:
  explicit BattleHost(const BattleHostSetup& setup);

  // The servers for the login's list. Empty if a port was taken.
  std::vector<JSON_SrvItem> Items() const;
  // Handles received messages and advances the rooms. Call it often.
  void Service();
  // Waits until Service has work, or until the handle `other` has received something. Returns whether it has.
  bool Wait(int other);

  struct Entry {
    std::unique_ptr<BattleServer> battles;
    // After `battles`, so that it is destroyed first, because it uses `battles`.
    std::unique_ptr<RealtimeServer> server;
  };
  const std::vector<Entry>& Servers() const { return _servers; }

 private:
  Tickets _tickets;
  AccountClient _accountClient;
  AccountLimits _accountLimits;
  std::vector<Entry> _servers;
  BattleServerConsole _console;
  bool _isListening = true, _hasAccountNews = false;
};

}  // namespace backend
