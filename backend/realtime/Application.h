#pragma once

#include <string>
#include <vector>

#include "backend/ConnectionLimit.h"
#include "backend/accounts/Accounts.h"
#include "engine/net/Server.h"
#include "game/net/protocol/ActionRateLimit.h"

namespace backend {

// A realtime application, to which players connect with their session. All servers of one type share it, so that
// players on different servers meet.
class Application {
 public:
  Application(Accounts& accounts, std::string name) : _accounts(accounts), _name(std::move(name)) {}
  Application(const Application&) = delete;
  virtual ~Application() = default;

  // Registers this application at the server, which it must outlive.
  void AddTo(engine::Server& server);
  std::vector<Account*> Players() const;  // the connected players
  bool IsHere(int account) const;
  // Handles the player as if he had disconnected. Call it before his account is removed, because OnLeave is not called
  // after that.
  void Dismiss(Account& account) { OnLeave(account); }

 protected:
  virtual void OnEnter(Account&) {}
  virtual void OnOperation(engine::ServerClient& client, Account& account, const engine::OperationRequest& request) = 0;
  virtual void OnLeave(Account&) {}  // the player's last client has disconnected

  std::vector<engine::ServerClient*> Clients() const;
  // Sends to all clients of this player. Does nothing without one.
  void SendTo(int account, const engine::EventData& event) const;
  static int IdOf(const engine::ServerClient& client);

  Accounts& _accounts;

 private:
  engine::StatusCode LetIn(engine::ServerClient& client);

  const std::string _name;
  std::vector<engine::Server*> _servers;
  ConnectionLimit _connectionLimit{4};
  // Limits how often a player can connect, because friends and clan are notified each time. Even a bad connection does
  // not reach this rate for long.
  ActionRateLimit _arrivalRateLimit{1000, 30};
};

}  // namespace backend
