#pragma once

#include <memory>
#include <string>
#include <vector>

#include "backend/battle/BattleServer.h"
#include "backend/battle/BattleServerConsole.h"
#include "backend/realtime/RealtimeServer.h"

namespace backend {

// All that battle servers must know to stand beside a back end, in its process or in one of their own.
struct BattleHostSetup {
  int servers = 1;
  int firstId = 0;                    // of the servers, as the login lists them
  std::string address;                // where they listen; empty: within the process
  int firstPort = 0;                  // 0: the system chooses
  std::vector<JSON_SrvItem> earlier;  // where they listened before: logins have listed these ports
  std::string accountService;         // "host:port"
  std::string secret;                 // shared with the account service and the web server
  bool checksLevels = true, hasBots = false, isSinglePlayer = false;  // see Hosting
  static void Describe(engine::ClassBuilder<BattleHostSetup>& is);
};

// Runs battle servers. It knows the rest of the back end only through the account service.
class BattleHost {
 public:
  explicit BattleHost(const BattleHostSetup& setup);

  // As a login lists them; none when a port was taken.
  std::vector<JSON_SrvItem> Items() const;
  // Takes what the clients have sent and lets the rooms advance: to be called often.
  void Service();
  // Returns when Service has something to do, or when something comes from `other`: then with true.
  bool Wait(int other);

  struct Entry {
    std::unique_ptr<BattleServer> battles;
    std::unique_ptr<RealtimeServer> server;  // ends first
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
