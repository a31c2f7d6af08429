/*
 * Attaches one named application to any number of servers and ties their clients to accounts. A
 * client gets in only with the key of its account's current session. After that its operations and
 * its leaving are passed on together with the account.
 */
#include "backend/Application.h"

#include "engine/base/Log.h"
#include "game/net/gamelogic/GameLogicProtocol.h"

using namespace engine;

namespace backend {

void Application::AddTo(Server& server) {
  _servers.push_back(&server);
  // The callbacks hold this object, so it must outlive its use by the server. Those for operations
  // and leaving dereference Find unchecked: they count on LetIn having found the account and on
  // its still being there.
  server.applications[_name] = {
      .onConnect = [this](ServerClient& client) { return LetIn(client); },
      .onOperation =
          [this](ServerClient& client, const OperationRequest& request) {
            OnOperation(client, *_accounts.Find(IdOf(client)), request);
          },
      .onDisconnect = [this](ServerClient& client) { OnLeave(client, *_accounts.Find(IdOf(client))); }};
}

StatusCode Application::LetIn(ServerClient& client) const {
  using Key = gamelogic::GameLogicClientParameterCode;  // the same on every server
  const Account* account = nullptr;
  // If reading the login fails, the account stays null and the client is refused, just as with a
  // wrong key.
  Log::Guard(_name, [&] {
    const Dictionary login = client.Authentication().value_or(Dictionary());
    login.Get<int>(Key::ApplicationVersion);
    account = _accounts.FindSession(login.Get<int>(Key::AuthID), login.Get<std::string>(Key::AuthKey));
  });
  if (account) return StatusCode::Connect;
  Log::Warning("[{0}] A client without a session is refused", _name);
  return StatusCode::DisconnectByServerLogic;
}

std::vector<ServerClient*> Application::Clients() const {
  std::vector<ServerClient*> clients;
  for (const Server* server : _servers) {
    for (ServerClient* client : server->Clients(_name)) clients.push_back(client);
  }
  return clients;
}

void Application::Tell(int account, const EventData& event) const {
  for (ServerClient* client : Clients()) {
    // An account may have clients on several servers, and each of them gets the event. Without a
    // client the event is dropped.
    if (IdOf(*client) == account) client->Send(event);
  }
}

int Application::IdOf(const ServerClient& client) {
  // Needs a client that LetIn has accepted, since the authentication is dereferenced unchecked.
  return client.Authentication()->Get<int>(gamelogic::GameLogicClientParameterCode::AuthID);
}

}  // namespace backend
