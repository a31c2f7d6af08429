#pragma once

#include <string>
#include <vector>

#include "backend/ConnectionLimit.h"
#include "backend/accounts/Accounts.h"
#include "engine/net/Server.h"
#include "game/net/protocol/ActionRateLimit.h"

namespace backend {

// A named application that players connect to with their session. All servers of a kind lead to the same one, so that
// players meet whichever server each of them is on.
class Application {
 public:
  Application(Accounts& accounts, std::string name) : _accounts(accounts), _name(std::move(name)) {}
  Application(const Application&) = delete;
  virtual ~Application() = default;

  // The application outlives the server.
  void AddTo(engine::Server& server);
  std::vector<Account*> Players() const;  // those who are connected
  bool IsHere(int account) const;
  // Before an account is removed: a connection that is being closed would come too late for it.
  void Dismiss(Account& account) { OnLeave(account); }

 protected:
  virtual void OnEnter(Account&) {}
  virtual void OnOperation(engine::ServerClient& client, Account& account, const engine::OperationRequest& request) = 0;
  virtual void OnLeave(Account&) {}  // no client of this player is left

  std::vector<engine::ServerClient*> Clients() const;
  // To every client of this player; nobody hears it where there is none.
  void SendTo(int account, const engine::EventData& event) const;
  static int IdOf(const engine::ServerClient& client);

  Accounts& _accounts;

 private:
  engine::StatusCode LetIn(engine::ServerClient& client);

  const std::string _name;
  std::vector<engine::Server*> _servers;
  ConnectionLimit _connectionLimit{4};
  // Friends and clan are notified each time. A bad line breaks off often, but not for long at this rate.
  ActionRateLimit _arrivalRateLimit{1000, 30};
};

}  // namespace backend
