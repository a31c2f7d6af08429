#pragma once

#include <string>
#include <vector>

#include "backend/ConnectionLimit.h"
#include "backend/accounts/Accounts.h"
#include "engine/net/Server.h"
#include "game/net/protocol/ActionRateLimit.h"

namespace backend {

// A realtime application, such as "GM" or "Clan". Players connect to it after signing in. All servers of one type share
// the same object, so that players on different servers meet.
class Application {
 public:
  Application(Accounts& accounts, std::string name) : _accounts(accounts), _name(std::move(name)) {}
  Application(const Application&) = delete;
  virtual ~Application() = default;

  // Registers this application at the server. The server must be destroyed before the application.
  void AddTo(engine::Server& server);
  std::vector<Account*> Players() const;  // the connected players
  bool IsHere(int account) const;
  // Handles the player as if he had disconnected. Call it before his account is removed. OnLeave would not be called
  // later, because it needs the account.
  void Dismiss(Account& account) { OnLeave(account); }

 protected:
  virtual void OnEnter(Account&) {}
  virtual void OnOperation(engine::ServerClient& client, Account& account, const engine::OperationRequest& request) = 0;
  // Called before a client is refused because its session is not the player's current one.
  virtual void OnOldSession(engine::ServerClient&, const Account&) {}
  virtual void OnLeave(Account&) {}  // called when the player's last client has disconnected

  std::vector<engine::ServerClient*> Clients() const;
  // Sends the event to all clients of this player. Does nothing if he is not connected.
  void SendTo(int account, const engine::EventData& event) const;
  static int IdOf(const engine::ServerClient& client);

  Accounts& _accounts;

 private:
  engine::StatusCode LetIn(engine::ServerClient& client);

  const std::string _name;
  std::vector<engine::Server*> _servers;
  ConnectionLimit _connectionLimit{4};
  // Limits how often a player can connect, because his friends and his clan are notified each time. The limit is high
  // enough for players with a bad connection.
  ActionRateLimit _arrivalRateLimit{1000, 30};
};

}  // namespace backend
