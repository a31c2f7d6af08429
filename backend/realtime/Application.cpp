#include "backend/realtime/Application.h"

#include "engine/base/Log.h"
#include "game/net/protocol/GameLogicProtocol.h"

using namespace engine;

namespace backend {

void Application::AddTo(Server& server) {
  _servers.push_back(&server);
  server.applications[_name] = {.onConnect = [this](ServerClient& client) { return LetIn(client); },
                                .onOperation =
                                    [this](ServerClient& client, const OperationRequest& request) {
                                      OnOperation(client, *_accounts.Find(IdOf(client)), request);
                                    },
                                .onDisconnect =
                                    [this](ServerClient& client) {
                                      // Null once the account is deleted.
                                      Account* const account = _accounts.Find(IdOf(client));
                                      if (account && !IsHere(account->Id())) OnLeave(*account);
                                    }};
}

StatusCode Application::LetIn(ServerClient& client) {
  using Key = gamelogic::GameLogicClientParameterCode;  // all servers use the same keys for the login
  const Dictionary login = client.Authentication().value_or(Dictionary());
  login.Get<int>(Key::ApplicationVersion);
  Account* const account = _accounts.FindSession(login.Get<int>(Key::AuthID), login.Get<std::string>(Key::AuthKey));
  if (!account) {
    Log::Warning("[{0}] A client without a session is refused", _name);
    if (const Account* const player = _accounts.Find(IdOf(client))) OnOldSession(client, *player);
    return StatusCode::DisconnectByServerLogic;
  }
  if (!_arrivalRateLimit.Allows(account->Id())) return StatusCode::DisconnectByServerLogic;
  _connectionLimit.Add(account->Id(), client);
  OnEnter(*account);
  return StatusCode::Connect;
}

std::vector<ServerClient*> Application::Clients() const {
  std::vector<ServerClient*> clients;
  for (const Server* server : _servers) {
    for (ServerClient* client : server->Clients(_name)) clients.push_back(client);
  }
  return clients;
}

std::vector<Account*> Application::Players() const {
  std::vector<Account*> players;
  for (const ServerClient* client : Clients()) {
    Account* const player = _accounts.Find(IdOf(*client));
    if (std::ranges::find(players, player) == players.end()) players.push_back(player);
  }
  return players;
}

bool Application::IsHere(int account) const {
  return std::ranges::any_of(Clients(), [&](const ServerClient* client) { return IdOf(*client) == account; });
}

void Application::SendTo(int account, const EventData& event) const {
  for (ServerClient* client : Clients()) {
    if (IdOf(*client) == account) client->Send(event);
  }
}

int Application::IdOf(const ServerClient& client) {
  return client.Authentication()->Get<int>(gamelogic::GameLogicClientParameterCode::AuthID);
}

}  // namespace backend
